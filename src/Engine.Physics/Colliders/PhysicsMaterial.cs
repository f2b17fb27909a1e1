namespace Vostrane.Engine;

/// <summary>How a surface rubs and bounces.</summary>
public sealed class PhysicsMaterial : Asset
{
    public static readonly PhysicsMaterial Default = new() { Name = "Default" };

    /// <summary>For rules that read it: the simulation holds and slows things by the dynamic one alone.</summary>
    public float StaticFriction { get; set; } = 0.6f;

    /// <summary>Holds things that rest and slows things that slide.</summary>
    public float DynamicFriction { get; set; } = 0.6f;

    /// <summary>0 none, 1 all of the speed comes back.</summary>
    public float Bounciness { get; set; }

    public Combine FrictionCombine { get; set; }
    public Combine BounceCombine { get; set; }
}
