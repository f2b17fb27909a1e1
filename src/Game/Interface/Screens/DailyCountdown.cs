namespace Vostrane.Game;

/// <summary>Shows how long it is to the next event.</summary>
sealed class DailyCountdown : Component
{
    /// <summary>The day after the one on which the game was started.</summary>
    static readonly DateTime tomorrow = DateTime.Today.AddDays(1);

    public Text Text = null!;

    /// <summary>Stands before the time.</summary>
    public string Before = "";
    int shown;

    protected override void OnEnabled() => Write((int)(tomorrow - DateTime.Now).TotalSeconds);

    protected override void OnFrame()
    {
        int left = (int)(tomorrow - DateTime.Now).TotalSeconds;
        if (left != shown)
            Write(left);
    }

    void Write(int left)
    {
        shown = left;
        Text.Content =
            Before
            + (left <= 0 ? "--:--:--" : $"{left / 3600:00}:{left / 60 % 60:00}:{left % 60:00}");
    }
}
