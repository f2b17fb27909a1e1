namespace Vostrane.Game;

/// <summary>
/// Size of a wheel and air pressure of its tyre. The values of an object never change: a vehicle that gets other wheels gets
/// a new object.
/// </summary>
public sealed record WheelSpec
{
    // Radius of the wheel with its tyre, and radius of the rim, in metres.
    public float radius { get; init; } = 0.34f;
    public float rimRadius { get; init; }

    /// <summary>Width of the rim in metres.</summary>
    public float width { get; init; } = 0.2f;
    public float tireWidth { get; init; } = 0.2f;

    /// <summary>Whether this is a dual wheel: two tyres side by side.</summary>
    public bool dually { get; init; }

    /// <summary>Whether the tyre is clamped to the rim, so that it stays on even with little air.</summary>
    public bool hasBeadlock { get; init; }

    /// <summary>Air pressure of the tyre: 0 flat, 1 full.</summary>
    public float fakePressureMult { get; init; } = 1;

    /// <summary>
    /// The wheel's rolling resistance is divided by this value. It is 1 for the lightest wheels and smaller for heavier ones,
    /// which therefore roll less easily.
    /// </summary>
    public float wheelSizeTorqueMult { get; init; } = 1;

    /// <summary>Returns this wheel with the values from a set-up file.</summary>
    public WheelSpec With(SetupText text, string section) =>
        this with
        {
            radius = text.Number(section, "radius", radius),
            rimRadius = text.Number(section, "rimRadius", rimRadius),
            width = text.Number(section, "width", width),
        };
}
