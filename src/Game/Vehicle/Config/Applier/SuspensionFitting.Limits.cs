using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;

namespace Vostrane.Game;

public sealed partial class SuspensionFitting
{
    // The ends of the workshop's sliders, and the part of them that the suspension's level opens.
    public float[] minSuspensionSetupValues { get; private set; } = new float[15];
    public float[] maxSuspensionSetupValues { get; private set; } = new float[15];
    public float[] lowSuspensionSetupLimits { get; private set; } = new float[15];
    public float[] highSuspensionSetupLimits { get; private set; } = new float[15];

    // Values of the model's designer.
    public bool clampStiffnessHigh { get; private set; }
    public bool hasSuspensionLimits { get; private set; }
    float lowerSpringRateLimit = 500;
    float higherSpringRateLimit = 50000;
    float lowerDampeningLimit = 500;
    float higherDampeningLimit = 5000;
    public float lowerSwayBarLimit { get; private set; }
    float higherSwayBarLimit = 2000;

    /// <summary>The softest spring that still carries the vehicle.</summary>
    float LeastSpringRate =>
        upgrader.defaultMass / (upgrader.cAxles!.allWheels.Length * 0.125f) * 2.75f;

    public void RefreshMinMaxSuspensionValues()
    {
        float shortest = 1 - 1.2f * upgrader.springLengthMult * upgrader.negativeRideHeightMult;
        Set(
            SpringLength,
            (shortest < 0 ? 0.025f : shortest) * upgrader.defaultFrontSuspensionTravel,
            Math.Clamp(
                upgrader.defaultFrontSuspensionTravel * (1 + 2.7f * upgrader.springLengthMult),
                0,
                2
            )
        );
        bool limits = hasSuspensionLimits;
        Set(
            SpringStiffness,
            limits
                ? lowerSpringRateLimit
                : MathF.Max(LeastSpringRate, 0.2f * upgrader.defaultFrontSuspensionRate),
            limits ? higherSpringRateLimit : 4 * upgrader.defaultFrontSuspensionRate
        );
        float softest = limits
            ? lowerDampeningLimit
            : 0.055f * upgrader.defaultFrontSuspensionBumpRate;
        float hardest = limits ? higherDampeningLimit : 4 * upgrader.defaultFrontSuspensionBumpRate;
        Set(ShockBump, softest, hardest);
        Set(ShockRebound, softest, hardest);
        Set(SpringProg, -1, 1);
        Set(ShockProg, -1, 1);
        Set(Portals, 0, 1);
        Set(TrackW, -0.4f, 0.45f);
        Set(Stretch, -0.3f, 0.9f);
        Set(
            SwayB,
            limits ? lowerSwayBarLimit : 0,
            limits
                ? higherSwayBarLimit
                : upgrader.defaultMass / upgrader.cAxles!.allWheels.Length * 10
        );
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
        From(SpringLength, upgrader.defaultFrontSuspensionTravel, later);
        From(SpringStiffness, upgrader.defaultFrontSuspensionRate, later);
        From(ShockBump, upgrader.defaultFrontSuspensionBumpRate, last);
        From(ShockRebound, upgrader.defaultFrontSuspensionReboundRate, last);
        From(SwayB, upgrader.defaultFrontARBRate, later);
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

    /// <summary>Metres of travel that a level of the suspension allows.</summary>
    public float LongestTravel(int level)
    {
        float stock = upgrader.defaultFrontSuspensionTravel;
        float share = MathF.Min(level * level / 25f, 1);
        return stock + share * (maxSuspensionSetupValues[(int)SpringLength] - stock);
    }

    /// <summary>Stiff springs need dampers that can hold them.</summary>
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
