namespace Vostrane.Game;

/// <summary>Offers that a place in a level can make to the player.</summary>
public enum Invitation
{
    Missions,
    Run,
    Race,
    Story,
}

/// <summary>
/// Messages from the rules to the player. The rules need not know what shows them; without a window nobody answers.
/// </summary>
public interface INotices
{
    /// <summary>Shows a message to be confirmed.</summary>
    void Tell(string text, Action? onOk = null);

    /// <summary>Shows a line that passes by itself.</summary>
    void TellInPassing(string text);

    /// <summary>Keeps a message for the next menu, by its text's id.</summary>
    void TellLater(string textId);

    /// <summary>Tells of points that have just come.</summary>
    void TellPoints(int amount);

    /// <summary>Updates the interface after the player's possessions or their value have changed.</summary>
    void Refresh();

    /// <summary>The player is driving and no menu is open, so that he can be asked.</summary>
    bool IsAtTheWheel { get; }

    /// <summary>An offer of a run or a race is on the screen.</summary>
    bool IsAsked { get; }

    /// <summary>Offers the player something while he drives on.</summary>
    void Ask(Invitation invitation);

    /// <summary>Takes an offer back, because the player has left the place that made it.</summary>
    void Withdraw(Invitation invitation);

    /// <summary>Blocks all input until it is called again with false.</summary>
    void Block(bool on);

    /// <summary>Hides the level while it changes.</summary>
    void Cover(bool on);

    /// <summary>Runs some work while the screen is dark; the work is told what to call when it is done.</summary>
    void InTheDark(Action<Action> work, Action after);

    /// <summary>Takes everything off the screen to look at the level, and brings it back.</summary>
    void ClearScreen(bool on);

    /// <summary>Returns to the menu when a drive could not begin, and says why.</summary>
    void LeaveLevel(string reasonId);
}

public static class Notices
{
    public static INotices? Current { get; set; }
}
