namespace Vostrane.Game;

/// <summary>
/// Keeps the copy of another player's vehicle where the vehicle is. The copy drives by itself on its own wheels; this one works
/// out where its owner's has got to since he last wrote, and leads it there gently.
/// </summary>
[Order(60)]
public sealed class TransformSmoother : Component, IObserved
{
    /// <summary>Part of what is missing that is made up for in a second, and how firmly in each step: along the ground, upwards, turning.</summary>
    const float Pull = 5;
    const float Hold = 0.25f;
    const float HoldUp = 0.08f;
    const float HoldTurn = 0.2f;

    /// <summary>A copy that may be pushed and pulled is held so much more loosely.</summary>
    const float Loose = 0.4f;

    /// <summary>Metres of error from which the copy is put in its place at once.</summary>
    const float Jump = 6;

    /// <summary>Seconds for which a silent owner is believed to drive on.</summary>
    const float LongestGuess = 0.6f;

    /// <summary>Metres and radians a second that a vehicle is believed to move.</summary>
    const float Fastest = 90;
    const float FastestSpin = 20;

    /// <summary>Metres a second by which a blow can change a vehicle's speed, and driving or falling in each second.</summary>
    const float MostGain = 15;
    const float Gain = 20;
    float gain = MostGain;

    /// <summary>Metres by which a vehicle may be off its way, and seconds that its clock may be ahead.</summary>
    const float Inexact = 0.5f;
    const double Ahead = 0.2;

    /// <summary>Seconds for which a vehicle that jumped can do nothing to others.</summary>
    const float LongestDoubt = 1.5f;

    /// <summary>The vehicle hangs on a rope, or another is near: who pushes it shall feel it.</summary>
    public bool disableSmoothing;

    /// <summary>Metres between the copy and where it should be.</summary>
    public float Error { get; private set; }

    /// <summary>Metres per second along the nose, as its owner had them when he last wrote.</summary>
    public float OwnersSpeed => Vector3.Dot(velocity, Vector3.Transform(Vector3.UnitZ, rotation));

    // The owner's last message: its time on the room's clock, and how fast his game runs.
    double time;
    float pace = 1;
    Vector3 position;
    Quaternion rotation = Quaternion.Identity;
    Vector3 velocity;
    Vector3 spin;

    RigidBody? body;
    NetworkView? view;

    /// <summary>The object's vehicle; null for things that nobody drives.</summary>
    VehicleInfo? vehicle;
    bool isPlaced;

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
        (double since, Vector3 from, Vector3 before) = (time, position, velocity);
        double now = RoomConnection.Current.Living()?.Time ?? 0;
        time = Math.Min(stream.Receive(time), now + Ahead);
        pace = Math.Clamp(stream.Receive(pace), 0, 2);
        position = stream.Receive(position);
        rotation = stream.Receive(rotation);
        velocity = Limit(stream.Receive(velocity), Fastest);
        spin = Limit(stream.Receive(spin), FastestSpin);
        if (!CanMove(position - from, before, (float)(time - since)))
            jumped = Clock.Time;

        static Vector3 Limit(Vector3 v, float most) =>
            v.LengthSquared() > most * most ? v * (most / v.Length()) : v;
    }

    /// <summary>
    /// Whether a vehicle can have moved like that. One that appears beside others at full speed, or flies to and fro, would hurl them away.
    /// </summary>
    bool CanMove(Vector3 way, Vector3 before, float seconds)
    {
        float change = (velocity - before).Length();
        // Sudden braking is always possible: rocks stop trucks at once.
        float gained = change - MathF.Max(before.Length() - velocity.Length(), 0);
        gain = MathF.Min(gain + Gain * Math.Clamp(seconds, 0, 1), MostGain) - gained;
        bool isBlow = gain >= 0;
        gain = MathF.Max(gain, 0);
        seconds *= pace;
        // The change may have come at the beginning or at the end.
        return isBlow
            && (way - (before + velocity) / 2 * seconds).Length()
                < Inexact + 0.6f * (change + Gain * seconds) * seconds;
    }

    double jumped = -LongestDoubt;

    /// <summary>The vehicle has just jumped to another place, so its player's calls about things near it aren't believed yet.</summary>
    public bool HasJustJumped => Clock.Time - jumped < LongestDoubt;

    /// <summary>The owner has sent his vehicle's place.</summary>
    public bool IsGuided => time > 0;

    protected override void OnPhysicsStep()
    {
        if (!IsGuided || view!.IsMine || RoomConnection.Current is not { } room)
            return;
        // Seconds since the message was sent, counted in the owner's game time.
        float since = Math.Clamp((float)(room.StepTime - time), 0, LongestGuess) * pace;
        bool isSilent = room.StepTime - time > LongestGuess;
        Vector3 goal = position + Vector3.Transform(velocity, Turn(spin, since / 2)) * since;
        Quaternion attitude = Turn(spin, since) * rotation;
        Vector3 missing = goal - Object.Position;
        Error = missing.Length();
        if (vehicle is { spawning: true })
        {
            // A vehicle that isn't ready yet starts at this place.
            vehicle.spawnPos = goal;
            return;
        }
        if (!isPlaced || Error > Jump || body!.Kinematic)
        {
            // Leaves things at rest alone, unless they lie elsewhere at their owner's.
            if (isPlaced && body!.Kinematic && Error < 0.02f)
                return;
            if (!isPlaced || Error > Jump)
                jumped = Clock.Time;
            isPlaced = true;
            Object.SetPose(goal, attitude);
            if (!body!.Kinematic)
                (body.Velocity, body.AngularVelocity) = (velocity, spin);
            return;
        }
        float ratio = isSilent ? 0 : pace / room.Pace;
        float firmness = disableSmoothing ? Loose : 1;
        Vector3 wanted = velocity * ratio + missing * Pull - body.Velocity;
        body.Velocity +=
            firmness * new Vector3(Hold * wanted.X, HoldUp * wanted.Y, Hold * wanted.Z);
        Vector3 turning = spin * ratio + Pull * Between(Object.Rotation, attitude);
        body.AngularVelocity += firmness * HoldTurn * (turning - body.AngularVelocity);
    }

    static Quaternion Turn(Vector3 spin, float seconds)
    {
        float speed = spin.Length();
        return speed < 1e-4f
            ? Quaternion.Identity
            : Quaternion.CreateFromAxisAngle(spin / speed, speed * seconds);
    }

    /// <summary>The turn from one attitude to another: its axis, as long as its angle.</summary>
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
