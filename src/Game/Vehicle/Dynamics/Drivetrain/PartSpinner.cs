namespace Vostrane.Game;

/// <summary>Turns a visible part, such as a fan or a shaft, at the speed of the engine, the driveline or the wheels.</summary>
public class PartSpinner : Component
{
    public enum Axes
    {
        X = 0,
        Y = 1,
        Z = 2,
    }

    public enum RotationTypes
    {
        EngineRPM = 0,
        DiffRPM = 1,
        WheelRPM = 2,
        GearboxOutputRPM = 3,
    }

    public enum Axle
    {
        Front = 0,
        Rear = 1,
    }

    [LevelValue]
    public Axes rotationAxis;

    [LevelValue]
    public RotationTypes rotationType;

    /// <summary>The axle whose left wheel tells the driveline's speed.</summary>
    [LevelValue]
    public Axle axle;

    /// <summary>Whether the part is a fan, whose blades blur into a disc when they turn fast.</summary>
    [LevelValue]
    public bool isFan;
    FanDisc? disc;
    Drivetrain? drivetrain;

    protected override void OnCreated() => drivetrain = GetInParents<Drivetrain>(true);

    protected override void OnFirstFrame()
    {
        if (isFan)
            disc = new FanDisc(Object);
    }

    protected override void OnAfterFrame()
    {
        if (drivetrain == null || drivetrain!.axles == null)
            return;
        float rpm = rotationType switch
        {
            RotationTypes.EngineRPM => drivetrain.Engine.rpm,
            RotationTypes.WheelRPM => drivetrain.Differentials.averageWheelsAngularVelo
                * drivetrain.Engine.angularVelo2RPM,
            RotationTypes.DiffRPM => DifferentialRpm(drivetrain),
            _ => DifferentialRpm(drivetrain)
                * (drivetrain.Gearbox.lowGearEngaged ? drivetrain.Gearbox.lowGearRatioMult : 1),
        };
        Vector3 way = rotationAxis switch
        {
            Axes.X => Vector3.UnitX,
            Axes.Y => Vector3.UnitY,
            _ => Vector3.UnitZ,
        };
        disc?.SetSpeed(rpm);
        Object.Rotate(way, Clock.Delta * rpm * 6);
    }

    float DifferentialRpm(Drivetrain d)
    {
        Game.Axle driven = axle == Axle.Front ? d.axles!.frontAxle : d.axles!.rearAxle;
        return driven.leftWheel == null
            ? 0
            : driven.leftWheel!.angularVelocity
                * d.Engine.angularVelo2RPM
                * d.Gearbox.finalDriveRatio;
    }
}
