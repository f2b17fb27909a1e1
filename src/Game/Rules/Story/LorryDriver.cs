namespace Vostrane.Game;

/// <summary>
/// Drives a lorry along a mission's route ahead of the player who is after it. He soon comes close enough to see what falls off it,
/// and catches it after about a minute, whether his truck is slow or quick.
/// </summary>
sealed class LorryDriver : CarController
{
    /// <summary>
    /// The driver steers to a point of the route that he reaches in so many seconds, but looks at least so many metres ahead.
    /// </summary>
    const float Foresight = 0.9f;
    const float Nearest = 8;

    /// <summary>
    /// Seconds after which a player who drives on steadily has come close, after which the lorry tires, and after which he has made up
    /// the lead; and metres that are close.
    /// </summary>
    const float Approach = 20;
    const float Tired = 48;
    const float Chase = 62;
    const float Close = 40;

    /// <summary>
    /// The most metres a second by which he is slower or faster than the player, who is judged by his last seconds, and the
    /// slowest and fastest that he drives.
    /// </summary>
    const float Slower = 5;
    const float Faster = 8;
    const float Judged = 2;
    const float Slowest = 6;
    const float Fastest = 36;

    /// <summary>Metres a second for each metre by which the lead is shorter or longer than it should be by now.</summary>
    const float Correction = 0.25f;

    /// <summary>Greatest sideways acceleration in bends, in metres a second squared.</summary>
    const float InBends = 4.5f;

    /// <summary>Throttle for each metre a second that the lorry is too slow, and brake for each that it is too fast.</summary>
    const float Push = 0.5f;
    const float Press = 0.35f;

    /// <summary>Metres a second squared that the lorry gains besides what its engine can do, to stay ahead of quick trucks.</summary>
    const float Boost = 4;

    /// <summary>Turn in radians a second squared that keeps the tall lorry on its wheels when it leans in a bend.</summary>
    const float Righting = 12;

    Mission mission = null!;

    /// <summary>The player's speed over the last seconds, in metres a second; at first what the driver expects.</summary>
    float pursuit = 14;

    /// <summary>Metres that the lorry was ahead at the start, and seconds since then.</summary>
    float lead;
    float driven;

    /// <summary>Puts this driver into a lorry that stands on the mission's route.</summary>
    public static void Take(GameObject lorry, Mission mission, float lead)
    {
        GameObject.DestroyNow(lorry.Get<MobileCarController>());
        LorryDriver made = lorry.Add<LorryDriver>();
        (made.mission, made.lead) = (mission, lead);
        lorry.Get<CarDynamics>()!.SetController("ai");
    }

    public override void GetInput(
        out float throttleInput,
        out float brakeInput,
        out float steerInput,
        out float handbrakeInput,
        out float clutchInput,
        out bool startEngineInput,
        out int targetGear
    )
    {
        Gearbox gears = drivetrain!.Gearbox;
        gears.ShiftByItself(true);
        gears.ReverseByItself(false);
        drivetrain.clutch.CloseByItself(true);
        (throttleInput, brakeInput, steerInput, handbrakeInput, clutchInput) = (0, 0, 0, 0, 0);
        startEngineInput = false;
        targetGear = Math.Max(gears.gear, gears.first);
        float gone = mission.Way.Nearest(Position, 0);
        if (!mission.IsUnderWay || mission.Way.Length - gone < Nearest)
        {
            brakeInput = 1;
            return;
        }
        float speed = drivetrain.signedVelo;
        pursuit = Maths.Lerp(
            pursuit,
            mission.tPlayer!.Get<RigidBody>()!.Velocity.Length(),
            Clock.Delta / Judged
        );
        driven += Clock.Delta;
        float left = gone - mission.Way.Nearest(mission.tPlayer!.Position, 0);
        float planned =
            driven < Approach
                ? Maths.Lerp(lead, Close, driven / Approach)
                : Close * Maths.Clamp01((Chase - driven) / (Chase - Tired));
        float pace = pursuit + Math.Clamp((planned - left) * Correction, -Slower, Faster);
        float ahead = MathF.Max(Nearest, speed * Foresight);
        steerInput = Math.Clamp(2 * Aside(gone + ahead), -1, 1);
        float bend = MathF.Abs(Aside(gone + 2.5f * ahead)) / (2.5f * ahead);
        float wanted = MathF.Min(
            Math.Clamp(pace, Slowest, Fastest),
            MathF.Sqrt(InBends / MathF.Max(2 * bend, 0.001f))
        );
        throttleInput = Maths.Clamp01((wanted - speed) * Push);
        brakeInput = Maths.Clamp01((speed - wanted - 1) * Press);
        RigidBody body = Object.Get<RigidBody>()!;
        body.AngularVelocity += Righting * Clock.Delta * Vector3.Cross(Object.Up, Vector3.UnitY);
        if (speed > 1 && Object.Up.Y > 0.9f)
            body.Velocity += throttleInput * Boost * Clock.Delta * Object.Forward;
    }

    /// <summary>The angle in radians between the lorry's nose and a place on the route, positive if that lies to the right.</summary>
    float Aside(float metres)
    {
        Vector3 nose = Object.InverseTransformDirection(mission.Way.At(metres) - Position);
        return MathF.Atan2(nose.X, nose.Z);
    }
}
