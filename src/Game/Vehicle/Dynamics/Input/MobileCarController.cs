namespace Vostrane.Game;

/// <summary>The player's own controls.</summary>
public partial class MobileCarController : CarController
{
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
        (throttleInput, brakeInput, steerInput, handbrakeInput) = (0, 0, 0, 0);
        (clutchInput, startEngineInput, targetGear) = (0, false, 0);
    }
}
