namespace Vostrane.Game;

/// <summary>Knows the course: keeps to its lane, and slows down before bends.</summary>
public partial class SimpleAICarController
{
    /// <summary>Waypoints that the driver looks ahead, and how hard he counts on braking, in metres per second squared.</summary>
    const int SeenAhead = 9;
    const float Braking = 2.5f;

    /// <summary>Speed in km/h after the finish.</summary>
    const float RollingOut = 30;

    /// <summary>Brake pressure for each km/h of excess speed; on loose ground a full brake takes the steering.</summary>
    const float Press = 0.1f;

    /// <summary>Kilometres an hour of excess speed for which lifting off the gas is enough: nobody drives with his brake lights on.</summary>
    const float Slack = 3;

    /// <summary>Metres that he steers back for each one beside his lane, and the seconds after which he would be there.</summary>
    const float Keep = 1.2f;
    const float Soon = 0.8f;

    /// <summary>Metres beside his lane from which on a rival steers back no harder.</summary>
    const float FarOut = 4;

    /// <summary>The course whose curve is followed; without one the way leads straight from waypoint to waypoint.</summary>
    public AIWaypoints? WaypointController { get; private set; }
    Vector3 p0;
    Vector3 p1;
    Vector3 p2;
    Vector3 p3;
    GameObject? curveTarget;

    /// <summary>The brake that the next bends ask for.</summary>
    float slowing;

    /// <summary>The factor on speed in bends: better drivers are faster, and so are rivals that catch up.</summary>
    float Skill =>
        (tracker == null ? 1 : 0.88f + 0.03f * tracker!.aiLevel)
        * Math.Clamp(drivetrain!.aiPerfMult * nerves.Daring, 1, 1.15f);

    void FollowCurve()
    {
        GameObject[] course = WaypointController!.Waypoints;
        int at = Array.IndexOf(course, currentTarget);
        (p0, p1, p2, p3) = (Place(at), Place(at + 1), Place(at + 2), Place(at + 3));
        if (curveTarget == null)
            curveTarget = new GameObject($"CurveTargetOf_{Name}");

        Vector3 Place(int index) => course[index % course.Length].Position;
    }

    Vector3 CalcCurveTarget()
    {
        float t = FindClosestTOnSpline(Position, p0, p1, p2, p3);
        return AIWaypoints.CalculateCatmullRomSplinePoint(Maths.Clamp01(t + 0.2f), p0, p1, p2, p3);
    }

    static float FindClosestTOnSpline(
        Vector3 position,
        Vector3 p0,
        Vector3 p1,
        Vector3 p2,
        Vector3 p3
    )
    {
        float closest = 0;
        float best = float.PositiveInfinity;
        for (float t = 0; t <= 1; t += 0.01f)
        {
            float distance = Vector3.DistanceSquared(
                position,
                AIWaypoints.CalculateCatmullRomSplinePoint(t, p0, p1, p2, p3)
            );
            if (distance < best)
                (closest, best) = (t, distance);
        }
        return closest;
    }

    /// <summary>The waypoint that the vehicle has behind it, which is not the last one it was sent to: that is said well ahead.</summary>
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

    /// <summary>Whether this driver is overtaking.</summary>
    internal bool Overtakes => overtaking.IsUnderWay;

    /// <summary>The shift from the course's middle to the vehicle's lane, which may be narrowed or lead round another vehicle.</summary>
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

    /// <summary>Metres that the vehicle will soon be to the right of the course.</summary>
    float MetresAside()
    {
        if (currentTargetCheckpoint!.aiWaypoints is not { Waypoints.Length: > 1 } course)
            return 0;
        GameObject[] way = course.Waypoints;
        Vector3 soon = Position + body!.Velocity * Soon;
        int at = PlaceOnCourse(course, soon);
        Vector3 along = (way[(at + 1) % way.Length].Position - way[at].Position) with { Y = 0 };
        return Vector3.Dot(
            soon - way[at].Position,
            Maths.Normal(Vector3.Cross(Vector3.UnitY, along))
        );
    }

    /// <summary>Kilometres an hour by which the course must allow more than the present speed for a place to pass somebody.</summary>
    const float Spare = 12;

    /// <summary>Whether no bend ahead asks for less speed soon.</summary>
    internal bool IsOnStraight { get; private set; }

    /// <summary>Kilometres an hour from which the vehicle can still slow down for the bends ahead.</summary>
    float CalculatePace()
    {
        if (currentTargetCheckpoint!.aiWaypoints is not { Waypoints.Length: > 0 } course)
            return maxCarSpeed;
        int at = PlaceOnCourse(course, Position);
        float fastest = HasArrived ? RollingOut : maxCarSpeed;
        float way = 0;
        for (int i = 0; i < SeenAhead; i++)
        {
            int place = (at + i) % course.Waypoints.Length;
            if (course.Checkpoints[place] is not { } bend)
                break;
            if (i > 0)
                way = Vector3.Distance(course.Waypoints[place].Position, Position);
            float there = bend.targetSpeed * Skill / 3.6f;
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
