namespace Vostrane.Game;

/// <summary>Counts the seconds of an advert that isn't one, then lets the player take his reward.</summary>
public sealed class AdvertNotice : Component
{
    const float Length = 5;

    public Slider Progress = null!;
    public Button Close = null!;
    double start;

    protected override void OnEnabled()
    {
        start = Clock.RealTime;
        Show(0);
    }

    protected override void OnFrame() =>
        Show((float)Math.Min(1, (Clock.RealTime - start) / Length));

    void Show(float part)
    {
        Progress.Value = part;
        Close.Interactable = part == 1;
        Close.Label = Labels.T("TakeReward", UIManager.Points(Banner.Instance.videoReward));
    }
}
