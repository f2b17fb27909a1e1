namespace Vostrane.Game;

/// <summary>
/// Notices what holds the player up in a mission: a slip off a race's road, from which he doesn't get back by himself, or
/// wheels that spin on soft ground.
/// </summary>
sealed class Trouble
{
    /// <summary>
    /// Distances in metres from the middle of a race's road. Beside: the player drives next to the road, where snow or sand
    /// may be deep. Off: he has left it, and a barrier may keep him from coming back.
    /// </summary>
    const float Beside = 5;
    const float Off = 10;

    /// <summary>
    /// Speeds in metres a second. Slow: soft ground holds a player who is slower than this beside the road. Standing: a
    /// slower one hangs on something, wherever he is.
    /// </summary>
    const float Slow = 5;
    const float Standing = 1;

    /// <summary>Seconds for which a slip must last before the player is offered help.</summary>
    const float Patience = 1.5f;

    /// <summary>
    /// Wheels spin if their treads are faster than the vehicle by this many metres a second. Tiring: seconds of that in one
    /// drive from which on the ground has really held the player up. SpinningPart: in a race the treads must also be faster by
    /// this factor, because tyres always slip a little at speed.
    /// </summary>
    const float Spinning = 2;
    const float SpinningPart = 1.15f;
    const float Tiring = 4;

    /// <summary>Whether the player has got going. Before that, he waits on the starting grid.</summary>
    bool hasStarted;

    /// <summary>Seconds that the present slip has lasted.</summary>
    float slipped;

    /// <summary>Seconds for which the player has stood still in a race, on its road or beside it.</summary>
    float stood;

    /// <summary>Seconds for which the wheels have spun while the vehicle hardly moved.</summary>
    float spun;

    /// <summary>
    /// Seconds that a race has lasted, and for how many of them the wheels have spun, at any speed. Loose: part of the race
    /// from which on it was lost by the tyres or a heavy foot, and not by a weak engine. A careful driver's wheels spin for a
    /// twentieth.
    /// </summary>
    float raced;
    float spunInRace;
    const float Loose = 0.1f;

    /// <summary>
    /// Loss of speed in metres a second, from one frame to the next, that only a collision causes. Regaining: metres a second
    /// that a truck gains in a second, to tell how much time a collision cost.
    /// </summary>
    const float Blow = 2;
    const float Regaining = 2.5f;

    /// <summary>Seconds that being put back on the road costs, and for which it hides the vehicle's changes of speed.</summary>
    const float PuttingBack = 2.5f;

    float lastSpeed;
    bool wasPutBack;
    double settledAt;

    /// <summary>
    /// Seconds that the player has lost in this drive beside the road or standing still, by collisions, and by being put back on the
    /// road.
    /// </summary>
    public float LostBeside { get; private set; }
    public float LostAtHits { get; private set; }
    public float LostPutBack { get; private set; }

    /// <summary>Seconds that everybody needs to get going in a race. Whoever still stands then has missed the start.</summary>
    const float Start = 2.5f;

    /// <summary>Seconds that mishaps may cost in any race.</summary>
    const float Usual = 2;

    /// <summary>
    /// Seconds that the player has lost by mishaps, which say nothing of how fast he drives. Rivals who were as slow as he is with
    /// all his crashes would seem to wait for him after each one.
    /// </summary>
    public float LostByMishap => MathF.Max(0, LostBeside + LostPutBack + LostAtHits - Usual);

    /// <summary>Whether the player has had a mishap in this race, however short.</summary>
    public bool HadMishap => LostBeside + LostPutBack + LostAtHits > 1 || slipped > 1;

    /// <summary>Whether the player has slipped off a race's road and needs help to get back.</summary>
    public bool HasSlipped => slipped > Patience;

    /// <summary>Whether he has been away from a race's road for so long that he doesn't just cut a corner.</summary>
    public bool HasLeftRoad { get; private set; }

    /// <summary>Whether the player hangs on a wall, a stone or another truck in a race: nobody else stands still there.</summary>
    public bool Hangs => stood > Patience;

    /// <summary>Seconds for which the engine was under water, and from how many on that has really held the player up.</summary>
    float drowned;
    const float Sunk = 2;

    /// <summary>
    /// Seconds for which the vehicle lay on its side or roof, and from how many on that has really held the player up. It lies there
    /// if its "up" vector is lower than <c>Upright</c>.
    /// </summary>
    float lay;
    const float Tumbled = 2;
    const float Upright = 0.35f;

    /// <summary>
    /// Seconds that the player has spent in this drive on getting back to checkpoints that he had driven past, and whether he is on
    /// his way to one now.
    /// </summary>
    float turnedBack;
    bool isTurningBack;

    /// <summary>Seconds of that, or of being put back on the road, from which on it may have cost the player a mission.</summary>
    const float Costly = 5;

    /// <summary>
    /// The trouble that cost the player most of his time in a mission against the clock, and how many seconds; null if nothing held him
    /// up for long.
    /// </summary>
    public (Setback What, float Seconds)? WorstDelay
    {
        get
        {
            (Setback What, float Seconds, float Least)[] delays =
            [
                (Setback.Water, drowned, Sunk),
                (Setback.Tipping, lay, Tumbled),
                (Setback.SoftGround, spun, Tiring),
                (Setback.MissedCheckpoint, turnedBack, Costly),
                (Setback.PutBack, LostPutBack, Costly),
            ];
            (Setback What, float Seconds, float Least) worst = delays
                .Where(static delay => delay.Seconds > delay.Least)
                .OrderByDescending(static delay => delay.Seconds)
                .FirstOrDefault();
            return worst.Seconds > 0 ? (worst.What, worst.Seconds) : null;
        }
    }

    /// <summary>Notes that the player has reached his checkpoint.</summary>
    internal void ReachCheckpoint() => isTurningBack = false;

    /// <summary>A mishap that cost fewer seconds than this didn't decide a race.</summary>
    const float Slight = 2;

    /// <summary>What cost the player most, and how many seconds.</summary>
    /// <param name="isWeak">Whether his truck's engine is weaker than those of his rivals.</param>
    /// <param name="isStraight">Whether the course has no bends.</param>
    public (Setback What, float Seconds) FindWorst(bool isWeak, bool isStraight)
    {
        (Setback, float Seconds) worst = new[]
        {
            (Setback.BesideTheRoad, LostBeside),
            (Setback.Hits, LostAtHits),
            (Setback.PutBack, LostPutBack),
        }.MaxBy(static loss => loss.Item2);
        if (worst.Seconds >= Slight)
            return worst;
        if (spunInRace > Loose * raced)
            return (Setback.Grip, spunInRace);
        return (
            isWeak ? Setback.Engine
            : isStraight ? Setback.Start
            : Setback.Pace,
            0
        );
    }

    /// <summary>Called in each frame of the mission.</summary>
    /// <param name="aside">Metres between the vehicle and the middle of a race's road; null if the mission is no race.</param>
    /// <param name="speed">The vehicle's speed in metres a second.</param>
    /// <param name="tread">Speed in metres a second of the driven wheels' treads.</param>
    /// <param name="isPutBack">Whether the vehicle was put back on its wheels a moment ago.</param>
    /// <param name="isDrowned">Whether the engine is under water.</param>
    /// <param name="up">Height of the vehicle's "up" vector: 1 is upright, 0 on its side, -1 on its roof.</param>
    /// <param name="hasMissed">Whether the player has driven past his next checkpoint.</param>
    public void Step(
        float? aside,
        float speed,
        float tread,
        bool isPutBack,
        bool isDrowned,
        float up = 1,
        bool hasMissed = false
    )
    {
        isTurningBack |= hasMissed;
        if (isTurningBack)
            turnedBack += Clock.Delta;
        if (isDrowned)
            drowned += Clock.Delta;
        hasStarted |= speed > Slow;
        // A monster truck also climbs banks on which its "up" vector is as low.
        if (up < Upright && speed < Slow)
            lay += Clock.Delta;
        else if (speed < Slow && tread > speed + Spinning)
            spun += Clock.Delta;
        bool slips =
            hasStarted
            && aside is { } metres
            && (metres > Off || speed < (metres > Beside ? Slow : Standing));
        slipped = slips ? slipped + Clock.Delta : 0;
        stood = hasStarted && aside is not null && speed < Standing ? stood + Clock.Delta : 0;
        HasLeftRoad = HasSlipped && aside > Off;
        if (hasStarted && isPutBack && !wasPutBack)
            LostPutBack += PuttingBack;
        if (aside is not null)
        {
            CountLosses(speed, isPutBack && !wasPutBack);
            raced += Clock.Delta;
            if (!hasStarted && raced > Start)
                LostBeside += Clock.Delta;
            if (tread > SpinningPart * speed + Spinning)
                spunInRace += Clock.Delta;
        }
        (lastSpeed, wasPutBack) = (speed, isPutBack);
    }

    void CountLosses(float speed, bool isPutBackNow)
    {
        if (hasStarted && isPutBackNow)
            settledAt = Clock.Time + PuttingBack;
        if (!hasStarted || Clock.Time < settledAt)
            return;
        if (lastSpeed - speed > Blow)
            LostAtHits += (lastSpeed - speed) / Regaining;
        if (HasSlipped)
            LostBeside += Clock.Delta;
    }
}
