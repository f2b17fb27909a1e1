namespace Vostrane.Engine;

/// <summary>Draws two anchors onto one another and holds them there, with the bodies turned as they were at the start.</summary>
public sealed class LockedJoint : Joint
{
    private protected override void Build() => MakeWeld();
}
