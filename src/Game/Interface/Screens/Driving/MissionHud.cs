using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The driving screen's part for missions. It asks in each frame how the running one stands, and writes what has changed.</summary>
sealed class MissionHud : Component
{
    public Text GameTimerText = null!;
    public Text CheckpointsText = null!;
    public Text PlayerPositionText = null!;
    public Text LapsText = null!;
    public Text DerbyKillsText = null!;
    public Text DerbyRemainingText = null!;
    public Slider HitpointSlider = null!;
    public GameObject ResetButton = null!;
    public GameObject RestartButton = null!;
    MissionStatus? shown;

    protected override void OnEnabled() => Show(MissionController.Current.Living()?.Status);

    protected override void OnFrame()
    {
        MissionStatus? now = MissionController.Current.Living()?.Status;
        if (now != shown)
            Show(now);
    }

    /// <summary>Shows a mission as it stands; without one there is nothing but the button that puts the vehicle upright.</summary>
    public void Show(MissionStatus? status)
    {
        MissionStatus before = shown ?? default;
        shown = status;
        MissionStatus now = status ?? new MissionStatus { CanReset = true };
        if (now.IsWrecked && !before.IsWrecked)
            Tell(T("Wasted"), new Color(1, 0, 0));
        else if (now.Kills > before.Kills)
            Tell(T("Kill"), new Color(0, 1, 0));
        else if (now.Arrived > before.Arrived)
            Tell(T("Arrived", now.Arrived, now.Position.Total), Color.White);
        GameTimerText.Object.Active = now.Seconds is not null;
        if (now.Seconds is { } seconds)
            SetTimerText(seconds);
        HitpointSlider.Object.Active = status is not null;
        HitpointSlider.Value = now.Health;
        (int kills, int remaining, int field) = now.Derby;
        Set(CheckpointsText, now.Checkpoints);
        Set(PlayerPositionText, now.Position);
        Set(LapsText, now.Laps);
        Set(DerbyRemainingText, (remaining, field));
        DerbyKillsText.Object.Parent!.Active = field > 0;
        DerbyKillsText.Content = $"{kills}";
        ResetButton.Active = now.CanReset;
        RestartButton.Active = now.CanRestart;
    }

    static void Tell(string text, Color colour) =>
        UIManager.GetInstance()?.InfoLine.ShowInfoText(text, colour);

    void SetTimerText(int seconds)
    {
        GameTimerText.Content = $"{seconds / 60}:{seconds % 60:00}";
        GameTimerText.Colour =
            seconds > 20 ? Color.White
            : seconds > 10 ? new Color(1, 0.92156863f, 0.015686275f)
            : new Color(1, 0, 0);
    }

    static void Set(Text text, (int Part, int Total) count)
    {
        text.Object.Parent!.Active = count.Total > 0;
        text.Content = string.Create(CultureInfo.InvariantCulture, $"{count.Part}/{count.Total}");
    }
}
