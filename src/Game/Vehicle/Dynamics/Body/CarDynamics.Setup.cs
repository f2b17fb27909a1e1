namespace Vostrane.Game;

public partial class CarDynamics
{
    protected override void OnCreated()
    {
        vehicleInfo = Get<VehicleInfo>();
        body = Get<RigidBody>()!;
        // Bodies on springs never sleep: they would drop a little whenever they wake.
        body.CanSleep = false;
        drivetrain = Get<Drivetrain>();
        SetController(controller.ToString());
        axles = Get<Axles>()!;
        RefreshTimeStep();
        physicMaterials = GroundKinds.Table();
    }

    protected override void OnFirstFrame()
    {
        // Vehicles that are displayed in the menu get twice the inertia, so that they sway less.
        if (GameStateManager.loadedLevelS == LevelList.Menu)
            inertiaFactor = 2;
        body!.InertiaTensor *= inertiaFactor;
        SetUpWheels();
        defaultDrag = body.Drag;
        defaultAngularDrag = body.AngularDrag;
        maxArbRate = body.Mass / axles!.allWheels.Length * 10;
    }

    void RefreshTimeStep()
    {
        fixedTimeStepScalar = 0.02f / Clock.FixedStep;
    }

    /// <summary>
    /// Passes changed settings on to the physics: the centre of mass, the rear steering, the front wheels and the brake
    /// balance.
    /// </summary>
    public void SetUpWheels()
    {
        SetCenterOfMass(null);
        vehicleInfo!.RefreshRearSteering();
        foreach (Wheel wheel in axles!.frontAxle.wheels)
            wheel.RefreshNewWheel();
        SetBrakes();
    }

    /// <summary>Reads the distribution of weight, inertia and braking force from the vehicle's configuration file.</summary>
    public void Fit(SetupText text)
    {
        if (text.Has("body"))
        {
            frontRearWeightRepartition = text.Number(
                "body",
                "weightRepartition",
                frontRearWeightRepartition
            );
            inertiaFactor = text.Number("body", "inertiaFactor", inertiaFactor);
        }
        text.Take("brakes", "frontRearBrakeBalance", ref frontRearBrakeBalance);
        text.Take("brakes", "frontRearHandBrakeBalance", ref frontRearHandBrakeBalance);
    }

    /// <summary>Sets whether the force with which the road turns the steering wheel is measured, for force feedback.</summary>
    public void MeasureSteering(bool measured) => enableForceFeedback = measured;

    /// <summary>Sets where the chase camera is and where it looks.</summary>
    /// <param name="distance">Distance behind the vehicle in metres.</param>
    /// <param name="height">Height in metres.</param>
    /// <param name="pitch">
    /// Height in metres of the point that the camera looks at, relative to the camera's own; usually negative.
    /// </param>
    public void PlaceCamera(float distance, float height, float pitch) =>
        (camDistance, camHeight, camPitch) = (distance, height, pitch);

    /// <summary>Sets the object whose position in the vehicle's model is the centre of mass.</summary>
    public void MarkCenterOfMass(GameObject mark) => centerOfMass = mark;

    /// <summary>Stores a centre of mass for later; <see cref="SetUpWheels"/> applies it.</summary>
    public void PlanCenterOfMass(Vector3 place) => wantedCOG = place;

    /// <summary>
    /// Sets the vehicle's centre of mass, in the body's space. Null goes back to the position that was last given here or to
    /// <see cref="PlanCenterOfMass"/>. If there was none, it is the position of the object <see cref="centerOfMass"/>.
    /// </summary>
    public void SetCenterOfMass(Vector3? COGPosition)
    {
        RigidBody own = Get<RigidBody>()!;
        if (centerOfMass == null)
        {
            centerOfMass = new GameObject("COG", Object)
            {
                LocalPosition = COGPosition ?? own.CentreOfMass,
            };
            own.CentreOfMass = centerOfMass.LocalPosition;
        }
        else
        {
            if (COGPosition is { } wanted)
                wantedCOG = centerOfMass!.LocalPosition = own.CentreOfMass = wanted;
            else
                own.CentreOfMass =
                    wantedCOG == Vector3.Zero ? centerOfMass!.LocalPosition : wantedCOG;
        }
    }

    /// <summary>
    /// Sets how much of their brake force the front and rear wheels use. With a balance of 0.5 both brake fully; with any
    /// other, one of the two axles brakes less.
    /// </summary>
    public void SetBrakes()
    {
        float b = frontRearBrakeBalance = Maths.Clamp01(frontRearBrakeBalance);
        float h = frontRearHandBrakeBalance = Maths.Clamp01(frontRearHandBrakeBalance);
        Set(axles!.frontAxle, 2 * MathF.Min(b, 0.5f), 2 * MathF.Min(h, 0.5f));
        Set(axles.rearAxle, 2 * MathF.Min(1 - b, 0.5f), 1);
        foreach (Axle axle in axles.otherAxles)
            Set(axle, 1, 1);

        static void Set(Axle axle, float foot, float hand)
        {
            foreach (Wheel wheel in axle.wheels)
            {
                wheel.brakeFrictionTorque = foot * axle.Spec.brakeFrictionTorque;
                wheel.handbrakeFrictionTorque = hand * axle.Spec.handbrakeFrictionTorque;
            }
        }
    }

    /// <summary>Chooses who drives the vehicle.</summary>
    /// <param name="strcontroller">"axis" for the player, "ai" for the computer, "external" for nobody.</param>
    public void SetController(string strcontroller)
    {
        if (Enum.TryParse(strcontroller, out Controller named))
            controller = named;
        mobileCarController = Get<MobileCarController>();
        switch (strcontroller)
        {
            case "axis":
                if (mobileCarController == null)
                    mobileCarController = Object.Add<MobileCarController>();
                mobileCarController!.Enabled = true;
                PointAt(mobileCarController);
                controller = Controller.mobile;
                break;
            case "ai":
                CarController driver = OtherController()!;
                driver.Enabled = true;
                PointAt(driver);
                controller = Controller.ai;
                break;
            case "external":
                if (mobileCarController != null)
                {
                    mobileCarController!.LetGo();
                    mobileCarController.Enabled = false;
                }
                controller = Controller.external;
                break;
        }
    }

    CarController? OtherController()
    {
        foreach (Component component in Object.Components)
            if (component is CarController driver && driver != mobileCarController)
                return driver;
        return null;
    }

    void PointAt(CarController driver)
    {
        carController = driver;
        if (drivetrain != null)
            drivetrain!.DriveBy(driver);
    }
}
