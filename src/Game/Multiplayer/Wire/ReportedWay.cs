namespace Vostrane.Game;

/// <summary>
/// The way of another player's vehicle or thing, as his game reports it. A changed game can report anything, so this class
/// judges whether the way can have been driven.
/// </summary>
public sealed class ReportedWay
{
    /// <summary>Kind of place at which a reported position lies.</summary>
    public enum Place
    {
        OnGround,

        /// <summary>Air too high above the ground for anything to carry the vehicle, which may stay there only as long as a jump lasts.</summary>
        InAir,

        /// <summary>A little below the ground, from where the vehicle could lift others.</summary>
        Sunk,

        /// <summary>Deep below the ground, or behind a hill through which the way would lead.</summary>
        Nowhere,
    }

    /// <summary>A position with the time at which it was sent, in seconds, and the velocity there.</summary>
    public readonly record struct Report(double Time, Vector3 Position, Vector3 Velocity);

    /// <summary>
    /// Greatest sudden change of speed that is accepted, as in a collision, in metres a second. <see cref="Gain"/> is the
    /// greatest change by driving or falling, in metres a second for each second.
    /// </summary>
    const float MostGain = 15;
    const float Gain = 20;

    /// <summary>Metres by which a position may differ from the expected one.</summary>
    const float Inexact = 0.5f;

    /// <summary>Greatest speed in metres a second at which somebody gets across the level, as the crow flies.</summary>
    const float FastestTrip = 25;

    /// <summary>Seconds after a jump to another position for which a vehicle's player can't affect nearby objects.</summary>
    const float LongestDoubt = 1.5f;

    /// <summary>
    /// Metres by which a vehicle may have jumped and still be shown. The key that puts a vehicle back on its wheels seldom
    /// moves it farther.
    /// </summary>
    const float LongestPutBack = 60;

    /// <summary>
    /// Metres that are forgiven each second. An impossible position adds <see cref="Penalty"/> metres for each second, so that
    /// a vehicle that hovers on one spot isn't shown either.
    /// </summary>
    const float ForgivenPerSecond = 10;
    const float Penalty = 40;

    /// <summary>Greatest value of <see cref="missing"/>, so that every vehicle is shown again after a while.</summary>
    const float MostMissing = 400;

    /// <summary>
    /// Greatest speed in metres a second at which a jump leads upwards, and by how many metres a vehicle may fly higher than
    /// such a jump.
    /// </summary>
    const float FastestRise = 25;
    const float TooHigh = 5;

    /// <summary>A way that rises by more than this many metres for each metre ahead is too steep to drive.</summary>
    const float Steep = 1.3f;

    /// <summary>Metres around its start place within which a vehicle may appear at any time.</summary>
    const float AtStart = 15;

    /// <summary>
    /// Answers where a position is, for a vehicle that comes from another one. Things without an engine always count as being
    /// on the ground.
    /// </summary>
    public Func<Vector3, Vector3, Place> PlaceOf { get; set; } = static (_, _) => Place.OnGround;

    /// <summary>Start place to which the vehicle's player may always return; null if it isn't known.</summary>
    Vector3? home;

    Report last;
    float gain = MostGain;
    double jumped = -LongestDoubt;

    /// <summary>The first report since the vehicle left the ground; null while it is on the ground.</summary>
    Report? takeOff;

    /// <summary>Whether the vehicle is far above the ground, with nothing below that could carry it.</summary>
    public bool IsInAir => takeOff is not null;

    /// <summary>Metres of the reported way that can't have been driven, minus those that were forgiven since.</summary>
    float missing;

    /// <summary>
    /// Point that follows the vehicle, but only as fast as one can drive. It starts in the level's corner if nobody knows
    /// where the vehicle has started.
    /// </summary>
    Vector3 driven;

    /// <summary>
    /// Metres that the vehicle would still have to drive to its position if it hadn't jumped or flown there; 0 if it hasn't.
    /// </summary>
    public float LeftToDrive => MathF.Max(Vector3.Distance(driven, last.Position), missing);

    /// <summary>Whether the vehicle can be where its player's game says. If not, it isn't shown.</summary>
    public bool IsPossible => missing <= LongestPutBack;

    /// <summary>
    /// Whether the vehicle has just jumped to another position. Its player's calls about nearby objects are ignored for a
    /// moment then.
    /// </summary>
    public bool HasJustJumped => Clock.Time - jumped < LongestDoubt;

    /// <summary>Treats the vehicle as if it had just jumped to its position.</summary>
    public void Reappear() => jumped = Clock.Time;

    /// <summary>Begins the way of a new vehicle at its start place.</summary>
    /// <param name="start">The time is 0 if the vehicle was already in the room when this player came.</param>
    public void Begin(Report start) =>
        (last, driven, home) = (start, start.Position, start.Position);

    /// <summary>Notes the next report.</summary>
    /// <param name="pace">How fast the player's game runs; 1 is normal.</param>
    public void Take(in Report report, float pace)
    {
        Report before = last;
        last = report;
        Place place = PlaceOf(before.Position, report.Position);
        Vector3 way = report.Position - before.Position;
        float seconds = (float)Math.Max(report.Time - before.Time, 0);
        bool isSmooth = CanMove(way, before.Velocity, seconds * pace, seconds);
        if (!isSmooth || place is Place.Sunk or Place.Nowhere)
            Reappear();
        // The first report may come from anywhere: the player was here before this one.
        if (before.Time <= 0)
            return;
        float length = way.Length();
        float trip = FastestTrip * seconds;
        if (
            !isSmooth
            && home is { } start
            && Vector3.DistanceSquared(start, report.Position) < AtStart * AtStart
        )
            (driven, missing) = (report.Position, 0);
        else if (place == Place.Nowhere || FliesTooHigh(report, place) || IsTooSteep(way))
            missing += length + Penalty * seconds;
        else
        {
            // A fast vehicle may also have come farther, if it was fast all the time.
            float speed = MathF.Min(before.Velocity.Length(), report.Velocity.Length());
            float possible = isSmooth ? MathF.Max(trip, speed * seconds) : trip;
            missing += MathF.Max(length - Inexact - possible, 0);
            Vector3 ahead = report.Position - driven;
            driven = ahead.Length() > trip ? driven + trip * Maths.Normal(ahead) : report.Position;
        }
        missing = Math.Clamp(missing - ForgivenPerSecond * seconds, 0, MostMissing);
    }

    /// <summary>
    /// Returns false if a vehicle can't have moved by <c>way</c> in this time, after the velocity <c>before</c>. A vehicle
    /// that suddenly appears among others would hurl them away.
    /// </summary>
    /// <param name="driving">Seconds that passed in the vehicle's own game, which may run more slowly.</param>
    bool CanMove(Vector3 way, Vector3 before, float driving, float seconds)
    {
        Vector3 velocity = last.Velocity;
        float change = (velocity - before).Length();
        // Sudden braking is always possible: rocks stop trucks at once.
        float gained = change - MathF.Max(before.Length() - velocity.Length(), 0);
        gain = MathF.Min(gain + Gain * Math.Clamp(seconds, 0, 1), MostGain) - gained;
        bool isBlow = gain >= 0;
        gain = MathF.Max(gain, 0);
        // The movement is possible if the speed didn't change too much, and the distance fits a change of speed at any time
        // between the two messages.
        return isBlow
            && (way - (before + velocity) / 2 * driving).Length()
                < Inexact + 0.6f * (change + Gain * driving) * driving;
    }

    /// <summary>Whether the vehicle is higher than a jump from the ground could have taken it by now.</summary>
    bool FliesTooHigh(in Report report, Place place)
    {
        if (place != Place.InAir)
        {
            takeOff = null;
            return false;
        }
        takeOff ??= report;
        float flown = (float)(report.Time - takeOff.Value.Time);
        float rise = Math.Clamp(takeOff.Value.Velocity.Y, 0, FastestRise);
        float highest = takeOff.Value.Position.Y + rise * flown - 9.81f / 2 * flown * flown;
        return report.Position.Y > highest + TooHigh;
    }

    static bool IsTooSteep(Vector3 way) =>
        way.Y > Inexact && way.Y > Steep * new Vector2(way.X, way.Z).Length();
}
