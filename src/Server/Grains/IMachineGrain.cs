namespace Vostrane.Server;

/// <summary>A machine from which players log in, identified by its key; it stores the account that the key opens.</summary>
public interface IMachineGrain : IGrainWithStringKey
{
    /// <summary>The id of the account that the key opens, or null if it has none yet.</summary>
    Task<string?> Account();

    /// <summary>Sets the account that this machine's key opens; null for none.</summary>
    Task Open(string? account);
}
