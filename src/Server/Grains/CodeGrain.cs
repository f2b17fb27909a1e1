namespace Vostrane.Server;

/// <summary>Keeps a code in memory only: after a crash the player asks for another.</summary>
sealed class CodeGrain(TimeProvider clock) : Grain, ICodeGrain
{
    static readonly TimeSpan lasts = TimeSpan.FromMinutes(10);

    string? account;
    DateTimeOffset end;

    public Task Keep(string account)
    {
        (this.account, end) = (account, clock.GetUtcNow() + lasts);
        return Task.CompletedTask;
    }

    public Task<string?> Take()
    {
        string? taken = clock.GetUtcNow() < end ? account : null;
        account = null;
        return Task.FromResult(taken);
    }
}
