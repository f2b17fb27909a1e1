using static Vostrane.Game.WheelSetupSliders;

namespace Vostrane.Game;

public partial class WheelSetupMenuManager
{
    // Limits of the sliders, one entry for each. lowLimits and highLimits are the ends of the part that is unlocked for the
    // edited axle; minValues and maxValues are the slider's own ends.
    float[] lowLimits = new float[Count];
    float[] highLimits = new float[Count];
    float[] minValues = new float[Count];
    float[] maxValues = new float[Count];

    /// <summary>
    /// Calculates the limits of all wheel sizes: those of the upgrade level, narrowed by the other sizes and the suspension.
    /// </summary>
    void CalcLimits(bool front)
    {
        CarUpgrader upgrader = carUpgrader!;
        lowLimits = [.. upgrader.WheelFitting.lowWheelSetupLimits];
        highLimits = [.. upgrader.WheelFitting.highWheelSetupLimits];
        minValues = [.. upgrader.WheelFitting.minWheelSetupValues];
        maxValues = [.. upgrader.WheelFitting.maxWheelSetupValues];
        float[] v = Current(front);
        // Keeps sizes realistic: a tyre needs a sidewall, must be less wide than high, and can't be extremely thin.
        AtLeast(WheelRadius, v[RimRadius] * 1.13f);
        AtMost(RimRadius, v[WheelRadius] / 1.13f);
        AtMost(WheelWidth, v[WheelRadius] / 1.5f);
        AtLeast(WheelWidth, v[WheelRadius] * 0.18f);
        AtLeast(TireWidth, v[WheelRadius] * 0.18f);
        // Low tyre pressure needs a beadlock, which holds the soft tyre on its rim.
        int beadlock = front ? Build.installedFrontBeadlock : Build.installedRearBeadlock;
        lowLimits[TirePressure] = beadlock > 0 ? minValues[TirePressure] : 11;
        (float largest, bool limited) = front
            ? (upgrader.WheelFitting.suspTireSizeLimit, upgrader.WheelFitting.tireLimitedBySusp)
            : (
                upgrader.WheelFitting.suspRearTireSizeLimit,
                upgrader.WheelFitting.tireRearLimitedBySusp
            );
        highLimits[WheelRadius] = MathF.Min(
            largest,
            upgrader.WheelFitting.highWheelSetupLimits[WheelRadius]
        );
        limitedString.Object.Active =
            limited
            && largest <= upgrader.WheelFitting.suspTireSizeMax
            && v[WheelRadius] > largest - 1;
        ClampValue(front, TirePressure);
        bool alike = v[TireWidth] == v[WheelWidth];
        ClampValue(front, WheelWidth);
        if (alike)
            v[TireWidth] = v[WheelWidth];
    }

    void AtLeast(int id, float value) => lowLimits[id] = MathF.Max(lowLimits[id], value);

    void AtMost(int id, float value) => highLimits[id] = MathF.Min(highLimits[id], value);

    /// <summary>Limits the tyre's width to what the rim takes: better wheels allow narrower and wider tyres.</summary>
    void LimitTireWidth(float[] v)
    {
        float part = Maths.Clamp01(Build.wheelUpgradeLevel / 10f);
        lowLimits[TireWidth] = MathF.Max(minValues[TireWidth], v[WheelWidth] - 4 * part);
        highLimits[TireWidth] = MathF.Min(maxValues[TireWidth], v[WheelWidth] + 7 * part);
        v[TireWidth] = Kept(v[TireWidth], TireWidth);
    }

    void ClampValue(bool front, int id) => Current(front)[id] = Kept(Current(front)[id], id);

    /// <summary>Keeps a value within its limits; where they cross, the lower limit wins.</summary>
    float Kept(float value, int id) => MathF.Max(lowLimits[id], MathF.Min(highLimits[id], value));
}
