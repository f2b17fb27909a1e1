namespace Vostrane.Game;

public partial class Wheel
{
    static readonly WheelMassInterpolator masses = new();

    int lastUpdatedFrameNo = -1;
    float smoothRPM;
    float prevSmoothRPM;

    protected override void OnCreated()
    {
        GameObject? above = Object.Parent;
        if (above != null && above!.LocalScale.X != 0)
            Object.LocalScale = new Vector3(1 / above.LocalScale.X);
        newContavo = Get<Contavo>() ?? Object.Add<Contavo>();
        newContavo.wheel.Carry(model);
        drivetrain = GetInParents<Drivetrain>(true);
        newContavo.DampBy(SharedCurves.Linear);
        level = LevelList.Current;
    }

    protected override void OnFirstFrame()
    {
        isMenu = GameStateManager.loadedLevelS == LevelList.Menu;
        body = GetInParents<RigidBody>(true);
        cardynamics = GetInParents<CarDynamics>(true);
        trs = cardynamics!.Object;
        drivetrain = trs.Get<Drivetrain>();
        axles = trs.Get<Axles>();
        aiCar = trs.Get<VehicleInfo>()!.aiCar;
        localScale = 1 / (trs.LocalScale.Y * Object.LocalScale.Y + 0.000001f);
        radiusLoaded = radius;
        if (rimRadius == 0)
            Spec = Spec with { rimRadius = 0.735f * radius };
        mass = CalculateWheelMass(radius, width, tireWidth, rimRadius, dually);
        rotationalInertia = MathF.Max(rotationalInertia, 0.5f * mass * radius * radius);
        if (model == null)
        {
            model = new GameObject("temp_model", Object);
            Log.Warning(
                $"Trundlex: wheel model in {wheelPos} is missing. Using empty object ({trs.Name})"
            );
            newContavo.wheel.Carry(model);
        }
        if (caliperModel != null)
            caliperCol = caliperModel!.GetInChildren<Collider>(true);
        Effects.SetUpEffects();
        startDone = true;
        RefreshNewWheel(false);
    }

    protected override void OnDestroyed()
    {
        if (Health.brokenWheel != null)
            GameObject.Destroy(Health.brokenWheel);
        flaggedForDestruction = true;
    }

    /// <summary>Mass in kilograms of a rim with its tyre, or of two of each on a twin wheel.</summary>
    static float CalculateWheelMass(
        float radius,
        float width,
        float tireWidth,
        float rimRadius,
        bool isDually
    ) =>
        masses.EstimateWheelMass(2 * radius, width, tireWidth, 2 * rimRadius)
        * (isDually ? 2.2f : 1);

    /// <summary>Changes the wheel's size, and passes it to the solver if that is running.</summary>
    public void Fit(WheelSpec spec)
    {
        Spec = spec;
        // Another tyre has another rolling resistance, so the ground's effect must be worked out again.
        Ground.Forget();
        QuickRefreshNewWheelValues();
    }

    /// <summary>
    /// Passes the wheel's settings to its solver, and starts the solver if it is new. In menus, wheels don't push what they
    /// stand on unless <c>ignoreMenu</c> is true.
    /// </summary>
    public void RefreshNewWheel(bool ignoreMenu = false)
    {
        if (startDone)
        {
            rotationalInertia = 0.5f * mass * radius * radius;
            newContavo.applyForceToOthers = !isMenu || ignoreMenu;
            PushValues();
            if (trs == null)
                trs = GetInParents<CarDynamics>(true)!.Object;
            VehicleInfo vehicle = trs!.Get<VehicleInfo>()!;
            if (wheelPos is WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT)
                Object.LocalEulerAngles = new Vector3(-4, 0, 0);
            tireRef = GetInChildren<TireReference>(true);
            Health.StopScraping();
            newContavo.layerMask = GroundMask(trs.Layer, Object.Layer, body!.Object.Layer);
            newContavo.wheel.Carry(model);
            newContavo.wheel.nonRotatingVisual = caliperModel;
            SetScanRes();
            newContavo.Initialize();
            fullSim = Membership.InRoom ? !vehicle.otherPlayersCar : !vehicle.aiCar;
            partialSim = !Membership.InRoom || !vehicle.otherPlayersCar;
        }
        RefreshWidthGrip();
    }

    /// <summary>Passes new values to the solver without restarting it; the wheel stops turning.</summary>
    public void QuickRefreshNewWheelValues()
    {
        if (!startDone)
            return;
        PushValues();
        RefreshWidthGrip();
        rotationalInertia = 0.5f * mass * radius * radius;
        newContavo.Spin(0);
    }

    void PushValues()
    {
        tireRadius = radius - rimRadius;
        mass = CalculateWheelMass(radius, width, tireWidth, rimRadius, dually);
        newContavo.Fit(axle.Spec, Spec, mass);
    }

    void RefreshWidthGrip()
    {
        float scale = Object.Parent is { } above ? above.WorldScale.Y : 1;
        Grip.FitWidth(tireWidth / scale * (dually ? 2 : 1));
    }

    /// <summary>
    /// Collision layers that wheels can stand on: all but water, loose parts, plants, the vehicle itself and players without
    /// collisions in multiplayer.
    /// </summary>
    static uint GroundMask(int vehicle, int wheel, int body)
    {
        uint mask = ~(
            1u << Layers.IgnoreRays
            | 1u << Layers.Water
            | 1u << Layers.LooseParts
            | 1u << Layers.AirIntake
            | 1u << Layers.Trees
            | 1u << vehicle
            | 1u << wheel
        );
        for (int slot = 0; slot < 10; slot++)
            if (!Physics.GetLayerCollision(body, Layers.FirstRoomSlot + slot))
                mask &= ~(1u << Layers.FirstRoomSlot + slot);
        return mask;
    }

    /// <summary>
    /// Finds out whether another player or the computer drives the vehicle (notMyCar). The ground below the wheels of such a
    /// vehicle is scanned less precisely, to save time.
    /// </summary>
    void SetScanRes()
    {
        VehicleInfo? vehicle = GetInParents<VehicleInfo>(true);
        if (vehicle != null && vehicle!.NotMyCar())
            notMyCar = true;
    }

    public bool isRear() =>
        wheelPos
            is WheelPos.REAR_LEFT
                or WheelPos.REAR_RIGHT
                or WheelPos.REAR_MID_LEFT
                or WheelPos.REAR_MID_RIGHT;

    /// <summary>Sets the steering angles: the outer front wheel turns less.</summary>
    void SetAdjustedSteering()
    {
        bool outer =
            wheelPos == WheelPos.FRONT_LEFT && steering > 0
            || wheelPos == WheelPos.FRONT_RIGHT && steering < 0;
        adjustedSteering = outer ? steering * 0.85f : steering;
    }

    /// <summary>Part of the body's mass in kilograms that rests on this wheel.</summary>
    public float CalculateFractionalMass()
    {
        float share = cardynamics!.frontRearWeightRepartition;
        if (share is 0 or 1)
            share = 0.5f;
        float part = wheelPos is WheelPos.FRONT_LEFT or WheelPos.FRONT_RIGHT
            ? share / axles!.frontAxle.wheels.Length
            : (1 - share) / axles!.rearAxle.wheels.Length;
        return (float.IsFinite(part) ? part : 0.25f) * body!.Mass;
    }

    /// <summary>Smoothed speed of the wheel in revolutions per minute, updated once in each frame in which it is read.</summary>
    public float SmoothRPM
    {
        get
        {
            if (lastUpdatedFrameNo != Clock.Frame)
            {
                lastUpdatedFrameNo = Clock.Frame;
                prevSmoothRPM = smoothRPM;
                smoothRPM +=
                    (newContavo.wheel.rpm - smoothRPM) * Maths.Clamp01(20 * Clock.FixedStep);
            }
            return smoothRPM;
        }
    }

    public float GetMass() => mass;

    /// <summary>
    /// World position at which the wheel's mass counts. Lengthwise it is the vehicle's centre of mass, so that the wheels
    /// don't shift that centre forwards or backwards; otherwise it is the wheel's own position.
    /// </summary>
    public Vector3 GetWorldCenterOfMass()
    {
        GameObject above = Object.Parent!;
        // The position is calculated from the local one: the stored world position is a physics step old, and wrong after the
        // vehicle was moved.
        Vector3 place = above.InverseTransformPoint(
            Object.TransformPoint(newContavo.wheel.localPosition)
        );
        if (drivetrain!.vehicleInfo.Living()?.vCom is { } com)
            place.Z = com.centerOfMass.Z;
        return above.TransformPoint(place);
    }

    public GameObject? GetTransform() => flaggedForDestruction ? null : newContavo.wheel.visual;

    /// <summary>
    /// Finds the object in the brake caliper's model that marks the outer end of the drive shaft. The first time, the marker
    /// is moved outwards, to twice its distance from the middle of the model.
    /// </summary>
    public void RefreshDriveshaftPos()
    {
        if (caliperModel == null)
            return;
        foreach (GameObject part in caliperModel!.Tree())
            if (part.Name.Contains("Driveshaft"))
                myDriveshaftPos = part;
        if (myDriveshaftPos == null || myDriveshaftPos!.Name.Contains("moved"))
            return;
        myDriveshaftPos.Parent!.LocalPosition *= 2;
        myDriveshaftPos.Name += "_moved";
    }
}
