namespace Vostrane.Engine;

/// <summary>The sun or a lamp. The sun and spotlights shine along the object's z axis.</summary>
public sealed class Light : Component
{
    public enum Kind
    {
        /// <summary>A directional light; the strongest one lights the level.</summary>
        Sun,
        Spot,
        Point,
    }

    static readonly List<Light> all = [];

    [LevelValue]
    public Kind Type { get; set; } = Kind.Point;

    [LevelValue]
    public Color Colour { get; set; } = Color.White;

    [LevelValue]
    public float Intensity { get; set; } = 1;

    /// <summary>Distance in metres that a lamp's light reaches.</summary>
    [LevelValue]
    public float Range { get; set; } = 10;

    /// <summary>Width of a spotlight's cone in degrees.</summary>
    [LevelValue]
    public float Angle { get; set; } = 60;

    internal static List<Light> All => all;

    protected internal override void OnEnabled() => all.Add(this);

    protected internal override void OnDisabled() => all.Remove(this);
}
