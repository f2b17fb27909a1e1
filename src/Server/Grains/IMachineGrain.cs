namespace Vostrane.Server;

/// <summary>
/// Links a login key to a player's account. The key belongs to a machine that he plays on, or is his identity at an outside
/// login provider.
/// </summary>
public interface IMachineGrain : IGrainWithStringKey
{
    /// <summary>The id of the account that the key opens, or null if it has none yet.</summary>
    Task<string?> Account();

    /// <summary>Sets the account that the key opens; null for none.</summary>
    Task Open(string? account);
}
