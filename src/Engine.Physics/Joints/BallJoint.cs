using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Vostrane.Engine;

/// <summary>A ball joint: keeps two anchors together and lets the body swing and twist about them within limits.</summary>
public sealed class BallJoint : Joint
{
    /// <summary>The axis about which the body can twist, in the space of the joint's own body.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitX;

    /// <summary>
    /// The greatest angle in degrees by which the axis may swing away from its original direction; 180 for no limit.
    /// </summary>
    public float Swing { get; set; } = 180;

    /// <summary>Least angle of twist about the axis, in degrees.</summary>
    public float MinTwist { get; set; } = -180;

    public float MaxTwist { get; set; } = 180;

    private protected override void Build()
    {
        Vector3 axis = ToWorldDirection(Axis);
        MakeSocket();
        // Make the limits hard: with the library's default softness they give way by many degrees under a tree's weight.
        if (Swing < 180)
        {
            ConeLimit swing = Make<ConeLimit>();
            swing.Initialize(axis, AngularLimit.FromDegree(0, MathF.Max(Swing, 0.1f)));
            swing.Softness = 0;
            swing.Bias = 0.3f;
        }
        if (MaxTwist - MinTwist < 360)
        {
            TwistAngle twist = Make<TwistAngle>();
            twist.Initialize(axis, axis, AngularLimit.FromDegree(MinTwist, MaxTwist));
            twist.Softness = 0;
            twist.Bias = 0.3f;
        }
    }
}
