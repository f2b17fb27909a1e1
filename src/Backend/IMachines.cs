namespace Vostrane.Backend;

/// <summary>The machines that open a player's account on a server.</summary>
public interface IMachines
{
    Task<IReadOnlyList<Machine>> List();

    /// <summary>A code that lets another machine in, for ten minutes and once.</summary>
    Task<string> NewCode();

    /// <summary>Shuts a machine out. False if it isn't one of the player's.</summary>
    Task<bool> Forget(string key);

    /// <summary>Deletes the account and all that the player shares.</summary>
    Task<bool> DeleteAccount();
}

/// <summary>A machine that opens an account.</summary>
/// <param name="Key">The id of the machine's key.</param>
public sealed record Machine(string Key, string Name, DateTime LastSeen);
