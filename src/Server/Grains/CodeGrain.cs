namespace Vostrane.Server;

/// <summary>
/// Stores for which account a code was made. With the code, a player opens his account on another machine. It is in memory
/// only: after a crash he asks for another.
/// </summary>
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
