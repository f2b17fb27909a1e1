namespace Vostrane.Server;

/// <summary>
/// Remembers which account a code opens. By entering the code on another machine, a player can use his account there, too.
/// Codes are kept in memory only: after a crash of the server, he has to request a new one.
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
