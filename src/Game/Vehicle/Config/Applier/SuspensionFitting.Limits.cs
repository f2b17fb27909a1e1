using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;

namespace Vostrane.Game;

public sealed partial class SuspensionFitting
{
    // Limits of the suspension settings, with one value for each setting. The arrays with min and max are the ends of the
    // workshop's slider; those with low and high are the range that the upgrade level allows.
    public float[] minSuspensionSetupValues { get; private set; } = new float[15];
    public float[] maxSuspensionSetupValues { get; private set; } = new float[15];
    public float[] lowSuspensionSetupLimits { get; private set; } = new float[15];
    public float[] highSuspensionSetupLimits { get; private set; } = new float[15];

    public void RefreshMinMaxSuspensionValues()
    {
        StockSpec stock = upgrader.Stock;
        AxleSpec front = stock.Front;
        Set(SpringLength, 0.025f, Math.Clamp(front.suspensionTravel * 3.7f, 0, 2));
        Set(
            SpringStiffness,
            MathF.Max(stock.LeastSpringRate, 0.2f * front.suspensionRate),
            4 * front.suspensionRate
        );
        Set(ShockBump, 0.055f * front.bumpRate, 4 * front.bumpRate);
        Set(ShockRebound, 0.055f * front.bumpRate, 4 * front.bumpRate);
        Set(SpringProg, -1, 1);
        Set(ShockProg, -1, 1);
        Set(Portals, 0, 1);
        Set(TrackW, -0.4f, 0.45f);
        Set(Stretch, -0.3f, 0.9f);
        Set(SwayB, 0, stock.Mass / upgrader.Wheels.Length * 10);
        Set(Camber, -15, 15);

        void Set(DefaultAttachmentData.SuspensionSetupCategories category, float min, float max) =>
            (minSuspensionSetupValues[(int)category], maxSuspensionSetupValues[(int)category]) = (
                min,
                max
            );
    }

    public void CalcSuspensionLowHighLimits()
    {
        float s = upgrader.SuspUpgradeLevel / 5f;
        (float open, float later, float last) = (
            Maths.Clamp01(s),
            MathF.Min(s * s, 1),
            Maths.Clamp01(s * s * s)
        );
        float[] min = minSuspensionSetupValues;
        float[] max = maxSuspensionSetupValues;
        float[] low = lowSuspensionSetupLimits;
        float[] high = highSuspensionSetupLimits;
        From(SpringLength, upgrader.Stock.Front.suspensionTravel, later);
        From(SpringStiffness, upgrader.Stock.Front.suspensionRate, later);
        From(ShockBump, upgrader.Stock.Front.bumpRate, last);
        From(ShockRebound, upgrader.Stock.Front.reboundRate, last);
        From(SwayB, upgrader.Stock.Front.antiRollBarRate, later);
        low[(int)SwayB] = low[(int)Portals] = high[(int)Portals] = 0;
        foreach (var category in (ReadOnlySpan<int>)[2, 5, 7, 8, 10])
            (low[category], high[category]) = (later * min[category], later * max[category]);
        float floor = LeastDamping(low[(int)ShockBump], high[(int)ShockBump]);
        low[(int)ShockBump] = MathF.Max(low[(int)ShockBump], floor);
        low[(int)ShockRebound] = MathF.Max(low[(int)ShockRebound], floor);

        void From(DefaultAttachmentData.SuspensionSetupCategories c, float stock, float up)
        {
            low[(int)c] = stock + open * (min[(int)c] - stock);
            high[(int)c] = stock + up * (max[(int)c] - stock);
        }
    }

    /// <summary>Returns the longest suspension travel in metres that an upgrade level of the suspension allows.</summary>
    public float LongestTravel(int level)
    {
        float stock = upgrader.Stock.Front.suspensionTravel;
        float share = MathF.Min(level * level / 25f, 1);
        return stock + share * (maxSuspensionSetupValues[(int)SpringLength] - stock);
    }

    /// <summary>
    /// Returns the lowest damping that can be set in the workshop; stiffer springs need more. <c>bump</c> and <c>highest</c>
    /// are the lowest and the highest damping that the suspension's upgrade level allows.
    /// </summary>
    float LeastDamping(float bump, float highest)
    {
        if (frontSuspensionValues.Length == 0)
            return 350;
        float[] f = frontSuspensionValues;
        float[] r = rearSuspensionValues;
        float k = Math.Clamp(
            0.12f * MathF.Max(f[(int)SpringStiffness], r[(int)SpringStiffness]),
            350,
            1500
        );
        float g = Maths.Clamp01(2 * MathF.Min(f[(int)SpringLength], r[(int)SpringLength]));
        return MathF.Min(k + g * (bump - k), highest);
    }
}
