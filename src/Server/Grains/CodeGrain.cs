namespace Vostrane.Server;

/// <summary>
/// Remembers which code opens which account. By entering it on another machine, a player can use his account there, too.
/// Codes are kept in memory only: after a crash of the server, he has to request a new one.
/// </summary>
sealed class CodeGrain(TimeProvider clock) : Grain, ICodeGrain
{
    static readonly TimeSpan lasts = TimeSpan.FromMinutes(10);

    readonly Dictionary<string, (string Account, DateTimeOffset End)> codes = [];

    public Task Keep(string code, string account)
    {
        DateTimeOffset now = clock.GetUtcNow();
        foreach ((string old, var kept) in codes)
            if (kept.Account == account || kept.End <= now)
                codes.Remove(old);
        codes[code] = (account, now + lasts);
        return Task.CompletedTask;
    }

    public Task<string?> Take(string code) =>
        Task.FromResult(
            codes.Remove(code, out var kept) && clock.GetUtcNow() < kept.End ? kept.Account : null
        );
}
