namespace Vostrane.Engine;

/// <summary>A rigid connection of two bodies, in the pose that they have at the start.</summary>
public sealed class FixedJoint : Joint
{
    private protected override void Build() => MakeWeld();
}
