using System.Numerics;

namespace Vostrane.Engine;

/// <summary>A flat water surface around its object's place, turned with it. The deeper the ground below, the darker.</summary>
public sealed class WaterSurface : Component
{
    /// <summary>Metres along x and z.</summary>
    public Vector2 Size { get; set; } = new(20, 20);

    public Color Shallow { get; set; } = new(0.32f, 0.38f, 0.3f);
    public Color Deep { get; set; } = new(0.05f, 0.1f, 0.1f);

    /// <summary>Metres at which the ground below is hardly seen.</summary>
    public float Clarity { get; set; } = 2.5f;

    /// <summary>Height of the small waves, 0 to 1.</summary>
    public float Waves { get; set; } = 0.35f;
}
