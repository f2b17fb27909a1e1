namespace Vostrane.Game;

/// <summary>
/// A rival's own pace in a race, which is drawn before the start. On the way the rival drives a little harder or easier to keep
/// to it, so that a mishap doesn't end the race for him. On a course without bends there is no such pace: there everybody keeps his
/// foot down, and his truck decides.
/// </summary>
sealed class RivalPace(SimpleAICarController driver)
{
    /// <summary>
    /// Driving of a rival who keeps to the estimated par time. Bends: speed in bends, as a fraction of the course's planned
    /// speed. Top: speed on straights, as a multiple of the one in the estimate. Power: horsepower for each kilogram; all
    /// vehicles have the same, or the heaviest lorries would come last in every race.
    /// </summary>
    const float Bends = 0.92f;
    const float Top = 0.9f;
    const float Power = 0.145f;

    /// <summary>
    /// The most power for its weight that a rival has on a straight, as a part of <see cref="Power"/>: as much as a truck with
    /// its first upgrades.
    /// </summary>
    const float OnStrips = 0.5f;

    /// <summary>
    /// The least power for its weight that he has there, as a part of the player's: a strong engine wins, but not with nobody in
    /// sight.
    /// </summary>
    const float OfPlayers = 0.8f;

    /// <summary>
    /// Fraction by which a rival drives faster for each second that he is late, and the most for which he does. In a player's
    /// first race nobody knows how fast he is, so that rivals may have to drive much faster than planned.
    /// </summary>
    const float Hurry = 0.05f;
    const float Most = 0.2f;
    const float MostAtFirst = 0.55f;

    /// <summary>
    /// The most by which a rival who is early drives slower than usual. Who slows down more seems to wait for a player who has
    /// fallen behind. Only newcomers in their first race need some of that.
    /// </summary>
    const float Ease = 0.03f;
    const float EaseAtFirst = 0.2f;

    /// <summary>Seconds that everybody loses at the start, compared with a lap that begins at full speed.</summary>
    public const float Start = 2.5f;

    /// <summary>
    /// Part of the race's time by which a rival may be ahead of his plan on some sections and behind it on others, so that
    /// places change on the way.
    /// </summary>
    const float Swing = 0.015f;

    /// <summary>
    /// Part of the race's time by which the most eager rivals are ahead of an even pace halfway. They begin fast and tire, so that a
    /// player who keeps his pace has them before him first and catches them towards the end.
    /// </summary>
    const float Eager = 0.025f;

    /// <summary>
    /// Part of the player's good form that spurs rivals on, so that somebody who suddenly drives better wins by more, but isn't
    /// alone in front from the first bends.
    /// </summary>
    const float Spurred = 0.9f;

    /// <summary>
    /// Part of the race's time that a rival far ahead of a newcomer gives away in his first race, and that one far behind makes up,
    /// and the metres that count as far. In later races nobody waits: who hits a wall has to fight for his place.
    /// </summary>
    const float Leeway = 0.12f;
    const float Farthest = 40;

    /// <summary>
    /// The most metres that a rival lets the player get away, and the effort for each metre beyond them: who leads has somebody in
    /// his mirror.
    /// </summary>
    const float Mirror = 24;
    const float Urge = 0.008f;

    /// <summary>
    /// The same in a newcomer's first race, where rivals want to be ahead of him at the beginning by up to so many metres. They give
    /// that up in this part of the race, so that he overtakes one after the other and doesn't lead from the first bend on.
    /// </summary>
    const float HeadStart = 35;
    const float UrgeAtFirst = 0.018f;
    const float GivenUp = 0.75f;

    /// <summary>
    /// The best rival fights the player for the lead: at the beginning he wants to be ahead of him by up to so many metres, and
    /// towards the end at most so many behind, with this effort for each metre and up to this much in all.
    /// </summary>
    const float AheadOfPlayer = 30;
    const float AtHisHeels = 36;
    const float Fighting = 0.012f;
    const float MostInFight = 0.6f;

    /// <summary>
    /// Metres by which rivals let the player get further away for each overall level of his truck, and for each time that he has
    /// lost a race that he must win.
    /// </summary>
    const float Outclassed = 4;

    /// <summary>
    /// Fraction by which a rival may be better in bends and as much worse on straights, or the other way round.
    /// </summary>
    const float Strength = 0.03f;

    readonly float strength = Chance.Game.Range(-Strength, Strength);
    readonly float swing = Chance.Game.Range(-Swing, Swing);
    readonly float eager = Chance.Game.Range(Eager / 2, Eager);
    readonly int sections = Chance.Game.Range(1, 4);

    /// <summary>
    /// Fraction by which rivals may be faster on straights for each overall level of the player's truck, and what that makes in this
    /// race. Without it, nobody could follow a strong engine there.
    /// </summary>
    const float Boost = 0.06f;
    float boost;

    /// <summary>Seconds behind his plan, or extra effort to follow the player, for which a rival uses all of that.</summary>
    const float Hurried = 2;
    const float Hunting = 0.05f;

    /// <summary>The part of it that he uses now: who is ahead needs none, or he would be out of everybody's sight.</summary>
    float boosted;

    /// <summary>How fast the rival drives in this race, as a part of the course's par time.</summary>
    public float Drawn { get; set; } = 1;

    /// <summary>
    /// Whether the player races for the first time. Nobody knows yet how well he drives, so that a rival may need all his effort to
    /// stay near him.
    /// </summary>
    bool isFirst;
    float most = Most;
    float ease = Ease;
    float urge = Urge;

    /// <summary>Metres by which this rival wants to lead the player at least, at the beginning and towards the end.</summary>
    float first;
    float last;

    /// <summary>
    /// Chooses how much the rival cares for where the player is. In a newcomer's first race everybody does, later the best one.
    /// </summary>
    /// <param name="level">The overall level of the player's truck.</param>
    /// <param name="lost">How often he has lost this race, if he must win it.</param>
    public void DrawCare(bool isFirstRace, bool isBest, float level, int lost)
    {
        isFirst = isFirstRace;
        boost = Boost * level;
        last = -Chance.Game.Range(Mirror / 3, Mirror);
        if (isFirstRace)
        {
            (most, ease, urge) = (MostAtFirst, EaseAtFirst, UrgeAtFirst);
            first = Chance.Game.Range(HeadStart / 3, HeadStart);
            effort = 1 + MostAtFirst;
        }
        else
        {
            (most, ease, urge) = isBest ? (MostInFight, Ease, Fighting) : (Most, Ease, Urge);
            first = last;
            if (isBest)
            {
                first = Chance.Game.Range(AheadOfPlayer / 3, AheadOfPlayer);
                last = -Chance.Game.Range(0, AtHisHeels);
            }
            first -= Outclassed * (level + lost);
            last -= Outclassed * (level + lost);
        }
    }

    /// <summary>The same as a part of the estimated par time, which comes from the speeds that the course plans.</summary>
    float OfEstimate => Course == null ? Drawn : Drawn / Course.Stretch;

    /// <summary>
    /// Fraction by which the rival drives slower because the course suits him better than planned, or he would arrive long before
    /// his time. It changes by this much for each second that he is early, and is given up in such steps.
    /// </summary>
    float saved;
    const float Saving = 0.001f;
    const float Recalling = 0.01f;
    const float MostSaved = 0.12f;

    /// <summary>How hard the rival drives now, compared with his usual driving at this pace.</summary>
    float effort = 1;

    /// <summary>The rival's speed in bends, as a fraction of the course's planned one; without limit on a course that has no bends.</summary>
    public float InBends =>
        Course == null ? 1
        : Course.IsStraight ? float.PositiveInfinity
        : MathF.Min(Bends * OfEstimate * effort * (1 + strength), 1);

    /// <summary>The rival's speed on straights, in km/h.</summary>
    public float OnStraights =>
        Course is null or { IsStraight: true }
            ? float.PositiveInfinity
            : Top
                * (1 + boost * boosted)
                * 3.6f
                * Course.TopSpeed
                * OfEstimate
                * effort
                * (1 - strength);

    /// <summary>The course of the race; null in derbies.</summary>
    AIWaypoints? Course => driver.tracker.Living()?.manager.Living()?.waypoints;

    /// <summary>
    /// Factor on the engine's power that makes the vehicle as strong for its weight as all others. A rival who is late has
    /// more, or he would drive harder in vain. On a straight each has what his own engine gives, within a limit: there the
    /// player's engine has to count.
    /// </summary>
    public float Help
    {
        get
        {
            float needed = driver.body!.Mass / driver.drivetrain!.Engine.maxPower;
            if (Course is not { IsStraight: true })
                return Power * needed * OfEstimate * effort * effort;
            float players = PlayerVehicle.Current is { drivetrain: { body: { } body } drivetrain }
                ? drivetrain.Engine.maxPower / body.Mass
                : 0;
            return MathF.Max(
                MathF.Min(OnStrips * Power * needed, 1),
                OfPlayers * (1 + strength) * players * needed
            );
        }
    }

    /// <summary>Compares the rival with his plan. Called twice a second.</summary>
    public void Step()
    {
        CarTracker tracker = driver.tracker!;
        float pace = Drawn * (1 + Spurred * (tracker.manager!.PlayersForm - 1));
        float whole = tracker.ParTime / pace;
        if (isFirst)
            whole *= 1 + Leeway * Math.Clamp(tracker.Lead / Farthest, -1, 1);
        float part = tracker.ParDone;
        float early = MathF.Sin(MathF.PI * part);
        float planned =
            Maths.Lerp(Start, whole, part)
            + swing * whole * MathF.Sin(MathF.Tau * sections * part)
            - eager * whole * early * early;
        float late = tracker.manager.Elapsed - planned;
        float wanted = Maths.Lerp(first, last, Maths.Clamp01(part / GivenUp));
        float chasing = Math.Clamp(urge * (wanted - tracker.Lead), 0, isFirst ? most : most / 2);
        // A rival who is early has no reason to take it easy as long as the player leads by far.
        float hurry = chasing > 0 ? MathF.Max(Hurry * late, 0) : Hurry * late;
        // A player who is ahead of the rival is followed with full effort.
        saved =
            chasing > 0
                ? Maths.MoveTowards(saved, 0, Recalling)
                : Math.Clamp(saved - Saving * late, 0, MostSaved);
        effort = 1 - saved + Math.Clamp(hurry + chasing, -ease, most);
        boosted = Maths.Clamp01(MathF.Max(late / Hurried, chasing / Hunting));
    }
}
