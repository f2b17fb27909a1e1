namespace Vostrane.Backend;

/// <summary>Management of the machines that have access to a player's account on a server.</summary>
public interface IMachines
{
    Task<IReadOnlyList<Machine>> List();

    /// <summary>Makes a code that gives another machine access. It works once, and for ten minutes.</summary>
    Task<string> NewCode();

    /// <summary>Shuts a machine out. False if it isn't one of the player's.</summary>
    Task<bool> Forget(string key);

    /// <summary>Whether an outside provider's sign-in opens the account too.</summary>
    Task<bool> IsLinked();

    /// <summary>
    /// Lets the sign-in that a proof stands for open the account. False if it opens another one already, which then stays as it is.
    /// </summary>
    Task<bool> Link(string proof);

    /// <summary>Takes the sign-in away from the account. False if there was none.</summary>
    Task<bool> Unlink();

    /// <summary>Deletes the account and all that the player shares.</summary>
    Task<bool> DeleteAccount();
}

/// <summary>A machine with access to an account.</summary>
/// <param name="Key">The id of the machine's key.</param>
public sealed record Machine(string Key, string Name, DateTime LastSeen);
