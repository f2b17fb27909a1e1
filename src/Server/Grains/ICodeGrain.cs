namespace Vostrane.Server;

/// <summary>All codes that give a machine access to an account. There is only one of these grains; its key is 0.</summary>
public interface ICodeGrain : IGrainWithIntegerKey
{
    /// <summary>Keeps a new code for an account, in place of its last one.</summary>
    Task Keep(string code, string account);

    /// <summary>Uses up a code and returns its account; null if it is wrong or too old.</summary>
    Task<string?> Take(string code);
}
