using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

public sealed partial class WheelFitting
{
    // Ends of the workshop's wheel sliders (min and max), and the range that the wheels' upgrade level allows (low and high).
    public float[] minWheelSetupValues { get; private set; } = new float[14];
    public float[] maxWheelSetupValues { get; private set; } = new float[14];
    public float[] lowWheelSetupLimits { get; private set; } = new float[14];
    public float[] highWheelSetupLimits { get; private set; } = new float[14];

    /// <summary>
    /// Largest diameter in inches that the current suspension allows for the front tyres. <see cref="suspRearTireSizeLimit"/>
    /// is the same for the rear tyres.
    /// </summary>
    public float suspTireSizeLimit { get; private set; }
    public float suspRearTireSizeLimit { get; private set; }
    public bool tireLimitedBySusp;
    public bool tireRearLimitedBySusp;
    public float suspTireSizeMax { get; private set; }
    public float suspRearTireSizeMax { get; private set; }

    public void RefreshWheelMinMaxLimits()
    {
        (float tyre, float rim, float width) = upgrader.Stock.WheelInches;
        float narrowest = MathF.Max(width - 4, 6);
        minWheelSetupValues =
        [
            rim + 4.5f,
            rim - 1,
            narrowest,
            3,
            0,
            narrowest,
            -1,
            -1,
            -1,
            -1,
            -1,
            -1,
            -1,
            -1,
        ];
        maxWheelSetupValues =
        [
            80,
            MathF.Max(tyre, 40),
            width + 40,
            45,
            1,
            width + 40,
            1,
            1,
            1,
            1,
            1,
            1,
            1,
            2,
        ];
    }

    public void CalcWheelLowHighLimits()
    {
        float a = upgrader.WhlUpgradeLevel * 0.1f;
        float c2 = Maths.Clamp01(2 * a);
        float c3 = Maths.Clamp01(3 * a);
        float h = MathF.Min(a * a, 1);
        float[] min = minWheelSetupValues;
        float[] max = maxWheelSetupValues;
        float[] low = [.. min];
        float[] high = [.. max];
        (float tyre, float rim, float width) = upgrader.Stock.WheelInches;
        (low[0], high[0]) = (tyre + c2 * (min[0] - tyre), LargestTyre(upgrader.WhlUpgradeLevel));
        low[1] = rim + c3 * (min[1] - rim);
        high[1] = MathF.Max(MathF.Min(rim + h * (max[1] - rim), high[0] - 4), 0);
        low[2] = low[5] = width + c2 * (min[2] - width);
        high[2] = high[5] = width + h * (max[2] - width);
        (low[13], high[13]) = (-Maths.Clamp01(a), 2 * Maths.Clamp01(a));
        (lowWheelSetupLimits, highWheelSetupLimits) = (low, high);
        suspTireSizeLimit = GetTireSizeLimit(
            upgrader.SuspensionFitting.myFrontSuspension,
            out tireLimitedBySusp
        );
        suspRearTireSizeLimit = GetTireSizeLimit(
            upgrader.SuspensionFitting.myRearSuspension,
            out tireRearLimitedBySusp
        );
        suspTireSizeMax = suspRearTireSizeMax = high[0];
    }

    /// <summary>Returns the largest tyre diameter in inches that an upgrade level of the wheels allows.</summary>
    public float LargestTyre(int level)
    {
        float stock = upgrader.Stock.WheelInches.Tyre;
        return stock
            + MathF.Min(level * level / 100f, 1)
                * (maxWheelSetupValues[WheelSetupSliders.WheelRadius] - stock);
    }

    /// <summary>
    /// Returns the largest tyre diameter in inches that a type of suspension allows on this model. <c>limited</c> tells
    /// whether the workshop should name the suspension as the reason for the limit.
    /// </summary>
    float GetTireSizeLimit(SuspensionTypes type, out bool limited)
    {
        limited = !SuspensionManager.Is(type, "Monster");
        float limit =
            SuspensionManager.Is(type, "Pro") ? 50
            : SuspensionManager.Is(type, "Comp")
                ? SuspensionManager.Is(type, "HD") ? 65
                    : 55
            : SuspensionManager.Is(type, "Monster") ? 85
            : 40;
        switch (upgrader.selectedPreset?.modelId)
        {
            case LilTimmy:
                return 85;
            case 6 or 19:
                limited = false;
                return 70;
            case 18:
                return 0.7f * limit;
            case 3 or 5:
                limited = false;
                return MathF.Max(limit, 50);
            default:
                return limit;
        }
    }
}
