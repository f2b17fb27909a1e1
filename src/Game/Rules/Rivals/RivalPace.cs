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
    const float OnStrips = 0.55f;

    /// <summary>
    /// The least power for its weight that he has there, as a multiple of the player's. It is more than his because rivals reach their
    /// top speed sooner: a strong engine wins, but not with nobody in sight.
    /// </summary>
    const float OfPlayers = 1.2f;

    /// <summary>The part of it that is gone each time that the player has lost to the same rivals.</summary>
    const float Kindness = 0.12f;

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

    /// <summary>
    /// Part of the race's time by which a rival may be ahead of his plan on some sections and behind it on others, so that
    /// places change on the way.
    /// </summary>
    const float Swing = 0.01f;

    /// <summary>
    /// Part of the race's time by which the most eager rivals are ahead of an even pace halfway. They begin fast and tire, but only by
    /// a little: whoever catches them late must not think that they have waited.
    /// </summary>
    const float Eager = 0.014f;

    /// <summary>
    /// Part of the race's time that a rival far ahead of a newcomer gives away in his first race, and that one far behind makes up,
    /// and the metres that count as far. In later races each rival drives his own time, whatever happens to the player.
    /// </summary>
    const float Leeway = 0.12f;
    const float Farthest = 40;

    /// <summary>
    /// In a newcomer's first race rivals want to be ahead of him at the beginning by up to so many metres, and towards the end at
    /// most so many behind, with this effort for each metre. They give their lead up in this part of the race, so that he overtakes
    /// one after the other and doesn't lead from the first bend on.
    /// </summary>
    const float HeadStart = 35;
    const float Mirror = 24;
    const float UrgeAtFirst = 0.018f;
    const float GivenUp = 0.75f;

    /// <summary>
    /// Part of the race's time that a rival has in reserve for a player who gets away: whoever leads has somebody in his mirror for a
    /// while, and the rival's time is hardly another one.
    /// </summary>
    const float Reserve = 0.03f;

    /// <summary>
    /// Metres by which the player has to lead before a rival uses that, the part of it that he adds in a second, and the part of the race
    /// after which he adds no more: who caught up just before the finish each time would seem to hang on a rubber band.
    /// </summary>
    const float GotAway = 12;
    const float Using = 0.1f;
    const float LastReserve = 0.6f;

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

    /// <summary>Seconds behind his plan for which a rival uses all of that.</summary>
    const float Hurried = 2;

    /// <summary>The part of it that he uses now: who is ahead needs none, or he would be out of everybody's sight.</summary>
    float boosted;

    /// <summary>How fast the rival drives in this race, as a part of the course's par time.</summary>
    public float Drawn { get; set; } = 1;

    /// <summary>
    /// Whether the player races for the first time. Nobody knows yet how well he drives, so that a rival may need all his effort to
    /// stay near him.
    /// </summary>
    bool isFirst;

    /// <summary>Metres by which he wants to lead the player there, at the beginning and towards the end.</summary>
    float first;
    float last;

    /// <summary>The part of his reserve that the rival has used so far.</summary>
    float used;

    /// <summary>
    /// How much a rival's time differs from one try to the next, as a part of it, and the most seconds that a mistake costs him. Every
    /// other one makes such a mistake somewhere between these parts of the race. Without that they would drive like a recording.
    /// </summary>
    const float Mood = 0.012f;
    const float Costly = 3.5f;
    const float FirstSlip = 0.25f;
    const float LastSlip = 0.85f;

    float mood = 1;
    float slipAt = 2;
    float slipCosts;

    /// <summary>Draws what is different today: a rival is met again as he was, but not on the same day.</summary>
    public void WakeUp(Chance today)
    {
        mood = 1 + today.Range(-Mood, Mood);
        slipAt = today.Value < 0.5f ? today.Range(FirstSlip, LastSlip) : 2;
        slipCosts = today.Range(1, Costly);
    }

    /// <summary>
    /// Metres by which the slowest rival may leave a player behind who is last. Beyond them he has trouble of his own, out of sight,
    /// until the player has him before his eyes: nobody wants to drive all alone behind the field for minutes.
    /// </summary>
    const float Lonely = 90;
    const float InSight = 45;

    /// <summary>Effort of a rival who has trouble, and the seconds that it has cost him so far.</summary>
    const float Limping = 0.6f;
    bool limps;
    float limped;

    /// <summary>
    /// Seconds that the rival has lost because the player had a mishap, and the part of each second that he loses in the meantime: who
    /// was in front of a player that hangs in a ditch has bad luck of his own, so that one slip doesn't decide the race. As long as the
    /// player has him near before his eyes, he drives his best.
    /// </summary>
    float sharedLoss;
    const float Sharing = 0.05f;
    const float Near = 18;

    /// <summary>
    /// Whether he loses time of his own when the player does. Rivals in easy races and stories do; others drive on, or they would seem
    /// to wait.
    /// </summary>
    public bool IsKind { get; set; }

    /// <summary>Whether he is the slowest of the field.</summary>
    public bool IsSlowest { get; set; }

    /// <summary>Tells the rival for whom he races.</summary>
    /// <param name="isFirstRace">Whether the player has never raced before.</param>
    /// <param name="level">The overall level of the player's truck.</param>
    public void Meet(bool isFirstRace, float level)
    {
        isFirst = isFirstRace;
        boost = Boost * level;
        if (!isFirst)
            return;
        last = -Chance.Game.Range(Mirror / 3, Mirror);
        first = Chance.Game.Range(HeadStart / 3, HeadStart);
        effort = 1 + MostAtFirst;
    }

    /// <summary>
    /// The same for a player in today's form, as a part of the estimated par time, which comes from the speeds that the course plans.
    /// </summary>
    float OfEstimate =>
        Course == null ? Drawn : Drawn * driver.tracker!.manager!.PlayersForm / Course.Stretch;

    /// <summary>
    /// Fraction by which the rival drives slower because the course suits him better than planned, or he would arrive long before
    /// his time. It changes by this much for each second that he is early, and is given up in such steps.
    /// </summary>
    float saved;
    const float Saving = 0.0015f;
    const float Recalling = 0.01f;
    const float MostSaved = 0.3f;

    /// <summary>
    /// How much of that changes at once where he is quicker or slower than his pace allows, beside the driver whose splits the race has.
    /// This makes him drive evenly: who raced ahead on straights and then crept round bends would seem to wait. Below zero it makes him faster
    /// by up to so much. It begins after this part of the race: before it, everybody gathers speed, and who has just done so would
    /// seem far too quick.
    /// </summary>
    const float Evening = 0.05f;
    const float MostForced = 0.2f;
    const float Begun = 0.1f;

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
            : 3.6f
                * MathF.Max(
                    Top * (1 + boost * boosted) * Course.TopSpeed * OfEstimate,
                    Faster * driver.tracker!.ParSpeed
                )
                * effort
                * (1 - strength);

    /// <summary>
    /// How much faster than his mean speed a rival may be there. On the longest straights it is far above the speed that
    /// the estimate allows.
    /// </summary>
    const float Faster = 1.1f;

    /// <summary>The course of the race; null in derbies.</summary>
    AIWaypoints? Course => driver.tracker.Living()?.manager.Living()?.waypoints;

    /// <summary>
    /// Factor on the engine's power that makes the vehicle as strong for its weight as all others. A rival who is late has
    /// more, or he would drive harder in vain, and after a player's first race nobody is weaker than he is, or he would be alone after
    /// the first long straight. On a course without bends each has what his own engine gives, within a limit: there the player's
    /// engine has to count.
    /// </summary>
    public float Help
    {
        get
        {
            float needed = driver.body!.Mass / driver.drivetrain!.Engine.maxPower;
            Meeting? meeting = driver.tracker.Living()?.manager.Living()?.Meeting;
            float players = meeting?.Pull ?? 0;
            if (Course is not { IsStraight: true })
                return needed
                    * MathF.Max(
                        Power * OfEstimate * effort * effort,
                        isFirst ? 0 : players * effort
                    );
            float kindness = MathF.Max(1 - Kindness * (meeting?.Losses ?? 0), 0.5f);
            return kindness
                * MathF.Max(
                    MathF.Min(OnStrips * Power * needed, 1),
                    OfPlayers * (1 + strength) * players * needed * HeavyOnes
                );
        }
    }

    /// <summary>
    /// Factor on the power of rivals who are heavier than the player: the air brakes a lorry hardly more than a jeep, so that with as much
    /// for each kilogram it would be far faster at the end of a strip.
    /// </summary>
    float HeavyOnes =>
        PlayerVehicle.Current is { drivetrain.body: { } own }
            ? MathF.Min(MathF.Sqrt(own.Mass / driver.body!.Mass), 1)
            : 1;

    /// <summary>The part of the par time that belonged to the way driven until the last comparison.</summary>
    float lastPart;

    /// <summary>Compares the rival with his plan. Called twice a second.</summary>
    public void Step()
    {
        CarTracker tracker = driver.tracker!;
        RaceManager race = tracker.manager!;
        float part = tracker.ParDone;
        float whole = tracker.ParTime * mood / (Drawn * race.PlayersForm);
        if (isFirst)
            whole *= 1 + Leeway * Math.Clamp(tracker.Lead / Farthest, -1, 1);
        else
        {
            if (tracker.Lead < -GotAway && part < LastReserve)
                used = MathF.Min(used + Using * RaceManager.Interval, 1);
            whole *= 1 - Reserve * used;
        }
        float early = MathF.Sin(MathF.PI * part);
        float planned =
            Maths.Lerp(race.waypoints!.Start, whole, part)
            + swing * whole * MathF.Sin(MathF.Tau * sections * part)
            - eager * whole * early * early;
        if (part > slipAt)
            planned += slipCosts;
        bool sharesLoss =
            IsKind
            && !isFirst
            && tracker.Lead > Near
            && sharedLoss < race.Run.Living()?.Trouble.LostByMishap;
        float shared = sharesLoss ? Sharing : 0;
        sharedLoss += shared * RaceManager.Interval;
        planned += sharedLoss;
        limps = IsSlowest && !isFirst && tracker.Lead > (limps ? InSight : Lonely);
        if (limps)
            limped = MathF.Max(limped, race.Elapsed - planned);
        float late = race.Elapsed - planned - limped;
        if (isFirst)
            Follow(tracker.Lead, part, late);
        else if (limps)
            effort = Limping;
        else
        {
            float wanted = Drawn * race.PlayersForm / mood * (1 - shared);
            float rate = (part - lastPart) * tracker.ParTime / RaceManager.Interval / wanted;
            if (part > Begun)
                saved = Math.Clamp(
                    saved + Evening * (rate - 1) - Saving * late,
                    -MostForced,
                    MostSaved
                );
            effort = 1 - saved + Math.Clamp(Hurry * late, -MathF.Max(shared, Ease), Most);
            boosted = Maths.Clamp01(late / Hurried);
        }
        lastPart = part;
    }

    /// <summary>Chooses the effort in a newcomer's first race, where the rival cares for him more than for his plan.</summary>
    void Follow(float lead, float part, float late)
    {
        float wanted = Maths.Lerp(first, last, Maths.Clamp01(part / GivenUp));
        float chasing = Math.Clamp(UrgeAtFirst * (wanted - lead), 0, MostAtFirst);
        // A rival who is early has no reason to take it easy as long as the player leads by far.
        float hurry = chasing > 0 ? MathF.Max(Hurry * late, 0) : Hurry * late;
        saved =
            chasing > 0
                ? Maths.MoveTowards(saved, 0, Recalling)
                : Math.Clamp(saved - Saving * late, 0, MostSaved);
        effort = 1 - saved + Math.Clamp(hurry + chasing, -EaseAtFirst, MostAtFirst);
    }
}
