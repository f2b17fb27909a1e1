using Vostrane.Backend;

namespace Vostrane.Tests;

/// <summary>Gold and rare parts for a run, by what the account knows of it.</summary>
public sealed class RunBonusTests
{
    static readonly FinishedRun race = new(RunKind.Race, 1000) { Place = 1, IsFair = true };

    static readonly FinishedRun derby = new(RunKind.Derby, 1400)
    {
        Place = 1,
        Kills = 3,
        Rivals = 3,
        IsFair = true,
    };

    static readonly FinishedRun run = new(RunKind.Run, 2000)
    {
        Seconds = 150,
        Target = 195,
        Limit = 300,
    };

    static readonly (FinishedRun Run, RunBonus Bonus)[] cases =
    [
        (race, new(3, 0, 0)),
        (race with { Kills = 3 }, new(6, 1, 0)),
        (race with { Kills = 3, IsFair = false }, new(6, 0, 0)),
        (race with { Kills = 3, Place = 2, IsDamageReal = true }, new(0, 0, 2)),
        (race with { Kills = 1, IsDaily = true, IsDamageReal = true }, new(12, 3, 4)),
        (derby, new(3, 1, 0)),
        (derby with { Kills = 2 }, new(3, 0, 0)),
        (derby with { Place = 0, IsDamageReal = true }, new(0, 0, 4)),
        // Exactly as much below the target as that is below the limit would be 126.75 s.
        (run, new(5, 0, 0)),
        (run with { Seconds = 126 }, new(5, 1, 0)),
        (run with { Seconds = 127 }, new(5, 0, 0)),
        (run with { Seconds = 196, IsDamageReal = true }, new(0, 0, 4)),
        (run with { Kind = RunKind.Crawl, IsDamageReal = true }, new(5, 0, 5)),
        // Never none for who is in time, and never more than 15.
        (run with { Reward = 300 }, new(1, 0, 0)),
        (run with { Reward = 90_000, IsDamageReal = true }, new(15, 0, 15)),
        (run with { Reward = 90_000, IsDamageReal = true, IsDaily = true }, new(45, 0, 30)),
    ];

    [Fact]
    public void EachKindOfRunHasItsOwnPay() =>
        Assert.All(cases, static pair => Assert.Equal(pair.Bonus, RunBonus.For(pair.Run)));
}
