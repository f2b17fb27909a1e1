using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

public partial class SuspensionSetupMenuManager
{
    // Limits of the sliders, one entry for each. minValues and maxValues are a slider's ends; lowLimits and highLimits are
    // the ends of the part that is unlocked for the edited axle.
    float[] minValues = new float[Count];
    float[] maxValues = new float[Count];
    public float[] lowLimits { get; private set; } = new float[Count];
    public float[] highLimits { get; private set; } = new float[Count];

    /// <summary>The tier of a suspension: 0 stock, 1 professional, 2 competition and monster.</summary>
    int GetSuspensionTier(SuspensionTypes type) =>
        SuspensionManager.Is(type, "Monster") || SuspensionManager.Is(type, "Comp") ? 2
        : !SuspensionManager.Is(type, "Pro") ? 0
        // Model 24, a buggy, has stock axles as good as those for competition.
        : carUpgrader!.selectedPreset!.modelId == 24 ? 2
        : 1;

    /// <summary>
    /// Calculates the limits of all values for an axle: those of the vehicle's upgrade level, narrowed by the axle's type and
    /// tier.
    /// </summary>
    public void CalcLimits(bool front, CarUpgrader upgrader)
    {
        lowLimits = [.. upgrader.SuspensionFitting.lowSuspensionSetupLimits];
        highLimits = [.. upgrader.SuspensionFitting.highSuspensionSetupLimits];
        minValues = [.. upgrader.SuspensionFitting.minSuspensionSetupValues];
        maxValues = [.. upgrader.SuspensionFitting.maxSuspensionSetupValues];
        int length = (int)SuspensionSetupCategories.SpringLength;
        float stock = front
            ? upgrader.Stock.Front.suspensionTravel
            : upgrader.Stock.Rear.suspensionTravel;
        // The vehicle's limits for suspension travel are meant for its front axle. If the stock travel of the rear axle is
        // longer or shorter, the limits are scaled to match.
        float longer = stock / upgrader.Stock.Front.suspensionTravel;
        foreach (float[] ends in (float[][])[lowLimits, highLimits, minValues, maxValues])
            ends[length] *= longer;
        SuspensionTypes type = suspensionMenu.CurrentSuspension(front);
        if (SuspensionManager.Is(type, "Leaf"))
        {
            Narrow(SuspensionSetupCategories.Stretch, 0, 0.6f, 0.6f);
            lowLimits[(int)SuspensionSetupCategories.SpringProg] = 1;
            highLimits[(int)SuspensionSetupCategories.SpringProg] = 1;
            ClampValue(front, (int)SuspensionSetupCategories.Stretch);
        }
        // Moves the springs' progression into its limits, which are different for leaf springs and coilovers.
        ClampValue(front, (int)SuspensionSetupCategories.SpringProg);
        if (SuspensionManager.Is(type, "Solid"))
        {
            Narrow(SuspensionSetupCategories.Camber, 0, 0.5f, 0.5f);
            ClampValue(front, (int)SuspensionSetupCategories.Camber);
        }
        int tier = GetSuspensionTier(type);
        if (tier < 2)
            NarrowByTier(front, stock, tier == 1);
        lowLimits[length] = EvenLower.LowestOf(
            lowLimits[length],
            stock,
            minValues[length],
            (front ? upgrader.cAxles!.frontAxle : upgrader.cAxles!.rearAxle).leftWheel!.radius
                - upgrader.Stock.Wheel.radius
        );
        ClampValue(front, length);
    }

    void NarrowByTier(bool front, float travel, bool pro)
    {
        Narrow(
            SuspensionSetupCategories.SpringLength,
            travel,
            pro ? 0.1f : 0.25f,
            pro ? 0.15f : 0.35f
        );
        Narrow(SuspensionSetupCategories.TrackW, 0, pro ? 0.15f : 0.35f, pro ? 0.35f : 0.55f);
        Narrow(SuspensionSetupCategories.Stretch, 0, pro ? 0.15f : 0.35f, 0);
        ref float longest = ref highLimits[(int)SuspensionSetupCategories.Stretch];
        longest = MathF.Min(longest, pro ? 0.3f : 0.15f);
        Narrow(SuspensionSetupCategories.Camber, 0, pro ? 0.25f : 0.5f, pro ? 0.25f : 0.5f);
        ClampValue(front, (int)SuspensionSetupCategories.TrackW);
        ClampValue(front, (int)SuspensionSetupCategories.Stretch);
        ClampValue(front, (int)SuspensionSetupCategories.Camber);
    }

    /// <summary>
    /// Moves both limits of a setting towards the value <c>to</c>: the lower one by the fraction <c>lowPart</c> of its
    /// distance, the upper one by <c>highPart</c>. 1 reaches the value.
    /// </summary>
    void Narrow(SuspensionSetupCategories setting, float to, float lowPart, float highPart)
    {
        ref float low = ref lowLimits[(int)setting];
        ref float high = ref highLimits[(int)setting];
        low += (to - low) * lowPart;
        high += (to - high) * highPart;
    }

    void ClampValue(bool front, int id) =>
        Current(front)[id] = MathF.Max(
            lowLimits[id],
            MathF.Min(highLimits[id], Current(front)[id])
        );
}
