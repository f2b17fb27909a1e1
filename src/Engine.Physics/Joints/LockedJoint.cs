namespace Vostrane.Engine;

/// <summary>
/// Pulls two anchors together and holds them there. The bodies keep the rotation relative to each other that they had at the
/// start.
/// </summary>
public sealed class LockedJoint : Joint
{
    private protected override void Build() => MakeWeld();
}
