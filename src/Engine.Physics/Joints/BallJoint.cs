using System.Numerics;
using Jitter2.Dynamics.Constraints;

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

    private protected override void Build()
    {
        Vector3 axis = ToWorldDirection(Axis);
        MakeSocket();
        if (Swing < 180)
            Make<ConeLimit>().Initialize(axis, AngularLimit.FromDegree(0, Swing));
        if (MaxTwist - MinTwist < 360)
            Make<TwistAngle>().Initialize(axis, axis, AngularLimit.FromDegree(MinTwist, MaxTwist));
    }
}
