namespace Vostrane.Game;

/// <summary>
/// Keeps the copy of another player's vehicle where the real vehicle is. The copy drives on its own wheels; this component
/// estimates where the real one has got to since its last message, and gently steers the copy there.
/// </summary>
[Order(60)]
public sealed class TransformSmoother : Component, IObserved
{
    /// <summary>
    /// How strongly the copy of another player's object is corrected. Pull: speed towards the true position, in metres per
    /// second for each metre of error. Hold, HoldUp and HoldTurn: the part of the difference from the wanted speed that each
    /// physics step makes up, for horizontal, vertical and turning movement.
    /// </summary>
    const float Pull = 5;
    const float Hold = 0.25f;
    const float HoldUp = 0.08f;
    const float HoldTurn = 0.2f;

    /// <summary>Factor that weakens the corrections while other vehicles or a winch rope may push or pull the copy.</summary>
    const float Loose = 0.4f;

    /// <summary>
    /// Distance in metres between the copy of another player's vehicle and its true position, from which the copy is moved
    /// there at once instead of being steered there.
    /// </summary>
    const float Jump = 6;

    /// <summary>
    /// Seconds for which the copy of another player's vehicle drives on as before if no messages about the real vehicle
    /// arrive.
    /// </summary>
    const float LongestGuess = 0.6f;

    /// <summary>
    /// Greatest speed in metres a second that is accepted from another player's vehicle. <see cref="FastestSpin"/> is the
    /// greatest turning speed, in radians a second.
    /// </summary>
    const float Fastest = 90;
    const float FastestSpin = 8;

    /// <summary>
    /// Speed in radians a second at which another player's vehicle may turn for long. One that goes on turning faster, by more
    /// than <see cref="MostWhirled"/> radians, touches nobody: it would strike others like a bat.
    /// </summary>
    const float FastestTurn = 4;
    const float MostWhirled = 4;
    float whirled;

    /// <summary>
    /// Greatest speed in metres per second that is accepted for an object without an engine, which can only be pushed.
    /// </summary>
    const float FastestThing = 25;

    /// <summary>
    /// Height in metres below which no level reaches. A vehicle waits there while its owner's game builds it, which isn't part
    /// of its way.
    /// </summary>
    const float Deepest = -1000;

    /// <summary>Seconds that another player's clock may be ahead.</summary>
    const double Ahead = 0.2;

    /// <summary>
    /// Greatest delay in seconds that is accepted for another player's message about his vehicle. If a message seems older,
    /// it is treated as if it were this old.
    /// </summary>
    const double LongestLag = 2;

    /// <summary>
    /// True while the vehicle hangs on a rope or another one is near. The copy is then corrected less, so that it can be
    /// pushed.
    /// </summary>
    public bool disableSmoothing;

    /// <summary>True while the owner's messages don't move this copy, because it is kept out of the level.</summary>
    public bool IsOff { get; set; }

    /// <summary>Whether a thing without an engine passes through everything, because it is in this player's way.</summary>
    public bool IsEvaded { get; set; }

    /// <summary>Puts the copy back to where its owner has last reported it.</summary>
    public void ComeBack() => Object.SetPose(position, rotation);

    /// <summary>
    /// Distance in metres between this copy of another player's vehicle or object and the place where it should be now.
    /// </summary>
    public float Error { get; private set; }

    /// <summary>Position in the owner's last message.</summary>
    public Vector3 ReportedPlace => position;

    /// <summary>Forward speed of the real vehicle in metres a second, from its owner's last message.</summary>
    public float OwnersSpeed => Vector3.Dot(velocity, Vector3.Transform(Vector3.UnitZ, rotation));

    // Contents of the owner's last message. time: when he sent it, on the clock that all players of the room share. pace: how
    // fast his game runs, 1 for normal. The others: position, rotation, speed and spin of his object.
    double time;
    float pace = 1;
    Vector3 position;
    Quaternion rotation = Quaternion.Identity;
    Vector3 velocity;
    Vector3 spin;

    RigidBody? body;
    NetworkView? view;

    /// <summary>The vehicle on this object; null for objects that nobody drives, such as trailers.</summary>
    VehicleInfo? vehicle;
    bool isPlaced;

    /// <summary>The way that the owner has reported.</summary>
    [field: NotCopied]
    public ReportedWay Way { get; } = new();

    protected override void OnCreated()
    {
        body = Get<RigidBody>();
        view = Get<NetworkView>();
        vehicle = Get<VehicleInfo>();
    }

    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
        {
            RoomConnection room = RoomConnection.Current!;
            stream.Send(room.Time);
            stream.Send(room.Pace);
            stream.Send(Position);
            stream.Send(Rotation);
            stream.Send(body!.Velocity);
            stream.Send(body.AngularVelocity);
            return;
        }
        double now = RoomConnection.Current.Living()?.Time ?? 0;
        // A message never counts as older than the one before it. Otherwise a player could send an early time and then a late
        // one, and his vehicle would seem to have had enough time for a long jump.
        double latest = now + Ahead;
        double earliest = Math.Min(Math.Max(time, now - LongestLag), latest);
        (double before, Quaternion attitude) = (time, rotation);
        time = Math.Clamp(stream.Receive(time), earliest, latest);
        pace = Math.Clamp(stream.Receive(pace), 0, 2);
        position = stream.Receive(position);
        rotation = stream.Receive(rotation);
        velocity = Limit(stream.Receive(velocity), vehicle == null ? FastestThing : Fastest);
        spin = Limit(stream.Receive(spin), FastestSpin);
        if (position.Y > Deepest)
            Way.Take(new(time, position, velocity), pace);
        float turned = MathF.Max(
            Between(attitude, rotation).Length(),
            spin.Length() * (float)Math.Min(time - before, 0.1)
        );
        whirled = Math.Clamp(
            whirled + turned - FastestTurn * (float)(time - before),
            0,
            2 * MostWhirled
        );
        if (whirled > MostWhirled)
            Way.Reappear();

        static Vector3 Limit(Vector3 v, float most) =>
            v.LengthSquared() > most * most ? v * (most / v.Length()) : v;
    }

    /// <summary>Whether the owner has sent the vehicle's position yet.</summary>
    public bool IsGuided => time > 0;

    protected override void OnPhysicsStep()
    {
        bool isLed = IsGuided && !view!.IsMine;
        if (vehicle == null)
        {
            BecomeGhost(isLed && (Way.HasJustJumped || IsEvaded || IsOff));
            LeaveSightFree(isLed);
        }
        if (!isLed || RoomConnection.Current is not { } room)
            return;
        // Seconds since the owner sent the message. They are multiplied by his game's pace, because his vehicle moves more
        // slowly if his game can't keep up.
        float since = Math.Clamp((float)(room.StepTime - time), 0, LongestGuess) * pace;
        bool isSilent = room.StepTime - time > LongestGuess;
        Vector3 goal = position + Vector3.Transform(velocity, Turn(spin, since / 2)) * since;
        Quaternion attitude = Turn(spin, since) * rotation;
        Vector3 missing = goal - Object.Position;
        Error = missing.Length();
        if (vehicle is { spawning: true })
        {
            // A vehicle that is still being built isn't moved yet. It will appear at this position when it is complete.
            vehicle.spawnPos = goal;
            return;
        }
        if (IsOff)
        {
            isPlaced = false;
            return;
        }
        if (vehicle.Living()?.IsLedAstray(goal) == true)
            return;
        (Vector3 speed, Vector3 whirl) = (velocity, spin);
        if (vehicle.Living()?.PlaceOnCarrier is var (bed, carrier))
        {
            // This player's own vehicle moves with the one that carries it, whatever that one's game says of it.
            (goal, attitude) = (bed.Position, bed.Rotation);
            (speed, whirl) = (carrier.Velocity, carrier.AngularVelocity);
            missing = goal - Object.Position;
            Error = missing.Length();
        }
        if (!isPlaced || Error > Jump || body!.Kinematic)
        {
            // Leaves objects at rest alone, unless their owner has them at another position.
            if (isPlaced && body!.Kinematic && Error < 0.02f)
                return;
            if (!isPlaced || Error > Jump)
                Way.Reappear();
            isPlaced = true;
            Object.SetPose(goal, attitude);
            if (!body!.Kinematic)
                (body.Velocity, body.AngularVelocity) = (speed, whirl);
            return;
        }
        float ratio = isSilent ? 0 : pace / room.Pace;
        float firmness = disableSmoothing ? Loose : 1;
        Vector3 wanted = speed * ratio + missing * Pull - body.Velocity;
        body.Velocity +=
            firmness * new Vector3(Hold * wanted.X, HoldUp * wanted.Y, Hold * wanted.Z);
        Vector3 turning = whirl * ratio + Pull * Between(Object.Rotation, attitude);
        body.AngularVelocity += firmness * HoldTurn * (turning - body.AngularVelocity);
    }

    bool isGhost;

    /// <summary>
    /// Switches the object's collisions off (true) or on again. After a jump to another position, it would hurl away whatever
    /// it overlaps.
    /// </summary>
    void BecomeGhost(bool on)
    {
        if (on != isGhost)
            (isGhost, body!.DetectCollisions, body.Kinematic) = (on, !on, on);
    }

    bool leavesSightFree;

    /// <summary>Lets the object vanish while it blocks this player's sight: another one can put it before his camera.</summary>
    void LeaveSightFree(bool on)
    {
        if (on == leavesSightFree)
            return;
        leavesSightFree = on;
        foreach (MeshRenderer mesh in Object.GetAllInChildren<MeshRenderer>(true))
            mesh.LeavesSightFree = on;
    }

    static Quaternion Turn(Vector3 spin, float seconds)
    {
        float speed = spin.Length();
        return speed < 1e-4f
            ? Quaternion.Identity
            : Quaternion.CreateFromAxisAngle(spin / speed, speed * seconds);
    }

    /// <summary>
    /// The rotation from one orientation to another as a vector: its direction is the axis, its length the angle in radians.
    /// </summary>
    static Vector3 Between(Quaternion from, Quaternion to)
    {
        Quaternion turn = to * Quaternion.Conjugate(from);
        if (turn.W < 0)
            turn = -turn;
        Vector3 axis = new(turn.X, turn.Y, turn.Z);
        float sine = axis.Length();
        return sine < 1e-5f ? default : axis / sine * 2 * MathF.Atan2(sine, turn.W);
    }
}
