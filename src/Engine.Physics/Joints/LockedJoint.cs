namespace Vostrane.Engine;

/// <summary>Holds two bodies together with their anchors on one another and their axes as at the start.</summary>
public sealed class LockedJoint : Joint;
