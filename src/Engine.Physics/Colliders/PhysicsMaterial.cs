namespace Vostrane.Engine;

/// <summary>Friction and bounciness of a surface.</summary>
public sealed class PhysicsMaterial : Asset
{
    public static readonly PhysicsMaterial Default = new() { Name = "Default" };

    /// <summary>Friction, for things at rest as well as sliding ones.</summary>
    public float DynamicFriction { get; set; } = 0.6f;

    /// <summary>0 none, 1 all of the speed comes back.</summary>
    public float Bounciness { get; set; }

    public Combine FrictionCombine { get; set; }
    public Combine BounceCombine { get; set; }
}
