namespace Vostrane.Backend;

/// <summary>Manages the player's computers that may log in to his account on a server.</summary>
public interface IMachines
{
    Task<IReadOnlyList<Machine>> List();

    /// <summary>
    /// Makes a code with which another computer of the player can open the account. It works once, and for ten minutes.
    /// </summary>
    Task<string> NewCode();

    /// <summary>Takes away a machine's access to the account. False if it isn't one of the player's machines.</summary>
    Task<bool> Forget(string key);

    /// <summary>Whether the player can also open the account by signing in at an outside provider.</summary>
    Task<bool> IsLinked();

    /// <summary>
    /// Links an outside provider's sign-in to the account, given proof of that sign-in. False if it already opens another
    /// account; then nothing changes.
    /// </summary>
    Task<bool> Link(string proof);

    /// <summary>Removes the outside provider's sign-in from the account. False if there was none.</summary>
    Task<bool> Unlink();

    /// <summary>Deletes the account and all that the player shares. Returns true when done.</summary>
    Task<bool> DeleteAccount();
}

/// <summary>A computer that can open a player's account.</summary>
/// <param name="Key">The id of the key with which the computer logs in.</param>
public sealed record Machine(string Key, string Name, DateTime LastSeen);
