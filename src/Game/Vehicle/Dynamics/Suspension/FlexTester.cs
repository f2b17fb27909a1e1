namespace Vostrane.Game;

/// <summary>
/// Suspension tester in the garage: a lift plate under each corner wheel raises single wheels, drops the vehicle or shakes
/// it.
/// </summary>
public sealed class FlexTester : BaseComponent
{
    // Steps of the suspension tests. When the vehicle is dropped, its rotation is damped for the first DampedSteps physics
    // steps, the lift plates rise for RisingSteps, and the test ends after JumpSteps. The shaking ends when Shake is called
    // for the ShakeModes-th time.
    const int DampedSteps = 29;
    const int RisingSteps = 35;
    const int JumpSteps = 200;
    const int ShakeModes = 6;

    public GameObject ElementFL { get; private set; } = null!;
    GameObject ElementFR = null!;
    GameObject ElementRL = null!;
    GameObject ElementRR = null!;

    // Positions of the four plates when they are lowered, where the wheels touch the ground. The last two letters tell the
    // wheel: FL is front left, RR rear right.
    Vector3 returnFL;
    Vector3 returnFR;
    Vector3 returnRL;
    Vector3 returnRR;

    // Heights to which the four plates are to be lifted: 0 is lowered, 1 fully lifted. The last two letters tell the wheel:
    // FL is front left, RR rear right.
    float liftFL;
    float liftFR;
    float liftRL;
    float liftRR;

    public Axles? currentVehAxles { get; private set; }

    /// <summary>Height in metres of a plate at full lift (1).</summary>
    float heightMult = 1;

    /// <summary>True until the plates have found the wheels' contact points.</summary>
    bool waitingForContact;
    public bool jumping { get; private set; }
    bool slowMode;

    /// <summary>Strength of the shaking, 0 (off) to 5.</summary>
    public int shakeMode { get; private set; }
    int shakeFrames;
    int framesSinceJump;

    /// <summary>Creates the tester with its four plates, put away until it is needed.</summary>
    public static FlexTester Make(GameObject parent)
    {
        GameObject made = new("FlexTester", parent, false);
        FlexTester tester = made.Add<FlexTester>();
        (tester.ElementFL, tester.ElementFR) = (Plate("FL"), Plate("FR"));
        (tester.ElementRL, tester.ElementRR) = (Plate("RL"), Plate("RR"));
        return tester;

        GameObject Plate(string corner)
        {
            GameObject plate =
                Resources.Load<GameObject>("Props/LiftPlate")?.Copy(made) ?? new("Plate", made);
            plate.Name = "Element" + corner;
            return plate;
        }
    }

    protected override void OnCreated()
    {
        SetLifts(0);
    }

    /// <summary>Sets a plate's height. Corners: 0 front left, 1 front right, 2 rear left, 3 rear right.</summary>
    public void SetLift(int corner, float lift)
    {
        switch (corner)
        {
            case 0:
                liftFL = lift;
                break;
            case 1:
                liftFR = lift;
                break;
            case 2:
                liftRL = lift;
                break;
            default:
                liftRR = lift;
                break;
        }
    }

    public void SetLifts(float lift) => liftFL = liftFR = liftRL = liftRR = lift;

    public void Init(Axles axles)
    {
        currentVehAxles = axles;
        // Plates rise a little higher than the springs can level out, so that the player sees where the travel ends.
        heightMult = 0.25f + 0.7f * axles.frontAxle.Spec.suspensionTravel;
        SetLifts(0);
        waitingForContact = true;
        ShowPlates(false);
    }

    void ShowPlates(bool show) =>
        ElementFL.Active = ElementFR.Active = ElementRL.Active = ElementRR.Active = show;

    protected override void OnPhysicsStep()
    {
        if (currentVehAxles == null)
            return;
        if (waitingForContact && currentVehAxles!.frontAxle.rightWheel != null)
            FindWheels(currentVehAxles);
        float speed = slowMode ? 0.01f : 0.05f;
        if (jumping)
            speed = StepJump(speed);
        if (shakeMode > 0)
            speed = StepShake();
        bool moves =
            Follow(ElementFL, returnFL, liftFL, speed)
            | Follow(ElementFR, returnFR, liftFR, speed)
            | Follow(ElementRL, returnRL, liftRL, speed)
            | Follow(ElementRR, returnRR, liftRR, speed);
        if (moves)
            currentVehAxles.Get<RigidBody>()!.WakeUp();
        else if (LiftSum == 0 && !waitingForContact)
            FindWheels(currentVehAxles);
    }

    float LiftSum => liftFL + liftFR + liftRL + liftRR;

    /// <summary>Places the plates under the wheels. Plates already in use follow a wheel that was moved on its axle.</summary>
    void FindWheels(Axles axles)
    {
        bool stands =
            Stand(ElementFL, axles.frontAxle.leftWheel, ref returnFL)
            & Stand(ElementFR, axles.frontAxle.rightWheel, ref returnFR)
            & Stand(ElementRL, axles.rearAxle.leftWheel, ref returnRL)
            & Stand(ElementRR, axles.rearAxle.rightWheel, ref returnRR);
        if (!stands || !waitingForContact)
            return;
        waitingForContact = false;
        ShowPlates(true);
    }

    /// <summary>Places a plate under its wheel; false while the wheel is in the air.</summary>
    bool Stand(GameObject plate, Wheel? wheel, ref Vector3 rest)
    {
        if (wheel is not { newContavo: { isGrounded: true } solver })
            return false;
        Vector3 contact = solver.wheelHit.point;
        // A plate that already carries its wheel keeps its height, or it would sink with the wheel.
        rest = waitingForContact ? contact : contact with { Y = rest.Y };
        plate.SetPose(rest, Angles.ToRotation(0, currentVehAxles!.Object.EulerAngles.Y, 0));
        return true;
    }

    float StepJump(float speed)
    {
        framesSinceJump++;
        if (framesSinceJump <= DampedSteps)
            currentVehAxles!.Get<RigidBody>()!.AngularVelocity *= 0.9f;
        if (framesSinceJump > RisingSteps)
        {
            SetLifts(0);
            speed = 0.25f;
        }
        if (framesSinceJump > JumpSteps)
            (jumping, framesSinceJump) = (false, 0);
        return speed;
    }

    float StepShake()
    {
        if (++shakeFrames % (40 / shakeMode) == 0)
        {
            float most = shakeMode / 10f + 0.15f;
            liftFL = Chance.Effects.Range(0, most);
            liftFR = Chance.Effects.Range(0, most);
            liftRL = Chance.Effects.Range(0, most);
            liftRR = Chance.Effects.Range(0, most);
        }
        return shakeMode * 0.05f;
    }

    /// <summary>Moves a plate towards its wanted height; false once it has arrived.</summary>
    bool Follow(GameObject plate, Vector3 rest, float lift, float speed)
    {
        Vector3 left = rest + new Vector3(0, lift * heightMult, 0) - plate.Position;
        if (waitingForContact || left.LengthSquared() < 1e-8f)
            return false;
        plate.Position += left * Maths.Clamp01(speed);
        return true;
    }

    /// <summary>
    /// Lifts the vehicle on all four plates and then drops it. If a plate is already raised, all plates are only lowered.
    /// </summary>
    public void Jump()
    {
        if (LiftSum >= 0.1f)
            SetLifts(0);
        else if (!jumping)
        {
            jumping = true;
            SetLifts(1);
        }
    }

    /// <summary>Stops shaking the vehicle. If slow is true, the lift plates move slowly until the vehicle is shaken again.</summary>
    public void Calm(bool slow) => (slowMode, shakeMode) = (slow, 0);

    /// <summary>Starts shaking the vehicle, or shakes it harder if it is already shaking; the sixth call stops it.</summary>
    public void Shake()
    {
        slowMode = false;
        if (++shakeMode < ShakeModes)
            return;
        shakeMode = shakeFrames = 0;
        SetLifts(0);
    }
}
