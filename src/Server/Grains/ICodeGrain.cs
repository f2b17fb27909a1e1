namespace Vostrane.Server;

/// <summary>A code that gives a machine access to an account; the grain's key is the code.</summary>
public interface ICodeGrain : IGrainWithStringKey
{
    Task Keep(string account);

    /// <summary>Uses up the code and returns its account; null if it is wrong or too old.</summary>
    Task<string?> Take();
}
