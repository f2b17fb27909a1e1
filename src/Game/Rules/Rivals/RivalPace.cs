namespace Vostrane.Game;

/// <summary>
/// A rival's own pace in a race, which doesn't depend on how fast the player drives. The best of a field drives about as fast
/// as somebody who knows the game, the last about as fast as a beginner.
/// </summary>
sealed class RivalPace(SimpleAICarController driver)
{
    /// <summary>
    /// Speed of the best rival in the easiest races: in bends as a fraction of the course's planned speed, and on straights in
    /// km/h. Better, Faster: what each level of skill adds.
    /// </summary>
    const float Bends = 0.65f;
    const float Top = 98;
    const float Better = 0.07f;
    const float Faster = 10;

    /// <summary>
    /// Part by which rivals meet a player whose engine is above their skill: a better truck wins by more, but he doesn't drive
    /// alone.
    /// </summary>
    const float Matched = 0.4f;

    /// <summary>
    /// Fraction by which the last rival is slower than the best one; the others are spread evenly between them. Today: how
    /// much a rival may be better or worse than usual on one day.
    /// </summary>
    const float Spread = 0.36f;
    const float Today = 0.015f;

    /// <summary>
    /// Metres of race from which on the field drives closer together, or everybody would soon drive alone; and how much of the
    /// spread remains in long races.
    /// </summary>
    const float Long = 900;
    const float Together = 0.8f;

    /// <summary>
    /// Fraction by which a rival may be better in bends and as much worse on straights, or the other way round. InPlaces: by
    /// how much he is better on some sections of the course and worse on the others, so that places change on the way.
    /// </summary>
    const float Strength = 0.03f;
    const float InPlaces = 0.06f;

    /// <summary>Number of sections in a lap or sprint on which a rival is better than usual.</summary>
    const int Sections = 2;

    /// <summary>
    /// Fractions by which a rival far ahead of the player takes it easier, and by which one far behind tries harder. One right
    /// behind him tries as hard in the last third of the race.
    /// </summary>
    const float Easier = 0.06f;
    const float Harder = 0.03f;

    /// <summary>
    /// Distances in metres from the player: at Far, about eight seconds, this begins, and at Farthest it is complete. Close: a
    /// rival that is nearer behind him attacks.
    /// </summary>
    const float Far = 110;
    const float Farthest = 350;
    const float Close = 30;

    /// <summary>
    /// Horsepower for each kilogram that all rivals have in the easiest races, whatever they drive, and what each level of skill
    /// adds. Else the heaviest lorries would come last in every race.
    /// </summary>
    const float Power = 0.115f;
    const float MorePower = 0.01f;

    readonly float today = Chance.Game.Range(-Today, Today);
    readonly float strength = Chance.Game.Range(-Strength, Strength);
    readonly float begins = Chance.Game.Range(0, MathF.Tau);

    /// <summary>The rival's speed in bends, as a fraction of the course's planned one.</summary>
    public float InBends =>
        driver.tracker == null
            ? 1
            : Form * (Bends + Better * Skill) * (1 + strength);

    /// <summary>The rival's speed on straights, in km/h.</summary>
    public float OnStraights =>
        driver.tracker == null
            ? float.PositiveInfinity
            : Form * (Top + Faster * Skill) * (1 - strength);

    /// <summary>The rival's skill, raised by a part of what the player's engine is above it.</summary>
    float Skill
    {
        get
        {
            int own = driver.tracker!.aiLevel;
            int player = driver.tracker.manager!.PlayerEngine;
            return own + Matched * Math.Max(player - own, 0);
        }
    }

    /// <summary>How good the rival is now, compared with the best one on a usual day.</summary>
    float Form
    {
        get
        {
            CarTracker tracker = driver.tracker!;
            float section = MathF.Sin(begins + MathF.Tau * Sections * tracker.Laps);
            RaceManager race = tracker.manager!;
            float rank = (float)race.RankOf(tracker) / Math.Max(race.allCars.Length - 2, 1);
            float spread = Spread * Math.Clamp(Long / tracker.RaceLength, Together, 1);
            return 1 - spread * rank + today + InPlaces * section + Effort(tracker);
        }
    }

    static float Effort(CarTracker tracker)
    {
        float lead = tracker.Lead;
        if (tracker.PartDone > 2 / 3f && lead is > -Close and < 0)
            return Harder;
        float far = Maths.Clamp01((MathF.Abs(lead) - Far) / (Farthest - Far));
        return far * (lead > 0 ? -Easier : Harder);
    }

    /// <summary>Factor on the engine's power that makes the vehicle as strong for its weight as all others.</summary>
    public float Help =>
        (Power + MorePower * Skill) * driver.body!.Mass / driver.drivetrain!.Engine.maxPower;
}
