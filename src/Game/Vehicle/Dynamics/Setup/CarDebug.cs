/*
 * Draws a text readout over the game, rebuilt after each frame from the drivetrain and axles found
 * on the same object. OnAfterFrame creates the canvas when there is none, sets the counter of used
 * texts to zero, lets ShowDrivetrain and ShowWheel write their lines, and blanks the leftovers.
 * Both write through Show, which hands out pooled texts in call order. The drivetrain must come
 * first, because its rows are placed by that same counter.
 */
namespace Vostrane.Game;

/// <summary>Shows the live values of one vehicle's drivetrain and tyres on the screen, for tuning.</summary>
public class CarDebug : Component
{
    /// <summary>
    /// Layout of the text in pixels: the height of a line (LineHeight), and the left and upper edge of the lines about the
    /// wheels (WheelsLeft, WheelsTop).
    /// </summary>
    const int LineHeight = 20;
    const int WheelsLeft = 300;
    /// <summary>
    /// The drivetrain block has at most 12 lines and so ends at 12 * 20 = 240, above this edge. The
    /// last wheel row, 17, starts at 280 + 17 * 20 = 620 and still fits a height of 720.
    /// </summary>
    const int WheelsTop = 280;

    Drivetrain? drivetrain;
    Axles? axles;

    [NotCopied]
    GameObject? screen;
    readonly List<Text> lines = [];
    /// <summary>
    /// Texts handed out so far in this frame, which is also the index of the next free one in
    /// lines.
    /// </summary>
    int used;

    protected override void OnFirstFrame()
    {
        drivetrain = Get<Drivetrain>();
        axles = Get<Axles>();
    }

    protected override void OnDisabled()
    {
        // The texts are children of the screen object, so the list is emptied with it. The null
        // makes OnAfterFrame build a new canvas if the component runs again.
        GameObject.Destroy(screen);
        screen = null;
        lines.Clear();
    }

    protected override void OnAfterFrame()
    {
        if (screen == null)
        {
            screen = new GameObject("CarDebug");
            Canvas canvas = screen.Add<Canvas>();
            canvas.ReferenceSize = new Vector2(1280, 720);
            canvas.Order = 1000;
        }
        used = 0;
        if (drivetrain != null && drivetrain!.clutch is { } clutch)
        {
            ShowDrivetrain(drivetrain, clutch);
            if (axles != null)
                foreach (Wheel wheel in axles!.allWheels)
                    ShowWheel(wheel);
        }
        // A frame can need fewer lines than the one before, for example when there is no clutch.
        // The spare texts are emptied but stay in the pool.
        for (int i = used; i < lines.Count; i++)
            lines[i].Content = "";
    }

    void ShowDrivetrain(Drivetrain d, Clutch clutch)
    {
        float power = d.Engine.powerMultiplier;
        float gross = d.Engine.Spec.PowerAt(d.Engine.maxPowerRPM);
        float net = d.Engine.CalcEnginePower(d.Engine.maxPowerRPM, 1);
        Stack($"clutch.GetClutchPosition: {clutch.clutchPosition}");
        Stack($"currentPower: {RoundTo(d.Engine.currentPower, 0)}");
        Stack($"engFricTorque: {d.Engine.frictionTorque} engineTorque: {d.Engine.torque}");
        // Dividing the impulse of one physics step by the step's length gives a torque, comparable
        // with the engine's: 2 over 0.02 s is 100.
        Stack(
            $"clutchDrag: {d.clutch.clutchDragImpulse / Clock.FixedStep}  torque - frictionTorque: {d.Engine.torque - d.Engine.frictionTorque}"
        );
        Stack($"CanShiftAgain: {d.Gearbox.CanShiftAgain} changingGear: {d.Gearbox.changingGear}");
        Stack($"clutch.speedDiff: {clutch.speedDiff}");
        Stack($"gear: {d.Gearbox.gear} {d.clutch.clutchEngageSpeed}");
        Stack(
            $"maxPowerDriveShaft: {gross * power} maxNetPower: {net * power} maxTorque: {d.Engine.maxTorque} maxNetTorque: {d.Engine.maxNetTorque}"
        );
        Stack($"startTorque: {d.Engine.CalcEngineTorque(1, d.Engine.minRPM)}");
        // With 200 gross and 170 net this shows 15%. The power multiplier is left out, as a common
        // factor would cancel.
        Stack($"% loss power: {(gross - net) / gross * 100}%");
        if (Get<ForceFeedback>() is { } wheel)
            Stack($"force feedback: {wheel.force}");
        if (Get<SetupTuner>() is { } tuner)
            Stack(tuner.Line);
    }

    void Stack(string text) => Show(0, used * LineHeight, text);

    void ShowWheel(Wheel w)
    {
        string name;
        int row;
        switch (w.wheelPos)
        {
            case WheelPos.FRONT_LEFT:
                (name, row) = ("FL", 0);
                Line(0, $"hitDown.distance - radius : {w.hitDown.Distance - w.radius}");
                Line(3, $"wheelRoadVeloLatFL: {w.wheelRoadVeloLat}");
                Line(5, $"absRoadVelo : {MathF.Abs(w.wheelRoadVelo)}");
                break;
            case WheelPos.FRONT_RIGHT:
                (name, row) = ("FR", 1);
                Vector3 normal = w.hitDown.Normal;
                Line(1, $"hitDown.normal .x         .z {normal.X} {normal.Z}");
                Line(2, $"groundNormal.x groundNormal.z {w.groundNormal.X} {w.groundNormal.Z}");
                Line(4, $"wheelRoadVeloLatFR: {w.wheelRoadVeloLat}");
                break;
            case WheelPos.REAR_LEFT:
                (name, row) = ("RL", 2);
                break;
            case WheelPos.REAR_RIGHT:
                (name, row) = ("RR", 3);
                break;
            // Wheels at other positions have no row of their own in the blocks below, which hold
            // four rows each.
            default:
                return;
        }
        Friction ahead = w.newContavo.forwardFriction;
        Friction aside = w.newContavo.sideFriction;
        // The slip at which the tyre grips best. Slip is also shown as a fraction of it, where 1 is the most that the tyre
        // can do.
        float idealRatio = w.newContavo.IdealSlip(ahead);
        float idealAngle = w.newContavo.IdealSlip(aside) * Contavo.SideSlipAngle;
        Line(
            6 + row,
            $"idealSlipRatio{name} :{RoundTo(idealRatio, 3)} idealSlipAngle{name} {RoundTo(idealAngle, 1)}"
        );
        float longitudinal = w.newContavo.ShareOfIdeal(ahead);
        float lateral = w.newContavo.ShareOfIdeal(aside);
        Line(
            10 + row,
            $"slipRatio{name}: {RoundTo(longitudinal * idealRatio, 3)}    Fx: {RoundTo(ahead.force, 0)} longitudinalSlip:{RoundTo(longitudinal, 3)} normalForce:{w.normalForce}"
        );
        // Length of the combined slip: shares of 0.8 and 0.8 give about 1.13, beyond the tyre's
        // best although each alone is below 1.
        float rho = MathF.Sqrt(lateral * lateral + longitudinal * longitudinal);
        Line(
            14 + row,
            $"slipAngle{name}: {RoundTo(lateral * idealAngle, 1)}    Fy: {RoundTo(aside.force, 0)} lateralSlip:{RoundTo(lateral, 3)} rho:{RoundTo(rho, 3)}"
        );
    }

    void Line(int row, string text) => Show(WheelsLeft, WheelsTop + row * LineHeight, text);

    void Show(float x, float y, string text)
    {
        // The pool grows by one text only when all are in use, so used never passes lines.Count.
        if (used == lines.Count)
        {
            GameObject made = new("Line", screen);
            made.Add<RectArea>();
            lines.Add(made.Add<Text>());
        }
        Text line = lines[used++];
        // Pinned on each call, since the same text can serve a different row in the next frame.
        line.Area.Pin(0, 0, 960, LineHeight, x, y);
        line.Style = TextStyle.Small;
        line.Content = text;
    }

    static float RoundTo(float value, int precision) => CarDynamics.RoundTo(value, precision);
}
