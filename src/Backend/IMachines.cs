namespace Vostrane.Backend;

/// <summary>Management of the machines that have access to a player's account on a server.</summary>
public interface IMachines
{
    Task<IReadOnlyList<Machine>> List();

    /// <summary>Makes a code that gives another machine access. It works once, and for ten minutes.</summary>
    Task<string> NewCode();

    /// <summary>Shuts a machine out. False if it isn't one of the player's.</summary>
    Task<bool> Forget(string key);

    /// <summary>Deletes the account and all that the player shares.</summary>
    Task<bool> DeleteAccount();
}

/// <summary>A machine with access to an account.</summary>
/// <param name="Key">The id of the machine's key.</param>
public sealed record Machine(string Key, string Name, DateTime LastSeen);
