namespace Vostrane.Engine;

/// <summary>How a surface rubs and bounces.</summary>
public sealed class PhysicsMaterial : Asset
{
    public static readonly PhysicsMaterial Default = new() { Name = "Default" };

    /// <summary>Holds things that don't slide yet.</summary>
    public float StaticFriction { get; set; } = 0.6f;

    /// <summary>Slows things that slide.</summary>
    public float DynamicFriction { get; set; } = 0.6f;

    /// <summary>0 none, 1 all of the speed comes back.</summary>
    public float Bounciness { get; set; }

    public Combine FrictionCombine { get; set; }
    public Combine BounceCombine { get; set; }
}
