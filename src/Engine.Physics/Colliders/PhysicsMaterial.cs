namespace Vostrane.Engine;

/// <summary>Friction and bounciness of a surface.</summary>
public sealed class PhysicsMaterial : Asset
{
    public static readonly PhysicsMaterial Default = new() { Name = "Default" };

    /// <summary>
    /// Friction coefficient of the surface. It also applies to objects at rest, as there is no separate one for them.
    /// </summary>
    public float DynamicFriction { get; set; } = 0.6f;

    /// <summary>How much an object bounces back: 0 not at all, 1 with its full speed.</summary>
    public float Bounciness { get; set; }

    public Combine FrictionCombine { get; set; }
    public Combine BounceCombine { get; set; }
}
