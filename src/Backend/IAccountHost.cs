namespace Vostrane.Backend;

/// <summary>The surroundings that an account needs, supplied by the game or by a server.</summary>
public interface IAccountHost
{
    ServiceRules Rules { get; }

    TimeProvider Clock { get; }

    /// <summary>Contents of the players' files.</summary>
    IFileStore Files { get; }

    IBoards Boards { get; }

    IShowEntries ShowEntries { get; }

    /// <summary>A random number from the first value on, below the second.</summary>
    int Draw(int from, int to);

    /// <summary>Rewards may not come faster than one can drive. Inside the game its clock may run as it likes.</summary>
    bool ChecksPace { get; }

    /// <summary>Throws if purchases are refused at the moment.</summary>
    void AllowCharge();

    /// <summary>Whether a game's word counts that a store outside has taken real money. A server has to ask that store itself.</summary>
    bool TrustsStore => false;

    /// <summary>Stores the account before the caller goes on, so that nothing is handed over that a crash could undo.</summary>
    Task Store();
}
