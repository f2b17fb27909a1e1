using Orleans.Concurrency;

namespace Vostrane.Server;

/// <summary>A player's account; its key is the account's id.</summary>
public interface IPlayerGrain : IGrainWithStringKey
{
    /// <summary>Notes a login from a machine; returns the player's account as JSON.</summary>
    /// <param name="key">The id of the machine's key.</param>
    Task<string> LogIn(string key, string machine, string country);

    /// <summary>Carries out a call of the player's game for his account.</summary>
    Task<CallAnswer> Call(string function, string arguments);

    /// <summary>Calls a function that manages the machines with access to the account.</summary>
    Task<CallAnswer> CallMachines(string function, string arguments);

    /// <summary>Lays something ready for the player's next visit. False if there is no such account.</summary>
    Task<bool> Give(Dictionary<string, string> gifts);

    /// <summary>Forbids the player something for some days, or allows it again with 0 days.</summary>
    /// <param name="name">"FullBan" for rooms, "ChatBan" for chat, "GhostMode" for touching others.</param>
    Task<bool> Forbid(string name, int days, string reason);

    /// <summary>The names of the player's bans that hold now, as in <see cref="Forbid"/>.</summary>
    Task<string[]> Bans();

    /// <summary>The ids of the keys of the player's machines.</summary>
    Task<string[]> Keys();

    /// <summary>Reports what another player has done to this one in a room.</summary>
    Task Accuse(string offender, string offence);

    /// <summary>
    /// Takes another player's report of an offence. Nobody waits for the answer, so that two may report each other.
    /// </summary>
    [OneWay]
    Task Blame(string accuser, string offence);
}
