using static Vostrane.Game.DefaultAttachmentData.SuspensionSetupCategories;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>Set-up of one axle in a build: its springs and wheels, as set with the workshop's sliders.</summary>
/// <param name="Type">The suspension type.</param>
/// <param name="Springs">Values indexed by <see cref="DefaultAttachmentData.SuspensionSetupCategories"/>.</param>
/// <param name="Wheels">Values indexed by <see cref="WheelSetupSliders"/>.</param>
/// <param name="HasBeadlock">Whether rings clamp the tyres to their rims.</param>
public readonly record struct AxleSetup(
    SuspensionTypes Type,
    float[] Springs,
    float[] Wheels,
    bool HasBeadlock
)
{
    const int LilTimmy = 25;

    public float SpringRate => Springs[(int)SpringStiffness];

    bool HasTwins => Wheels[WheelSetupSliders.Dually] > 0.95f;
    float Radius =>
        Math.Clamp(
            WheelConversion.TotalDiamInchToRadM(Wheels[WheelSetupSliders.WheelRadius]),
            0.1f,
            5
        );
    float RimRadius =>
        MathF.Min(
            MathF.Max(
                WheelConversion.TotalDiamInchToRadM(Wheels[WheelSetupSliders.RimRadius]),
                0.1f
            ),
            0.9f * Radius
        );
    float Width => WheelConversion.InchToMm(Wheels[WheelSetupSliders.WheelWidth]) * 0.001f;
    float TireWidth => WheelConversion.InchToMm(Wheels[WheelSetupSliders.TireWidth]) * 0.001f;
    float Pressure => Wheels[WheelSetupSliders.TirePressure] / 45;

    /// <summary>Weight in kilograms of one wheel with its tyre.</summary>
    public float WheelWeight(StockSpec stock)
    {
        float count = HasTwins ? 2.1f : 1;
        return 70 * 4 * Radius * Radius * Broad(Width, stock) * count
            + 25 * (Radius - RimRadius) * Broad(TireWidth, stock) * count;
    }

    /// <summary>Works out the physical values of the axle's wheels.</summary>
    /// <param name="stock">The model's stock values.</param>
    /// <param name="engineLevel">Engine level: stronger engines turn heavy front wheels more easily. Null for rear wheels.</param>
    public WheelSpec Wheel(StockSpec stock, float? engineLevel)
    {
        float width = Broad(Width, stock);
        float load =
            WheelWeight(stock)
            + (HasTwins ? 2 : 1) * width * (Radius - RimRadius) * Pressure * 1000;
        return new()
        {
            radius = Radius,
            rimRadius = RimRadius,
            width = width,
            tireWidth = Broad(TireWidth, stock),
            dually = HasTwins,
            hasBeadlock = HasBeadlock,
            fakePressureMult = Pressure,
            wheelSizeTorqueMult = engineLevel is { } level
                ? Math.Clamp(1 - 0.0005f * load / (1 + 0.05f * level), 0.01f, 1)
                : Math.Clamp(1 - 0.0005f * load, 0.1f, 1),
        };
    }

    float Broad(float metres, StockSpec stock) =>
        HasTwins && stock.Model == LilTimmy
            ? metres < 0.05f
                ? 0.04f
                : MathF.Min(metres, 1.5f) * 0.8f
            : Math.Clamp(metres, 0.05f, 1.5f);

    /// <summary>
    /// Returns the axle with the grip that upgrades add. Each level of the wheels adds about 3 % in all directions, so that
    /// the player feels what he has bought. Each level of the suspension adds as much forwards, which shortens braking: better
    /// dampers keep the tyres on the ground. Wider wheels grip better, too; for rivals the width doesn't count.
    /// </summary>
    public AxleSpec Grip(AxleSpec axle, StockSpec stock, UpgradeLevels levels, bool isRival)
    {
        float wider = isRival ? 0 : (Width / stock.Wheel.width - 1) * (HasTwins ? 1.5f : 1);
        return axle with
        {
            sidewaysGripFactor = axle.sidewaysGripFactor + 0.028f * levels.Wheels + 0.1f * wider,
            forwardGripFactor =
                axle.forwardGripFactor
                + 0.031f * levels.Wheels
                + 0.031f * levels.Suspension
                + 0.15f * wider,
        };
    }

    /// <summary>
    /// Returns the values of an axle with this set-up's springs and dampers. They get stiffer with the mass that they carry
    /// (<c>mass</c>), and the damping is never below <c>leastDamping</c>. Each level of the suspension makes the dampers 5 %
    /// stronger: the body rocks less.
    /// </summary>
    public AxleSpec Axle(AxleSpec axle, float mass, float leastDamping, int suspensionLevel) =>
        axle with
        {
            suspensionTravel = Math.Clamp(Springs[(int)SpringLength], 0.05f, 5),
            suspensionRate = SpringRate * mass,
            springProgressiveness = SuspensionFitting.IsLeaf(Type) ? 1 : Springs[(int)SpringProg],
            bumpRate =
                Firm(suspensionLevel) * MathF.Max(leastDamping, mass * Springs[(int)ShockBump]),
            reboundRate =
                Firm(suspensionLevel) * MathF.Max(leastDamping, mass * Springs[(int)ShockRebound]),
            damperProgressiveness = Springs[(int)ShockProg],
            antiRollBarRate = Springs[(int)SwayB],
            camber = Springs[(int)Camber],
        };

    static float Firm(int suspensionLevel) => 1 + 0.05f * suspensionLevel;
}
