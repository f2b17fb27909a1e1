using System.Threading.RateLimiting;

namespace Vostrane.Server;

/// <summary>
/// Rate limits for players and for addresses, which whole households may share: so each player has a part of his own, and only
/// what he wants beyond that counts for his address. Requests from this machine have no address; only the limits for players
/// hold for them, so that tests and the operator aren't hindered.
/// </summary>
sealed class Limits
{
    readonly PartitionedRateLimiter<string> calls = Steady(200, 20);
    readonly PartitionedRateLimiter<string> usualCalls = Steady(60, 4);
    readonly PartitionedRateLimiter<string> callsFromOnePlace = Steady(2000, 200);

    /// <summary>Logins from one address, and those with one key that already opens an account.</summary>
    readonly PartitionedRateLimiter<string> logins = Steady(100, 1);
    readonly PartitionedRateLimiter<string> loginsOfKey = Steady(10, 1);

    /// <summary>
    /// Kilobytes that one address may upload: half a gigabyte at once, and on average 11 GB a day. The first 64 MB of each
    /// player don't count.
    /// </summary>
    readonly PartitionedRateLimiter<string> kilobytes = Steady(512 * 1024, 128);
    readonly PartitionedRateLimiter<string> usualKilobytes = Steady(64 * 1024, 16);

    readonly PartitionedRateLimiter<string> newAccounts = Within(TimeSpan.FromHours(1), 20);

    /// <summary>How often one address may sign in through an external identity provider.</summary>
    readonly PartitionedRateLimiter<string> signIns = Within(TimeSpan.FromMinutes(10), 30);

    /// <summary>
    /// Files that one address transfers at the same time, besides one of each player. Each is held in memory as a whole; others
    /// wait.
    /// </summary>
    readonly PartitionedRateLimiter<string> usualTransfers = PartitionedRateLimiter.Create(
        static (string player) =>
            RateLimitPartition.GetConcurrencyLimiter(player, static _ => new() { PermitLimit = 1 })
    );
    readonly PartitionedRateLimiter<string> transfers = PartitionedRateLimiter.Create(
        static (string origin) =>
            RateLimitPartition.GetConcurrencyLimiter(
                origin,
                static _ => new() { PermitLimit = 4, QueueLimit = 200 }
            )
    );

    /// <summary>A limit of so many at once, and so many a second on average.</summary>
    static PartitionedRateLimiter<string> Steady(int most, int perSecond) =>
        PartitionedRateLimiter.Create(
            (string who) =>
                RateLimitPartition.GetTokenBucketLimiter(
                    who,
                    _ =>
                        new()
                        {
                            TokenLimit = most,
                            TokensPerPeriod = perSecond,
                            ReplenishmentPeriod = TimeSpan.FromSeconds(1),
                            QueueLimit = 0,
                        }
                )
        );

    static PartitionedRateLimiter<string> Within(TimeSpan period, int most) =>
        PartitionedRateLimiter.Create(
            (string origin) =>
                RateLimitPartition.GetFixedWindowLimiter(
                    origin,
                    _ =>
                        new()
                        {
                            PermitLimit = most,
                            Window = period,
                            QueueLimit = 0,
                        }
                )
        );

    static bool IsFree(PartitionedRateLimiter<string> limit, string origin, int amount = 1) =>
        origin == "" || limit.AttemptAcquire(origin, amount).IsAcquired;

    public bool MayCall(string player, string origin) =>
        calls.AttemptAcquire(player).IsAcquired
        && (usualCalls.AttemptAcquire(player).IsAcquired || IsFree(callsFromOnePlace, origin));

    public bool MayLogIn(string origin) => IsFree(logins, origin);

    /// <summary>Whether a key that already opens an account may log in, although others at its address log in all the time.</summary>
    public bool MayLogInAgain(string key) => loginsOfKey.AttemptAcquire(key).IsAcquired;

    /// <summary>Whether an address may create another account.</summary>
    public bool MayJoin(string origin) => IsFree(newAccounts, origin);

    public bool MaySignIn(string origin) => signIns.AttemptAcquire(origin).IsAcquired;

    /// <summary>Whether a player may upload so many bytes.</summary>
    public bool MayStore(string player, string origin, int bytes) =>
        usualKilobytes.AttemptAcquire(player, bytes / 1024 + 1).IsAcquired
        || IsFree(kilobytes, origin, bytes / 1024 + 1);

    /// <summary>Waits until a player may transfer a file. The result must be disposed after the transfer.</summary>
    public ValueTask<RateLimitLease> WaitToTransfer(string player, string origin) =>
        usualTransfers.AttemptAcquire(player) is { IsAcquired: true } his
            ? ValueTask.FromResult(his)
            : transfers.AcquireAsync(origin == "" ? player : origin);
}
