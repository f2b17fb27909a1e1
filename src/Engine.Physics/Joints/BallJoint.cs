using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Holds two anchors on one another and lets the body swing and twist about them within limits.</summary>
public sealed class BallJoint : Joint
{
    /// <summary>The twist axis in the own body's space.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitX;

    /// <summary>Degrees that the axis may lean to any side.</summary>
    public float Swing { get; set; } = 180;

    /// <summary>Degrees of turn about the axis.</summary>
    public float MinTwist { get; set; } = -180;

    public float MaxTwist { get; set; } = 180;
}
