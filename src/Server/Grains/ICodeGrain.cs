namespace Vostrane.Server;

/// <summary>A code that lets a machine into an account; its key is the code.</summary>
public interface ICodeGrain : IGrainWithStringKey
{
    Task Keep(string account);

    /// <summary>The account that the code opens, once; null if it is wrong or too old.</summary>
    Task<string?> Take();
}
