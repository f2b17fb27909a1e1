namespace Vostrane.Game;

/// <summary>Turns what a driver wants into pedals, steering and gears, with the driving aids.</summary>
[Order(-50)]
public abstract partial class CarController : Component
{
    public float throttle;
    public float brake;

    /// <summary>-1 left to 1 right.</summary>
    public float steering;
    public float throttleInput;
    public float brakeInput;
    public float steerInput;
    public float handbrakeInput;
    public float clutchInput;

    /// <summary>Steers by braking the tracks of one side.</summary>
    public bool tankSteer;

    public abstract void GetInput(
        out float throttleInput,
        out float brakeInput,
        out float steerInput,
        out float handbrakeInput,
        out float clutchInput,
        out bool startEngineInput,
        out int targetGear
    );
}
