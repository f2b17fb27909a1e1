using Orleans.Concurrency;

namespace Vostrane.Server;

/// <summary>A player's account; its key is the account's id.</summary>
public interface IPlayerGrain : IGrainWithStringKey
{
    /// <summary>Notes a login from a machine; returns the player's account as JSON.</summary>
    /// <param name="key">The id of the machine's key.</param>
    Task<string> LogIn(string key, string machine, string country);

    /// <summary>Runs a function that the player's game calls on his account, such as a purchase.</summary>
    Task<CallAnswer> Call(string function, string arguments);

    /// <summary>Calls a function that manages the machines on which the account can be opened, for example to remove one.</summary>
    Task<CallAnswer> CallMachines(string function, string arguments);

    /// <summary>Stores gifts for the player's next login; false if there is no such account.</summary>
    Task<bool> Give(Dictionary<string, string> gifts);

    /// <summary>Bans the player from something for some days; 0 days end the ban.</summary>
    /// <param name="name">"FullBan" for rooms, "ChatBan" for chat, "GhostMode" for collisions with others.</param>
    Task<bool> Forbid(string name, int days, string reason);

    /// <summary>The names of the player's bans that hold now, as in <see cref="Forbid"/>.</summary>
    Task<string[]> Bans();

    /// <summary>Ids of the keys of all machines with access to the account.</summary>
    Task<string[]> Keys();

    /// <summary>Whether the machine with this key has access to the account. The player may have taken it away.</summary>
    Task<bool> IsOpenTo(string key);

    /// <summary>Reports an offence that another player has committed against this one.</summary>
    /// <param name="household">Name for all players at this one's address, whose reports count as one player's; may be empty.</param>
    Task Accuse(string offender, string offence, string household);

    /// <summary>
    /// Records another player's report about this one. The caller doesn't wait for an answer, so two players can report each
    /// other without a deadlock.
    /// </summary>
    [OneWay]
    Task Blame(string accuser, string offence);

    /// <summary>Counts an offence of this player that the server itself has noticed.</summary>
    /// <param name="figure">The name of the statistic that counts it.</param>
    Task CountOffence(string figure);
}
