namespace Vostrane.Game;

/// <summary>Applies a build to a living vehicle, over what its set-up text says.</summary>
public partial class CarUpgrader : Component
{
    public VehiclePreset? selectedPreset;
    public Drivetrain? cDrivetrain;
    public Axles? cAxles;
    public VehicleInfo? vehicleInfo;

    // Levels of the build.
    public float EngUpgradeLevel;
    public float EngUpgradeMult = 1;
    public int SuspUpgradeLevel;
    public int WhlUpgradeLevel;

    /// <summary>Metres.</summary>
    public float wheelRearRadius = 0.35f;
    public DefaultAttachmentData.SuspensionTypes myFrontSuspension;
    public DefaultAttachmentData.SuspensionTypes myRearSuspension;

    /// <summary>The front's part of the braking.</summary>
    public float brakeBias = 0.6f;

    /// <summary>Kilograms.</summary>
    public float defaultMass;

    /// <summary>Metres between the ground and the wheels' centres in the model, by wheel; kept for a second call.</summary>
    float[]? restHeights;

    /// <summary>Gives the body its mass and its centre, stands the wheels at the top of their travel, and lets go.</summary>
    public void Apply()
    {
        RigidBody body = Get<RigidBody>()!;
        CarDynamics dynamics = Get<CarDynamics>()!;
        cDrivetrain = Get<Drivetrain>();
        cAxles = Get<Axles>();
        vehicleInfo = Get<VehicleInfo>();
        selectedPreset = vehicleInfo!.vehiclePreset;
        defaultMass = body.Mass;
        wheelRearRadius = cAxles!.rearAxle.wheels is [var first, ..] ? first.radius : 0.35f;

        VariableCenterOfMass masses = Get<VariableCenterOfMass>()!;
        masses.baseMass = body.Mass;
        masses.centerOfMass = masses.previousCombinedCenterOfMass = dynamics
            .centerOfMass!
            .LocalPosition;
        masses.useDefaultCenterOfMass = masses.useDefaultInertia = false;
        masses.inertiaTensor =
            VariableCenterOfMass.CalculateInertia(masses.dimensions, body.Mass)
            * dynamics.inertiaFactor;
        masses.useMassAffectors = true;
        masses.RefreshAffectors();
        PlaceWheels(body.Mass, dynamics.frontRearWeightRepartition);
        body.Kinematic = false;
    }

    /// <summary>The model shows its wheels where they stand at rest; their solvers need the top of the travel.</summary>
    void PlaceWheels(float mass, float front)
    {
        Wheel[] wheels = cAxles!.allWheels;
        restHeights ??= [.. wheels.Select(wheel => wheel.Object.LocalPosition.Y)];
        for (int i = 0; i < wheels.Length; i++)
        {
            Axle axle = AxleOf(wheels[i]);
            float share = axle == cAxles.frontAxle ? front : 1 - front;
            int others = axle == cAxles.frontAxle ? 0 : cAxles.otherWheels.Length;
            float load = mass * 9.81f * share / (axle.wheels.Length + others);
            float compression = Maths.Clamp01(load / (0.5f * axle.suspensionRate));
            Vector3 place = wheels[i].Object.LocalPosition;
            place.Y = restHeights[i] + axle.suspensionTravel * (1 - compression);
            wheels[i].Object.LocalPosition = place;
        }
    }

    Axle AxleOf(Wheel wheel)
    {
        if (cAxles!.frontAxle.wheels.Contains(wheel))
            return cAxles.frontAxle;
        foreach (Axle axle in cAxles.otherAxles)
            if (axle.wheels.Contains(wheel))
                return axle;
        return cAxles.rearAxle;
    }
}
