namespace Vostrane.Game;

/// <summary>Size of a wheel, and the air in its tyre. Nobody changes it: another set of wheels brings another one.</summary>
public sealed record WheelSpec
{
    // Sizes in metres.
    public float radius { get; init; } = 0.34f;
    public float rimRadius { get; init; }

    /// <summary>Width of the rim.</summary>
    public float width { get; init; } = 0.2f;
    public float tireWidth { get; init; } = 0.2f;

    /// <summary>Dual wheel: two tyres side by side.</summary>
    public bool dually { get; init; }

    /// <summary>The tyre is clamped to the rim, and holds on it with little air.</summary>
    public bool hasBeadlock { get; init; }

    /// <summary>0 flat, 1 full.</summary>
    public float fakePressureMult { get; init; } = 1;

    /// <summary>Share of the drive that the wheel's own weight leaves.</summary>
    public float wheelSizeTorqueMult { get; init; } = 1;

    /// <summary>The wheel as a set-up text describes it.</summary>
    public WheelSpec With(SetupText text, string section) =>
        this with
        {
            radius = text.Number(section, "radius", radius),
            rimRadius = text.Number(section, "rimRadius", rimRadius),
            width = text.Number(section, "width", width),
        };
}
