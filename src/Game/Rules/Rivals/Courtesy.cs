namespace Vostrane.Game;

/// <summary>
/// Courtesy of the easiest rivals towards a newcomer: the leader waits for him. Once the newcomer has been close behind
/// for some time, the leader drives wide and lets him pass. Rivals behind him stay there as long as he drives on,
/// but for the few who dare to attack him once.
/// </summary>
sealed class Courtesy(SimpleAICarController driver)
{
    /// <summary>The parts of the player's own pace that are driven far before him, close before him, while he is let past, and behind him.</summary>
    const float Waiting = 0.75f;
    const float Pressed = 1.05f;
    const float Yielding = 0.75f;
    const float Following = 0.97f;

    /// <summary>Rivals behind a spared player keep so many metres away, at this share of his pace, or they would pass him at the finish.</summary>
    const float Dropping = 0.86f;
    const float Gap = 11;

    /// <summary>Speeds in km/h: below the first a player has stopped, and nobody waits for him; rivals ahead never go slower than the others.</summary>
    const float Standing = 8;
    const float Slowest = 8;
    const float SlowestNear = 12;

    /// <summary>Metres a metre. On a steeper way everybody needs his swing, or he gets stuck.</summary>
    const float Climb = 0.07f;

    /// <summary>Speed in km/h that is enough for such a climb with a strong engine.</summary>
    const float Swing = 22;

    /// <summary>Metres behind the player from which on a rival may come up again.</summary>
    const float Left = 30;

    /// <summary>Metres before the player at which a rival feels him, and how far aside he goes to let him pass.</summary>
    const float Near = 25;
    const float Aside = 2.2f;

    /// <summary>Seconds for which the calmest and the most nervous rival stay ahead with the player close behind.</summary>
    const float Nerve = 25;
    const float NoNerve = 1;

    /// <summary>Seconds for which a rival makes room: where there is none, a queue would form behind him.</summary>
    const float Yield = 8;

    /// <summary>The part of a race after which the boldest attack. Most would only do it long after its end.</summary>
    const float Boldest = 0.3f;
    const float Shyest = 1.9f;

    readonly float nerve = Chance.Game.Range(NoNerve, Nerve);
    readonly float attack = Chance.Game.Range(Boldest, Shyest);

    /// <summary>The rival has let the player pass and doesn't attack again.</summary>
    bool hasYielded;

    /// <summary>The time at which the player first came close behind this rival.</summary>
    double? pressed;

    /// <summary>The race, if it is one for newcomers, or the day's, in a vehicle that its driver hardly knows, and this one drives it.</summary>
    RaceManager? Race =>
        driver.tracker.Living() is { manager: { PlayerPace: > Standing } race } tracker
        && (tracker.aiLevel == 0 || IsSpared)
            ? race.Living()
            : null;

    bool Leads => driver.tracker!.playerDistanceDelta > 0;

    float Away => driver.tracker!.actualPlayerDistance;

    /// <summary>
    /// Whether the course climbs here, measured between waypoints: the vehicle's own height would make a slope of the
    /// last metres before each.
    /// </summary>
    bool IsClimbing =>
        (driver.prevTarget.Living(), driver.currentTarget.Living()) is ({ } last, { } next)
        && next.Position - last.Position is var way
        && way.Y > Climb * way.Length();

    bool IsWeak => driver.tracker!.aiLevel == 0;

    /// <summary>Rivals spare the player in his first lessons and in the day's event, where he doesn't know the vehicle.</summary>
    static bool IsSpared => Session.Current is { ftueActive: true } or { dailyRaceMode: true };

    /// <summary>The rival doesn't attack: neither a spared player, nor on circuits, where a newcomer has laps enough for mistakes of his own.</summary>
    bool IsGentle => IsSpared || driver.tracker!.isCircuit;

    bool Attacks => !hasYielded && !IsGentle && driver.tracker!.PartDone > attack;

    float Bears => IsGentle ? NoNerve : nerve;

    bool Yields => Clock.Time - pressed > Bears;

    float Behind => IsSpared && Away < Gap ? Dropping : Following;

    /// <summary>The rival's speed limit in km/h.</summary>
    public float Pace
    {
        get
        {
            if (Race is not { } race)
                return float.PositiveInfinity;
            bool isNear = Away < Near;
            if (!Leads || Clock.Time - pressed > Bears + Yield)
                pressed = null;
            else if (isNear)
                pressed ??= Clock.Time;
            hasYielded |= Yields;
            if (IsClimbing && IsWeak || !Leads && (Away > Left || Attacks))
                return float.PositiveInfinity;
            float part =
                !Leads ? Behind
                : Yields ? Yielding
                : isNear ? Pressed
                : Waiting;
            return MathF.Max(
                race.PlayerPace * part,
                IsClimbing ? Swing
                    : isNear ? SlowestNear
                    : Slowest
            );
        }
    }

    /// <summary>The rival's lane, to the right of the course, or farther out while he lets the player pass.</summary>
    public float Lane(float own) => Race != null && Yields ? own + (own < 0 ? -Aside : Aside) : own;
}
