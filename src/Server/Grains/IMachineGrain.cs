namespace Vostrane.Server;

/// <summary>
/// A key that opens an account: that of a machine from which a player logs in, or his identity at an outside provider.
/// </summary>
public interface IMachineGrain : IGrainWithStringKey
{
    /// <summary>The id of the account that the key opens, or null if it has none yet.</summary>
    Task<string?> Account();

    /// <summary>Sets the account that the key opens; null for none.</summary>
    Task Open(string? account);
}
