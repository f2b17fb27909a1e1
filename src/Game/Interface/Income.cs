namespace Vostrane.Game;

/// <summary>
/// News of money that came by itself, such as for a goal of the day. It stands above the balances of whichever page is open, and waits
/// while the player drives.
/// </summary>
public sealed class Income(UIManager ui)
{
    /// <summary>Seconds for which each line can be read at least, and at most if the player stays on a page.</summary>
    const double Reading = 8;
    const double Longest = 30;

    readonly Queue<string> lines = [];

    /// <summary>When the first line appeared, and on which page; null if none has seen it yet.</summary>
    (double Time, int Menu)? shown;

    public void Add(string line) => lines.Enqueue(line);

    /// <summary>Returns the line that a page with balances shows now; empty if there is no news.</summary>
    internal string Read()
    {
        if (shown is { } since && IsRead(since.Time, since.Menu))
        {
            lines.Dequeue();
            shown = null;
        }
        if (lines.Count == 0)
            return "";
        if (shown is null)
        {
            shown = (Clock.RealTime, ui.currentMenu);
            ui.UISM.Living()?.PlayKaching();
        }
        return lines.Peek();
    }

    /// <summary>Whether a line can give way: to the next one soon, otherwise when the player has left the page.</summary>
    bool IsRead(double begun, int menu) =>
        Clock.RealTime - begun > (lines.Count > 1 || ui.currentMenu != menu ? Reading : Longest);
}
