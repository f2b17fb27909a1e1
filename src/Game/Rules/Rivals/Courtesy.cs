namespace Vostrane.Game;

/// <summary>
/// Makes the easiest rivals polite to a newcomer: the leader waits for him. Once the newcomer has been close behind for some
/// time, the leader drives wide and lets him pass. Rivals behind him stay there, except for a few that try to pass him once.
/// </summary>
sealed class Courtesy(SimpleAICarController driver)
{
    /// <summary>
    /// Speed of a rival far ahead of the player, as a fraction of the player's speed, so that he can catch up. There are
    /// other fractions for a rival close ahead of him (<see cref="Pressed"/>), one that lets him pass (<see
    /// cref="Yielding"/>) and one behind him (<see cref="Following"/>).
    /// </summary>
    const float Waiting = 0.87f;
    const float Pressed = 1.05f;
    const float Yielding = 0.87f;
    const float Following = 0.97f;

    /// <summary>
    /// In the tutorial and the daily race, a rival who is less than Gap metres behind the player drives at Dropping times the
    /// player's speed. Otherwise he would pass the player at the finish.
    /// </summary>
    const float Dropping = 0.86f;
    const float Gap = 11;

    /// <summary>
    /// Speeds in km/h: below Standing, the player counts as stopped and nobody waits for him. Rivals ahead of him never go
    /// slower than Slowest, or than SlowestNear when close to him.
    /// </summary>
    const float Standing = 8;
    const float Slowest = 8;
    const float SlowestNear = 12;

    /// <summary>Slope (height per distance) from which on rivals don't slow down, because they need their speed to get up.</summary>
    const float Climb = 0.07f;

    /// <summary>
    /// Least speed in km/h at which a rival drives up a slope while it waits for the player, so that it gets up. Rivals with
    /// weak engines don't wait on slopes at all.
    /// </summary>
    const float Swing = 22;

    /// <summary>Distance in metres behind the player beyond which a rival may catch up at full speed.</summary>
    const float Left = 30;

    /// <summary>
    /// Near: distance in metres ahead of the player at which a rival reacts to him. Aside: metres by which the rival then
    /// moves aside to let him pass.
    /// </summary>
    const float Near = 25;
    const float Aside = 2.2f;

    /// <summary>
    /// Nerve, NoNerve: the longest and the shortest time in seconds for which a rival stays ahead while the player is close
    /// behind. Each rival gets a random value between them.
    /// </summary>
    const float Nerve = 25;
    const float NoNerve = 1;

    /// <summary>
    /// Seconds for which a rival makes room. On a narrow road nobody can pass, and a longer wait would form a queue.
    /// </summary>
    const float Yield = 8;

    /// <summary>
    /// Part of the race, from 0 to 1, after which a rival tries to pass the player once. Each rival gets a random value
    /// between Boldest and Shyest; one with a value above 1 never tries.
    /// </summary>
    const float Boldest = 0.3f;
    const float Shyest = 1.4f;

    /// <summary>
    /// Seconds that the player may lose by mishaps until rivals no longer let him pass, and those behind him pass him
    /// whenever they can.
    /// </summary>
    const float Forgiven = 12;

    readonly float nerve = Chance.Game.Range(NoNerve, Nerve);
    readonly float attack = Chance.Game.Range(Boldest, Shyest);

    /// <summary>True if the rival has let the player pass; it won't try to pass him again.</summary>
    bool hasYielded;

    /// <summary>The time at which the player first came close behind this rival.</summary>
    double? pressed;

    /// <summary>
    /// The race, if this rival has to be polite to the player in it, or else null. Only the easiest rivals are polite, but in
    /// the tutorial and the daily race all are. Nobody is while the player stands still.
    /// </summary>
    RaceManager? Race =>
        driver.tracker.Living() is { manager: { PlayerPace: > Standing } race } tracker
        && (tracker.aiLevel == 0 || IsSpared)
            ? race.Living()
            : null;

    bool Leads => driver.tracker!.playerDistanceDelta > 0;

    float Away => driver.tracker!.actualPlayerDistance;

    /// <summary>
    /// Whether the course climbs here. The slope is measured between waypoints, because the vehicle's own height would
    /// distort it close to one.
    /// </summary>
    bool IsClimbing =>
        (driver.prevTarget.Living(), driver.currentTarget.Living()) is ({ } last, { } next)
        && next.Position - last.Position is var way
        && way.Y > Climb * way.Length();

    bool IsWeak => driver.tracker!.aiLevel == 0;

    /// <summary>
    /// Whether rivals go easy on the player: in the tutorial, and in the daily race, where he drives a borrowed vehicle that
    /// he doesn't know.
    /// </summary>
    static bool IsSpared => Session.Current is { ftueActive: true } or { dailyRaceMode: true };

    /// <summary>Whether the player has had so many mishaps that he mustn't win by the rivals' politeness.</summary>
    bool IsUnforgiven =>
        !IsSpared && driver.aiCarCol.Living()?.currentRace.Living() is { Trouble.Lost: > Forgiven };

    bool Attacks => IsUnforgiven || !hasYielded && !IsSpared && driver.tracker!.PartDone > attack;

    float Bears => IsSpared ? NoNerve : nerve;

    bool Yields => Clock.Time - pressed > Bears && !IsUnforgiven;

    float Behind => IsSpared && Away < Gap ? Dropping : Following;

    /// <summary>
    /// Returns the rival's speed limit in km/h, if it could drive at <c>able</c> km/h; infinite if it needn't be polite.
    /// </summary>
    public float Pace(float able)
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
            race.Form.Where(able) * part,
            IsClimbing ? Swing
                : isNear ? SlowestNear
                : Slowest
        );
    }

    /// <summary>
    /// Returns the rival's offset in metres to the right of the course's middle: his usual lane, or farther out while he lets
    /// the player pass.
    /// </summary>
    public float Lane(float own) => Race != null && Yields ? own + (own < 0 ? -Aside : Aside) : own;
}
