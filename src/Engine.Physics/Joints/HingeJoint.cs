using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Vostrane.Engine;

/// <summary>A hinge: lets a body turn about one axis, as a door does.</summary>
public sealed class HingeJoint : Joint
{
    [NotCopied]
    HingeAngle? hinge;

    [NotCopied]
    TwistServo? spring;

    float minAngle = -180;
    float maxAngle = 180;
    float stiffness;
    float damping;

    /// <summary>The hinge's axis in the space of its own body.</summary>
    public Vector3 Axis { get; set; } = Vector3.UnitX;

    /// <summary>Least angle of the hinge in degrees, from its pose at the start.</summary>
    public float MinAngle
    {
        get => minAngle;
        set => Set(ref minAngle, value);
    }

    public float MaxAngle
    {
        get => maxAngle;
        set => Set(ref maxAngle, value);
    }

    /// <summary>Strength of the spring that turns the hinge back to its pose at the start, in newton metres per degree.</summary>
    public float Spring
    {
        get => stiffness;
        set => Set(ref stiffness, value);
    }

    /// <summary>Strength of the hinge's damper, in newton metres for each degree per second.</summary>
    public float Damper
    {
        get => damping;
        set => Set(ref damping, value);
    }

    /// <summary>The hinge's present angle in degrees, from its pose at the start.</summary>
    public float Angle => hinge is { IsValid: true } ? (float)hinge.Angle * Angles.ToDegrees : 0;

    private protected override void Build()
    {
        Vector3 axis = ToWorldDirection(Axis);
        MakeSocket();
        hinge = Make<HingeAngle>();
        hinge.Initialize(axis, AngularLimit.Full);
        hinge.Softness = 0;
        hinge.Bias = 0.5f;
        hinge.LimitSoftness = 0;
        hinge.LimitBias = 0.3f;
        spring = Make<TwistServo>();
        spring.Initialize(axis);
        spring.MaximumTorque = float.MaxValue;
    }

    private protected override void Tune(float seconds)
    {
        hinge!.Limit =
            MaxAngle - MinAngle >= 360
                ? AngularLimit.Full
                : AngularLimit.FromDegree(MinAngle, MaxAngle);
        float perRadian = MathF.Max(Spring, 0) * Angles.ToDegrees;
        float resistance = MathF.Max(Damper, 0) * Angles.ToDegrees + seconds * perRadian;
        spring!.IsEnabled = resistance > 0;
        if (resistance <= 0)
            return;
        spring.Softness = 1 / resistance;
        spring.Bias = seconds * perRadian / resistance;
    }
}
