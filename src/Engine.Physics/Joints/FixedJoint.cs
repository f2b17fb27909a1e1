namespace Vostrane.Engine;

/// <summary>Holds two bodies together as they stand when it starts.</summary>
public sealed class FixedJoint : Joint
{
    private protected override void Build() => MakeWeld();
}
