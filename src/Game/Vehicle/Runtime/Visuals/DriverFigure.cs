namespace Vostrane.Game;

/// <summary>Driver figure: the hands hold the steering wheel, and the body leans as the vehicle moves.</summary>
[Order(20)]
public class DriverFigure : Component
{
    /// <summary>
    /// How much longer than in the model the arms are: with his back against the seat, the driver wouldn't reach the
    /// steering wheel otherwise.
    /// </summary>
    const float Stretch = 1.14f;

    // Lengths of the limbs from joint to joint, in metres.
    const float UpperArm = 0.285f * Stretch;
    const float Forearm = 0.255f * Stretch;

    /// <summary>Degrees by which the driver leans back, as the seat does.</summary>
    const float Recline = 7;

    // Degrees by which the driver looks down on the road, and from his seat towards its middle.
    const float Down = 6;
    const float Inwards = 7;

    /// <summary>Distance in metres from the camera beyond which the figure isn't animated.</summary>
    const float Far = 60;

    /// <summary>Angle in degrees over which the hands move with the steering wheel before they grip it anew.</summary>
    const float Reach = 45;

    /// <summary>
    /// Degrees that the driver leans for each metre per second squared of acceleration (Give), and the most that he leans
    /// (MostLean): further, his hands wouldn't reach the steering wheel.
    /// </summary>
    const float Give = 0.6f;
    const float MostLean = 4;

    // Strength of the spring that pulls the leaning driver upright again, and of its damping.
    const float Stiffness = 90;
    const float Damping = 11;

    /// <summary>
    /// Whether the driver's body sways with the vehicle. Drivers of other players' vehicles and of rivals sit still.
    /// </summary>
    public bool hasBody = true;
    VehicleInfo vehicle = null!;
    CabinWheel? wheel;
    CabinLevers? levers;
    GameObject torso = null!;
    GameObject head = null!;

    // Arms of the figure, left and right.
    GameObject[] upperArms = [];
    GameObject[] forearms = [];
    MeshRenderer[] hidden = [];
    float rim;
    float inwards;
    double stillUntil;
    Vector3 velocity;

    /// <summary>Lean of the driver's body in degrees about the x and z axes, and how fast it changes.</summary>
    Vector2 lean;
    Vector2 swing;

    protected override void OnCreated()
    {
        vehicle = GetInParents<VehicleInfo>(true)!;
        wheel = vehicle.GetInChildren<CabinWheel>(true);
        levers = vehicle.GetInChildren<CabinLevers>(true);
        torso = Object.Find("Torso")!;
        head = torso.Find("Head")!;
        upperArms = [torso.Find("UpperArmL")!, torso.Find("UpperArmR")!];
        forearms = [torso.Find("ForearmL")!, torso.Find("ForearmR")!];
        foreach (GameObject limb in (GameObject[])[.. upperArms, .. forearms])
            limb.LocalScale = new Vector3(1, 1, Stretch);
        hidden = [torso.Get<MeshRenderer>()!, head.Get<MeshRenderer>()!];
        inwards = -Inwards * MathF.Sign(Object.Parent!.LocalPosition.X);
        if (wheel != null)
            rim = wheel!.Get<MeshRenderer>()!.LocalBounds.Size.X / 2 - 0.015f;
    }

    /// <summary>
    /// Holds the driver still for some seconds after the vehicle was moved elsewhere: the sudden movement would throw him
    /// through the roof.
    /// </summary>
    public void HoldStill(float seconds) => stillUntil = Clock.Time + seconds;

    protected override void OnAfterFrame()
    {
        if (!vehicle.visible || vehicle.camDistance > Far)
            return;
        Lean();
        bool isViewer =
            Camera.Main is { } camera && Vector3.Distance(camera.Position, head.Position) < 0.4f;
        foreach (MeshRenderer part in hidden)
            part.Visible = !isViewer;
        float steered = wheel == null ? 0 : wheel!.Turned;
        Vector2 upright = Upright();
        head.LocalEulerAngles = new Vector3(
            upright.X + Down,
            Math.Clamp(inwards - steered / 9, -28, 28),
            upright.Y
        );
        if (levers != null)
        {
            Hold(0, levers!.GripOf(0));
            Hold(1, levers.GripOf(1));
        }
        if (rim <= 0)
            return;
        float grip = Math.Clamp(steered / 3, -Reach, Reach);
        Hold(0, OnRim(165 + grip));
        Hold(1, OnRim(15 + grip));
    }

    void Lean()
    {
        Vector3 now = vehicle.myBody!.Velocity;
        Vector3 push = Clock.Delta > 0 ? (now - velocity) / Clock.Delta : Vector3.Zero;
        velocity = now;
        if (!hasBody || Clock.Time < stillUntil)
            (lean, swing, push) = (default, default, default);
        Vector3 felt = vehicle.Object.InverseTransformDirection(push);
        Vector2 goal = Vector2.Clamp(
            new Vector2(-felt.Z, felt.X) * Give,
            new Vector2(-MostLean),
            new Vector2(MostLean)
        );
        swing += ((goal - lean) * Stiffness - swing * Damping) * Clock.Delta;
        lean += swing * Clock.Delta;
        torso.LocalEulerAngles = new Vector3(lean.X - Recline, 0, lean.Y);
    }

    /// <summary>Degrees by which the neck bends about the x and z axes, so that the eyes stay nearly level on a slope.</summary>
    Vector2 Upright()
    {
        const float share = 0.6f;
        const float most = 14;
        Vector3 up = torso.InverseTransformDirection(Vector3.UnitY);
        return Vector2.Clamp(
            new Vector2(MathF.Atan2(up.Z, up.Y), MathF.Atan2(-up.X, up.Y))
                * (share / Angles.ToRadians),
            new Vector2(-most),
            new Vector2(most)
        );
    }

    /// <summary>World position of a point on the steering wheel's rim.</summary>
    /// <param name="degrees">Angle of the point from the wheel's right side.</param>
    Vector3 OnRim(float degrees)
    {
        (float sin, float cos) = MathF.SinCos(degrees * Angles.ToRadians);
        return wheel!.Position
            + Vector3.Transform(new Vector3(cos * rim, sin * rim, 0), wheel.Straight);
    }

    /// <summary>Bends an arm so that its hand reaches a position.</summary>
    void Hold(int side, Vector3 hand)
    {
        GameObject upper = upperArms[side];
        GameObject fore = forearms[side];
        Vector3 shoulder = upper.Position;
        Vector3 way = hand - shoulder;
        float far = Math.Clamp(way.Length(), 0.1f, UpperArm + Forearm - 0.002f);
        way = Maths.Normal(way);
        // The elbow points outwards and down.
        Vector3 aside = vehicle.Object.Right * (side == 0 ? -0.55f : 0.55f) - vehicle.Object.Up;
        aside = Maths.Normal(aside - way * Vector3.Dot(aside, way));
        float along = (UpperArm * UpperArm - Forearm * Forearm + far * far) / (2 * far);
        float off = MathF.Sqrt(MathF.Max(UpperArm * UpperArm - along * along, 0));
        Vector3 elbow = shoulder + way * along + aside * off;
        upper.Rotation = Angles.LookRotation(elbow - shoulder, vehicle.Object.Up);
        fore.SetPose(elbow, Angles.LookRotation(hand - elbow, vehicle.Object.Up));
    }
}
