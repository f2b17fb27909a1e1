namespace Vostrane.Game;

/// <summary>Shows the time until the next event begins, or until a sale ends.</summary>
sealed class DailyCountdown : Component
{
    /// <summary>Midnight after the day on which the game was started.</summary>
    static readonly DateTime tomorrow = DateTime.Today.AddDays(1);

    public Text Text = null!;

    /// <summary>The text shown before the remaining time.</summary>
    public string Before = "";

    /// <summary>Returns the remaining time; by default until midnight.</summary>
    public Func<TimeSpan> Left = static () => tomorrow - DateTime.Now;

    /// <summary>Whether only the hours are told, such as "20 hours", instead of a clock that runs down.</summary>
    public bool InHours;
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
            + (
                left <= 0 ? "--:--:--"
                : InHours ? Labels.Count("Hours", (left + 3599) / 3600)
                : $"{left / 3600:00}:{left / 60 % 60:00}:{left % 60:00}"
            );
    }
}
