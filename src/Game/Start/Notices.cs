namespace Vostrane.Game;

/// <summary>
/// What the player can be offered when he reaches certain places in a level: the list of missions, a mission without rivals
/// (Run), one with rivals (Race), or a story mission.
/// </summary>
public enum Invitation
{
    Missions,
    Run,
    Race,
    Story,
}

/// <summary>
/// Messages and offers that the game's rules show to the player. The user interface implements this; if the game runs without
/// a window, there is no implementation.
/// </summary>
public interface INotices
{
    /// <summary>Shows a message to be confirmed.</summary>
    void Tell(string text, Action? onOk = null);

    /// <summary>Shows a short message that disappears by itself.</summary>
    void TellInPassing(string text);

    /// <summary>
    /// Says what brought the player money, above his balances. While he drives, that waits for the result of his drive or the main menu.
    /// </summary>
    void TellIncome(string text);

    /// <summary>
    /// Shows a message, given by its text id, in the main menu: now, or as soon as it opens, if it is still true then.
    /// </summary>
    void TellLater(string textId, Func<bool>? isStillTrue = null);

    /// <summary>Shows that the player has just received points.</summary>
    void TellPoints(int amount);

    /// <summary>Updates the interface after the player's money, vehicles or parts have changed.</summary>
    void Refresh();

    /// <summary>True if the player is driving and no menu is open, so that he can be offered something.</summary>
    bool IsAtTheWheel { get; }

    /// <summary>
    /// True while an offer to start a mission or a race, or the level's list of them, is on the screen, or a character talks.
    /// </summary>
    bool IsAsked { get; }

    /// <summary>Shows an offer to the player while he goes on driving.</summary>
    void Ask(Invitation invitation);

    /// <summary>Removes an offer, because the player has left the place that it belongs to.</summary>
    void Withdraw(Invitation invitation);

    /// <summary>Blocks all input, or allows it again.</summary>
    void Block(bool on);

    /// <summary>Shows that the game waits for an answer, such as the store's, and blocks all input meanwhile.</summary>
    void Await(bool on);

    /// <summary>Covers the level with the loading screen while it is being changed (true), or shows it again (false).</summary>
    void Cover(bool on);

    /// <summary>
    /// Darkens the screen and calls <c>work</c>. When the work is done, it must call the action that it was given; then the
    /// screen lights up again, and <c>after</c> is called.
    /// </summary>
    void InTheDark(Action<Action> work, Action after);

    /// <summary>Hides the whole interface so that the level can be looked at, or shows it again.</summary>
    void ClearScreen(bool on);

    /// <summary>Returns to the menu when a drive could not begin, and says why.</summary>
    void LeaveLevel(string reasonId);
}

public static class Notices
{
    public static INotices? Current { get; set; }
}
