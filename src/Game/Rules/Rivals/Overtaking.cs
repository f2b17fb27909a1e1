namespace Vostrane.Game;

/// <summary>Takes a rival round a slower vehicle, which he would otherwise push along or follow to the finish.</summary>
sealed class Overtaking(SimpleAICarController driver)
{
    /// <summary>Distance in metres that a rival keeps from a vehicle beside it, from middle to middle.</summary>
    const float Beside = 3.4f;

    /// <summary>Distance in metres from middle to middle at which the doors of two vehicles side by side nearly touch.</summary>
    const float Squeezed = 2.8f;

    /// <summary>Distance in metres from middle to middle at which one vehicle's bumper touches the next one's.</summary>
    const float Touching = 6;

    /// <summary>Metres that a rival stays behind a moving player. Closer, he would fill the player's chase view.</summary>
    const float Behind = 11;

    /// <summary>
    /// A rival starts to overtake when the vehicle ahead is less than Near metres away. If he is faster, he starts earlier,
    /// by the distance that he gains on it in Soon seconds.
    /// </summary>
    const float Near = 9;
    const float Soon = 1.5f;

    /// <summary>
    /// Seconds that a rival stays behind a vehicle of about his own speed before he overtakes it. Patience: behind the
    /// player. ShortestWait, LongestWait: range of the time behind another rival.
    /// </summary>
    const float Patience = 1;
    const float ShortestWait = 1;
    const float LongestWait = 4;

    /// <summary>Seconds after which a rival gives up passing another one.</summary>
    const float Longest = 8;

    /// <summary>
    /// Braking: deceleration in metres per second squared that a rival counts on when he brakes behind another vehicle.
    /// Easing: if he is too close to it, he drives slower than it by this many metres per second.
    /// </summary>
    const float Braking = 3;
    const float Easing = 1;

    /// <summary>
    /// Seconds that pass between a rival's decision to brake and the moment at which the brakes slow his vehicle down.
    /// </summary>
    const float Reaction = 0.4f;

    /// <summary>
    /// If a rival is too close to the vehicle ahead, he drives slower than that vehicle by at most this many metres per
    /// second.
    /// </summary>
    const float Dropping = 4;

    /// <summary>Distance in metres from the middle of the course to the edge of the road.</summary>
    const float Verge = 3.4f;

    /// <summary>
    /// Greatest distance in metres from the middle of the course at which a rival drives beside another rival. Beside a
    /// player he may be farther out.
    /// </summary>
    const float Inner = 2.6f;

    /// <summary>
    /// Speed in metres per second below which another vehicle counts as an obstacle that stands in the way, not as one that
    /// drives along.
    /// </summary>
    const float Slowest = 3;

    /// <summary>Speed in metres per second from which on a player isn't overtaken in bends.</summary>
    const float Brisk = 6;

    /// <summary>Speed in metres per second from which on a vehicle counts as moving.</summary>
    const float Rolling = 0.5f;

    /// <summary>
    /// Another vehicle that is more than this many metres higher or lower is on a bridge or under one, so it isn't in the
    /// way.
    /// </summary>
    const float Storey = 4;

    /// <summary>
    /// Seconds for which a rival slows down for a player right beside it, so that he can go first. After that it drives on:
    /// somebody who hangs on its side would otherwise be slowed down with it.
    /// </summary>
    const float Polite = 1;

    readonly float wait = Chance.Game.Range(ShortestWait, LongestWait);

    CarTracker? slower;
    double heldSince;
    double begun;
    float side;

    /// <summary>The last time at which the road was wide enough for this rival and the vehicle beside it.</summary>
    double hadRoom;

    public bool IsUnderWay => slower != null;

    /// <summary>Speed limit in km/h that keeps the rival from running into the vehicle that it wants to pass.</summary>
    public float Pace { get; private set; } = float.PositiveInfinity;

    /// <summary>True if the rival drives at a walking pace because the vehicle right ahead does, so it isn't stuck.</summary>
    public bool Crawls => Pace is > 0 and < 10;

    /// <summary>
    /// True if the vehicle right ahead moves, so it is enough to wait behind it; a standing vehicle has to be driven round.
    /// </summary>
    public bool Follows =>
        slower != null && Pace < float.PositiveInfinity && Speed(slower!) > Rolling;

    /// <summary>True if the vehicle to pass stands still, such as a player who has missed the start.</summary>
    public bool GoesRound => slower != null && Speed(slower!) <= Rolling;

    /// <summary>
    /// Returns how many metres to the right of the course the rival should drive, given its usual lane and its present
    /// offset.
    /// </summary>
    public float Lane(float own, float now)
    {
        Pace = float.PositiveInfinity;
        if (slower != null && (To(slower!) is { Z: < -5 or > 30 } or { Y: < -Storey or > Storey }))
            slower = null;
        if (
            slower is { playerCar: false }
            && (!driver.IsOnStraight || Clock.Time - begun > Longest)
        )
            GiveUp();
        // On a strip everybody has a lane of his own, and goes back to it as soon as a quicker truck gets away.
        if (slower != null && IsOnStrip && Gain(slower!) < 0)
            GiveUp();
        if (slower == null)
        {
            if (FindInTheWay() is not { } other)
            {
                heldSince = Clock.Time;
                return LeaveRoom(own, now);
            }
            bool waits = Clock.Time - heldSince < (other.playerCar ? Patience : wait);
            // Passes on the side with more road: on the left if the slower vehicle is to the right of the course's middle, or
            // else on the right.
            float his = Aside(other);
            float free = his > 0 ? -1 : 1;
            if (
                other.playerCar
                    ? (waits || IsHeldByBend(other)) && Gain(other) < 2
                    : waits || !driver.IsOnStraight || MathF.Abs(his + free * Beside) > Inner
            )
                return other.playerCar ? own : LeaveRoom(own, now);
            (slower, begun, side) = (other, Clock.Time, free);
        }
        Vector3 way = To(slower!);
        float from = Aside(slower!);
        // Passes on the other side if the slower vehicle has moved over to this side.
        if (way.Z > Touching && from * side > 1)
            side = -side;
        if (way.Z > 0 && MathF.Abs(way.X) < Beside * 0.7f)
        {
            float speed = Speed(slower!);
            float room =
                way.Z
                - Maths.Lerp(Touching, Behind, Maths.Clamp01(speed / Slowest))
                - Reaction * MathF.Max(Gain(slower!), 0);
            float faster = room > 0 ? MathF.Sqrt(2 * Braking * room) : MathF.Max(room, -Dropping);
            Pace = (speed + faster) * 3.6f;
        }
        float verge = VergeFor(slower!);
        float lane = Math.Clamp(from + side * Beside, -verge, verge);
        // The vehicle ahead in a bend has the road: where it is too narrow for both, the rival drops back.
        if (way.Z > 0 && IsHeldByBend(slower!) && MathF.Abs(lane - from) < Squeezed)
            Pace = MathF.Min(Pace, (Speed(slower!) - Easing) * 3.6f);
        return lane;
    }

    bool IsOnStrip =>
        driver.tracker.Living()?.manager.Living()?.waypoints.Living() is { IsStraight: true };

    /// <summary>
    /// Whether a rival has to wait with overtaking because of a bend, in which he would push the other vehicle off the road.
    /// A vehicle that creeps along may be passed anywhere.
    /// </summary>
    bool IsHeldByBend(CarTracker other) => !driver.IsOnStraight && Speed(other) > Brisk;

    /// <summary>Returns the rival's lane, moved away from a vehicle beside it if that one would be too close.</summary>
    float LeaveRoom(float own, float now)
    {
        (float lane, CarTracker? squeezed) = FindRoom(own, now);
        if (squeezed == null)
            hadRoom = Clock.Time;
        // If the road is too narrow for two vehicles, this rival slows down and lets the other go first.
        else if (
            Speed(squeezed!) > Slowest
            && (IsBefore(squeezed!) || squeezed!.playerCar && Clock.Time - hadRoom < Polite)
        )
            Pace = (Speed(squeezed!) - Easing) * 3.6f;
        return lane;
    }

    /// <summary>
    /// Finds the lane that leaves room for the vehicle beside this one. The second value is that vehicle if the road is too
    /// narrow for both.
    /// </summary>
    (float Lane, CarTracker? Squeezed) FindRoom(float own, float now)
    {
        if (Nearest(static way => way.Z is > -5 and < 7) is not { } beside)
            return (own, null);
        Vector3 way = To(beside);
        float his = Aside(beside);
        if (MathF.Abs(way.X) >= 2 * Beside || MathF.Abs(own - his) >= Beside)
            return (own, null);
        float verge = VergeFor(beside);
        float lane = Math.Clamp(his - MathF.Sign(way.X) * Beside, -verge, verge);
        return (lane, MathF.Abs(lane - his) < Squeezed ? beside : null);
    }

    /// <summary>
    /// Speed limit in km/h that keeps the rival from pushing a vehicle right ahead, which would spin in the next bend. Where
    /// vehicles drive in single file, the one that is farther back drops behind.
    /// </summary>
    public float PaceBehindOthers(bool inLine)
    {
        float slowest = float.PositiveInfinity;
        foreach (CarTracker? other in driver.tracker.Living()?.manager.Living()?.allCars ?? [])
        {
            if (other == null || other == driver.tracker)
                continue;
            float speed = Speed(other!);
            Vector3 way = To(other!);
            if (
                speed < Slowest
                || way.Z <= 0
                || !IsBefore(other!)
                || MathF.Abs(way.X) > (inLine ? 1.3f * Beside : 2)
                || MathF.Abs(way.Y) > Storey
            )
                continue;
            float room = way.Z - Touching;
            slowest = MathF.Min(
                slowest,
                speed
                    + (
                        room > 0 ? MathF.Sqrt(2 * Braking * room)
                        : inLine ? -Dropping
                        : -Easing
                    )
            );
        }
        return slowest * 3.6f;
    }

    /// <summary>Gives up overtaking. The rival waits behind the other vehicle for some time before he tries again.</summary>
    public void GiveUp()
    {
        slower = null;
        heldSince = Clock.Time;
        Pace = float.PositiveInfinity;
    }

    static float VergeFor(CarTracker beside) => beside.playerCar ? Verge : Inner;

    /// <summary>
    /// Metres to the right of the course's middle at which another vehicle is. Its direction as this rival sees it wouldn't do:
    /// that changes with each turn of his own, and he would swing from side to side.
    /// </summary>
    float Aside(CarTracker other) => driver.MetresAside(other.Position);

    Vector3 To(CarTracker other) => driver.Object.InverseTransformPoint(other.Position);

    /// <summary>
    /// Whether another vehicle is before this one. Two that lean on each other with their noses together each see the other
    /// ahead. Only one of them counts as behind, or both would slow down for each other to a crawl.
    /// </summary>
    bool IsBefore(CarTracker other) =>
        To(other).Z > other.Object.InverseTransformPoint(driver.Position).Z;

    static float Speed(CarTracker other) => other.drivetrain!.body!.Velocity.Length();

    /// <summary>Metres a second by which the rival is faster than another vehicle.</summary>
    float Gain(CarTracker other) => driver.body!.Velocity.Length() - Speed(other);

    /// <summary>The nearest other vehicle in the race whose position, relative to this rival, meets a condition.</summary>
    CarTracker? Nearest(Func<Vector3, bool> fits)
    {
        (CarTracker? nearest, float least) = (null, float.PositiveInfinity);
        foreach (CarTracker? other in driver.tracker.Living()?.manager.Living()?.allCars ?? [])
        {
            if (other == null || other == driver.tracker || other!.drivetrain == null)
                continue;
            Vector3 way = To(other);
            if (MathF.Abs(way.Y) < Storey && fits(way) && way.LengthSquared() < least)
                (nearest, least) = (other, way.LengthSquared());
        }
        return nearest;
    }

    /// <summary>Finds the vehicle in the way. A vehicle that is overtaking doesn't count: both would dodge into each other.</summary>
    CarTracker? FindInTheWay() =>
        Nearest(static way => way is { X: > -2 and < 2, Z: > 0 }) is { Overtakes: false } other
        && To(other).Z < Near + Soon * MathF.Max(Gain(other), 0)
            ? other
            : null;
}
