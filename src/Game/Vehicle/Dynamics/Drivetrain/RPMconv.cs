/*
 * Turns the object about X by the engine's share of its top speed, measured from the angles stored
 * on the first frame.
 */
namespace Vostrane.Game;

/// <summary>A needle that stands at the engine's speed.</summary>
public class RPMconv : BaseComponent
{
    /// <summary>Degrees from rest to the red line.</summary>
    const float Travel = 220;

    Vector3 lRot;
    float inputRPM;
    float finRPM;
    public float maxRPM;
    public float minRPM;
    public Drivetrain? drivetrain { get; private set; }

    protected override void OnFirstFrame() => lRot = Object.EulerAngles;

    protected override void OnFrame()
    {
        if (drivetrain == null)
            return;
        (maxRPM, minRPM, inputRPM) = (
            drivetrain!.Engine.maxRPM,
            drivetrain.Engine.minRPM,
            drivetrain.Engine.rpm
        );
        // A maximum of zero leaves the needle at rest instead of dividing by it.
        finRPM = maxRPM > 0 ? inputRPM / maxRPM : 0;
        // Starts from the stored angles, so turns don't add up over frames; half of maxRPM gives
        // 220 * 0.5 = 110 degrees.
        Object.LocalEulerAngles = lRot - new Vector3(Travel * finRPM, 0, 0);
    }
}
