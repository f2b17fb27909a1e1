namespace Vostrane.Game;

/// <summary>An instrument in a vehicle's cab: a needle that turns about an axis, and its lights.</summary>
public class Gauge : Component
{
    [LevelValue]
    public GameObject? Needle;

    /// <summary>Axis about which the needle turns.</summary>
    Vector3 NeedleAxle = Vector3.UnitZ;

    [LevelValue]
    public float negMaxAngle;

    [LevelValue]
    public float zeroAngle;

    [LevelValue]
    public float maxAngle;

    [LevelValue]
    public MeshRenderer? NeedleRenderer;

    [LevelValue]
    public MeshRenderer? GaugeRenderer;

    [LevelValue]
    public MeshRenderer? ShiftLightRenderer;

    // The gauge's scale, in its own unit. maxValue is the highest value. If the scale reaches below 0, negMaxValue is its
    // lowest value without the minus sign; if it begins above 0, minValue is its lowest value.
    [LevelValue]
    public float negMaxValue;

    [LevelValue]
    float maxValue = 1;

    [LevelValue]
    public float minValue;

    /// <summary>Turns the needle: 0 is the zero mark of its scale, 1 the highest value and -1 the lowest.</summary>
    void RotateNeedle(float pos)
    {
        if (Needle == null || !float.IsFinite(pos))
            return;
        // A needle stops at the end of its scale.
        pos = Math.Clamp(pos, -1, 1);
        float angle =
            pos >= 0
                ? zeroAngle + (maxAngle - zeroAngle) * pos
                : negMaxAngle + (pos + 1) * (zeroAngle - negMaxAngle);
        Needle!.LocalEulerAngles = NeedleAxle * angle;
    }

    public void RotateNeedleByValue(float val)
    {
        float from = minValue < 0.1f ? 0 : minValue;
        float span = val < 0 ? negMaxValue : maxValue - from;
        if (span != 0)
            RotateNeedle(val < 0 ? val / span : (val - from) / span);
    }

    public void SetLightColor(Color col)
    {
        Light(NeedleRenderer, 1, col);
        Light(GaugeRenderer, 0, col);
    }

    public void SetShiftLightColor(Color col) => Light(ShiftLightRenderer, 0, col);

    static void Light(MeshRenderer? part, int slot, Color col)
    {
        if (part != null && slot < part!.Materials.Count)
            part.OwnMaterial(slot).SetColor("_EmissionColor", col);
    }
}
