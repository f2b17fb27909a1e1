namespace Vostrane.Game;

/// <summary>Shows how long it is to the next event, or how long a sale still goes on.</summary>
sealed class DailyCountdown : Component
{
    /// <summary>The day after the one on which the game was started.</summary>
    static readonly DateTime tomorrow = DateTime.Today.AddDays(1);

    public Text Text = null!;

    /// <summary>The text before the time.</summary>
    public string Before = "";

    /// <summary>The time that is left.</summary>
    public Func<TimeSpan> Left = static () => tomorrow - DateTime.Now;
    int shown;

    protected override void OnEnabled() => Write((int)Left().TotalSeconds);

    protected override void OnFrame()
    {
        int left = (int)Left().TotalSeconds;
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
