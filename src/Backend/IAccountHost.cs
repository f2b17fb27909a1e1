namespace Vostrane.Backend;

/// <summary>
/// The program in which the account service runs, as a player's account sees it: either the game itself or a server.
/// </summary>
public interface IAccountHost
{
    ServiceRules Rules { get; }

    TimeProvider Clock { get; }

    /// <summary>Storage for the contents of the players' files.</summary>
    IFileStore Files { get; }

    IBoards Boards { get; }

    IShowEntries ShowEntries { get; }

    /// <summary>Returns a random number, from the first argument up to but not including the second.</summary>
    int Draw(int from, int to);

    /// <summary>
    /// Whether rewards that come faster than anyone can drive are refused. Only servers do so; the service inside the game
    /// may run on a sped-up clock.
    /// </summary>
    bool ChecksPace { get; }

    /// <summary>Throws if nothing may be sold now, for example while the game is closing.</summary>
    void AllowCharge();

    /// <summary>
    /// Whether the account accepts the game's word that the player has paid real money in a store. A server doesn't, and must
    /// ask the store itself.
    /// </summary>
    bool TrustsStore => false;

    /// <summary>
    /// Stores the account at once. Callers wait for it before they hand over goods, as a crash could otherwise undo the
    /// payment.
    /// </summary>
    Task Store();
}
