namespace Vostrane.Game;

/// <summary>Keeps a rival on its lane of the course, and slows it down before bends.</summary>
public partial class SimpleAICarController
{
    /// <summary>
    /// SeenAhead: number of waypoints ahead for which the rival plans his speed. Braking: deceleration in metres per second
    /// squared that he counts on.
    /// </summary>
    const int SeenAhead = 9;
    const float Braking = 3.2f;

    /// <summary>Least speed in km/h that a rival plans for a bend: slower ones would get stuck on slopes and in mud.</summary>
    const float Slowest = 13;

    /// <summary>
    /// Highest speed on the stretch from the grid to the next waypoint, as a multiple of the planned one. Players drive as
    /// fast there, and would lead from the first second on if the rivals didn't.
    /// </summary>
    const float AtTheStart = 1.3f;

    /// <summary>Speed limit in km/h for a rival that has finished the race and rolls on to its stopping place.</summary>
    const float RollingOut = 30;

    /// <summary>
    /// Brake pressure for each km/h above the wanted speed. Full braking on loose ground would make the vehicle impossible to
    /// steer.
    /// </summary>
    const float Press = 0.1f;

    /// <summary>Kilometres an hour of excess speed for which lifting off the gas is enough: nobody drives with his brake lights on.</summary>
    const float Slack = 3;

    /// <summary>
    /// How a rival steers back to his lane. Soon: he predicts how far from the lane he will be in this many seconds. Keep:
    /// for each metre of that distance, he aims this many metres to the other side.
    /// </summary>
    const float Keep = 1.2f;
    const float Soon = 0.8f;

    /// <summary>
    /// The farther a rival is from its lane, the harder it steers back. Beyond this distance in metres, the steering gets no
    /// stronger.
    /// </summary>
    const float FarOut = 4;

    /// <summary>Brake pressure, 0 to 1, that the next bends need.</summary>
    float slowing;

    /// <summary>
    /// Index of the last waypoint behind the vehicle. The current target isn't enough to know it, because that changes well
    /// before a waypoint is reached.
    /// </summary>
    int PlaceOnCourse(AIWaypoints course, Vector3 place)
    {
        GameObject[] way = course.Waypoints;
        int at = Array.IndexOf(way, currentTarget);
        for (int back = 0; back < 5; back++)
        {
            at = (at + way.Length - 1) % way.Length;
            if (way[at].InverseTransformPoint(place).Z >= 0)
                break;
        }
        return at;
    }

    readonly Overtaking overtaking;
    readonly Courtesy courtesy;
    readonly Nerves nerves;

    /// <summary>How fast the rival drives in a race.</summary>
    internal RivalPace Pace { get; }

    /// <summary>Whether this driver is overtaking.</summary>
    internal bool Overtakes => overtaking.IsUnderWay;

    /// <summary>
    /// Offset from the course's middle to the vehicle's lane. Lanes lie closer together where the road is narrow, and lead
    /// round slower vehicles.
    /// </summary>
    Vector3 LaneTo(CheckpointTrigger waypoint, float aside)
    {
        Vector3 lane = Object.TransformDirection(startingGridOffset * waypoint.maxSpread);
        if (waypoint.maxSpread == 0)
        {
            overtaking.GiveUp();
            return lane;
        }
        float own = Vector3.Dot(lane, Object.Right);
        return lane + Object.Right * (overtaking.Lane(courtesy.Lane(own), aside) - own);
    }

    /// <summary>Metres to the right of the course's middle at which the vehicle will be in a moment.</summary>
    float MetresAside() => MetresAside(Position + body!.Velocity * Soon);

    /// <summary>Metres from the course's middle to a place near the vehicle; negative on the left.</summary>
    internal float MetresAside(Vector3 place)
    {
        if (currentTargetCheckpoint!.aiWaypoints is not { Waypoints.Length: > 1 } course)
            return 0;
        GameObject[] way = course.Waypoints;
        int at = PlaceOnCourse(course, place);
        Vector3 along = (way[(at + 1) % way.Length].Position - way[at].Position) with { Y = 0 };
        return Vector3.Dot(
            place - way[at].Position,
            Maths.Normal(Vector3.Cross(Vector3.UnitY, along))
        );
    }

    /// <summary>A rival only overtakes where the course ahead allows at least this many km/h more than his present speed.</summary>
    const float Spare = 12;

    /// <summary>
    /// True if the rival could drive clearly faster here without having to brake for a bend soon, so that there is room to
    /// overtake.
    /// </summary>
    internal bool IsOnStraight { get; private set; }

    /// <summary>
    /// Highest speed in km/h from which the vehicle can still slow down for the bends ahead and the vehicles before it.
    /// </summary>
    float CalculatePace()
    {
        if (currentTargetCheckpoint!.aiWaypoints is not { Waypoints.Length: > 0 } course)
            return maxCarSpeed;
        int at = PlaceOnCourse(course, Position);
        float fastest = HasArrived ? RollingOut : maxCarSpeed;
        float way = 0;
        float share = Pace.InBends * nerves.Daring;
        // Nobody holds back on the first stretch, where all start side by side.
        bool begins = tracker is { currentLap: 1, newWaypointIndex: 0 };
        for (int i = 0; i < SeenAhead; i++)
        {
            int place = (at + i) % course.Waypoints.Length;
            if (course.Checkpoints[place] is not { } bend)
                break;
            if (i > 0)
                way = Vector3.Distance(course.Waypoints[place].Position, Position);
            float planned = begins && (i == 0 || place == 0) ? AtTheStart : share;
            float there = MathF.Max(planned * bend.targetSpeed, Slowest) / 3.6f;
            fastest = MathF.Min(fastest, 3.6f * MathF.Sqrt(there * there + 2 * Braking * way));
        }
        IsOnStraight = fastest > drivetrain!.velo * 3.6f + Spare;
        return MathF.Min(
            fastest,
            MathF.Min(
                overtaking.Pace,
                overtaking.PaceBehindOthers(currentTargetCheckpoint.maxSpread == 0)
            )
        );
    }
}
