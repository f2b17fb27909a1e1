namespace Vostrane.Backend;

/// <summary>A mission's pay beside points: gold, rare parts, and extra gold for driving with realistic damage.</summary>
public readonly record struct RunBonus(int Gold, int RareParts, int DamageBonus)
{
    /// <summary>
    /// The most gold that the points of a mission bring. The extra gold for driving with realistic damage has the same limit.
    /// Gold for destroyed rivals is added to this.
    /// </summary>
    const int Most = 15;

    /// <summary>
    /// How many points of a mission's reward bring one gold, by its kind. Most missions against the clock bring 3 or 4 gold,
    /// and an easy race 6.
    /// </summary>
    const int PerGoldInTime = 400;
    const int PerGoldInRace = 300;
    const int PerGoldInDerby = 500;

    public static RunBonus For(FinishedRun run)
    {
        (int gold, int parts) = run.Kind switch
        {
            RunKind.Race => ForRace(run),
            RunKind.Derby => ForDerby(run),
            _ => ForTime(run),
        };
        int pointsForGold = run.Kind switch
        {
            RunKind.Derby => 300,
            RunKind.Crawl => 350,
            _ => 500,
        };
        int damage = run.IsDamageReal ? Math.Clamp(run.Reward / pointsForGold, 0, Most) : 0;
        return run.IsDaily ? new(3 * gold, 3 * parts, 2 * damage) : new(gold, parts, damage);
    }

    static (int Gold, int Parts) ForTime(FinishedRun run)
    {
        if (run.Seconds > run.Target)
            return (0, 0);
        bool isQuick = run.Seconds <= QuickTime(run.Target, run.Limit);
        return (Math.Clamp(run.Reward / PerGoldInTime, 1, Most), isQuick ? 1 : 0);
    }

    /// <summary>
    /// The most seconds that a mission against the clock may take to bring a rare part: 64 for a target time of 80 s and a
    /// time limit of 100 s.
    /// </summary>
    public static int QuickTime(int target, int limit) =>
        limit > target ? (int)((long)target * target / limit) : target;

    static (int Gold, int Parts) ForRace(FinishedRun run) =>
        run.Place == 1
            ? (
                Math.Clamp(run.Reward / PerGoldInRace, 0, Most) + run.Kills,
                run is { Kills: > 0, IsFair: true } ? 1 : 0
            )
            : (0, 0);

    static (int Gold, int Parts) ForDerby(FinishedRun run) =>
        run.Place == 1
            ? (
                Math.Clamp(run.Reward / PerGoldInDerby, 0, Most) + run.Kills / 2,
                run.Kills == run.Rivals && run.IsFair ? 1 : 0
            )
            : (0, 0);
}
