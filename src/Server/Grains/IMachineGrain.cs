namespace Vostrane.Server;

/// <summary>A machine that players log in from, known by its key; it knows whose account the key opens.</summary>
public interface IMachineGrain : IGrainWithStringKey
{
    /// <summary>The id of the account that the key opens, or null if it has none yet.</summary>
    Task<string?> Account();

    /// <summary>Sets the account that this machine's key opens; null for none.</summary>
    Task Open(string? account);
}
