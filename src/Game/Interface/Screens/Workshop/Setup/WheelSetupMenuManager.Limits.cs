using static Vostrane.Game.WheelSetupSliders;

namespace Vostrane.Game;

public partial class WheelSetupMenuManager
{
    // The ends of each slider, and the part of it that the edited axle may use.
    float[] lowLimits = new float[Count];
    float[] highLimits = new float[Count];
    float[] minValues = new float[Count];
    float[] maxValues = new float[Count];

    /// <summary>Narrows what the wheels' level opens by what the other sizes and the suspension allow.</summary>
    void CalcLimits(bool front)
    {
        CarUpgrader upgrader = carUpgrader!;
        lowLimits = [.. upgrader.WheelFitting.lowWheelSetupLimits];
        highLimits = [.. upgrader.WheelFitting.highWheelSetupLimits];
        minValues = [.. upgrader.WheelFitting.minWheelSetupValues];
        maxValues = [.. upgrader.WheelFitting.maxWheelSetupValues];
        float[] v = Current(front);
        // A tyre has some side, and is never as wide as it is high, nor as thin as a coin.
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
