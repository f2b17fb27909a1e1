/*
 * Defines the contract between a vehicle and the ground contact of one wheel: torques, steering,
 * spring, damper and friction settings go in through writable properties, and load, slip, speeds
 * and contact data come out through read-only ones. It keeps no state of its own, so a subclass
 * must supply the storage and the physics behind Step. Only the slip measures are worked out here,
 * from the raw slip that the subclass reports.
 */
namespace Vostrane.Game;

/// <summary>What a wheel's ground contact offers to the rest of a vehicle.</summary>
public abstract class WheelInterface : Component
{
    public abstract float MotorTorque { get; set; }
    public abstract float BrakeTorque { get; set; }

    /// <summary>What the ground gives back to the drivetrain.</summary>
    public abstract float CounterTorque { get; }
    public abstract float RollingResistanceTorque { get; set; }

    /// <summary>Degrees, positive to the right.</summary>
    public abstract float SteerAngle { get; set; }
    public abstract float Mass { get; set; }
    public abstract float Radius { get; set; }
    public abstract float Width { get; set; }
    public abstract float Inertia { get; set; }
    public abstract float RPM { get; }
    public abstract float AngularVelocity { get; }
    public abstract Vector3 WheelPosition { get; }

    /// <summary>Newtons on the spring and damper.</summary>
    public abstract float Load { get; }
    public abstract float MaxLoad { get; set; }
    public abstract bool IsGrounded { get; }

    /// <summary>0 whole, 1 ruined.</summary>
    public abstract float Damage { get; set; }
    public abstract float Camber { get; set; }
    public abstract float SpringMaxLength { get; set; }
    public abstract float SpringMaxForce { get; set; }
    public abstract float SpringForce { get; }
    public abstract float SpringLength { get; }
    public abstract float SpringCompression { get; }
    public abstract float DamperBumpRate { get; set; }
    public abstract float DamperReboundRate { get; set; }
    public abstract float DamperForce { get; }
    public abstract FrictionPreset FrictionPreset { get; set; }
    public abstract float LongitudinalFrictionGrip { get; set; }
    public abstract float LongitudinalFrictionStiffness { get; set; }
    public abstract float LateralFrictionGrip { get; set; }
    public abstract float LateralFrictionStiffness { get; set; }
    public abstract float ForceApplicationPointDistance { get; set; }
    public abstract float LongitudinalSlip { get; }
    public abstract float LongitudinalSpeed { get; }
    /// <summary>
    /// Builds on the normalized slip, so overriding that property also changes this result. The
    /// limit itself doesn't count: 0.35 is no skid yet, 0.36 is.
    /// </summary>
    public virtual bool IsSkiddingLongitudinally => NormalizedLongitudinalSlip > 0.35f;
    /// <summary>
    /// Drops the sign, so a slip of -0.5 gives 0.5, and caps the result, so a slip of 3 gives 1.
    /// Read LongitudinalSlip where the direction matters.
    /// </summary>
    public virtual float NormalizedLongitudinalSlip => Maths.Clamp01(MathF.Abs(LongitudinalSlip));
    public abstract float LateralSlip { get; }
    public abstract float LateralSpeed { get; }
    public virtual bool IsSkiddingLaterally => NormalizedLateralSlip > 0.35f;
    /// <summary>
    /// Slip to either side gives the same value: -0.4 and 0.4 both become 0.4, which is above the
    /// skid limit.
    /// </summary>
    public virtual float NormalizedLateralSlip => Maths.Clamp01(MathF.Abs(LateralSlip));
    public abstract float FrictionCircleShape { get; set; }
    public abstract float FrictionCircleStrength { get; set; }
    /// <summary>
    /// A plain vector can't be null, so its value alone doesn't tell whether there is contact;
    /// IsGrounded does.
    /// </summary>
    public abstract Vector3 HitPoint { get; }
    public abstract Vector3 HitNormal { get; }
    /// <summary>
    /// Can be null, so check it before use.
    /// </summary>
    public abstract Collider? HitCollider { get; }
    public abstract GameObject? WheelVisual { get; set; }
    public abstract GameObject? NonRotatingVisual { get; set; }
    public abstract RigidBody? ParentRigidbody { get; }
    public abstract bool AutoSimulate { get; set; }

    /// <summary>One physics step.</summary>
    public abstract void Step();

    /// <summary>Warns about a set-up that can't work.</summary>
    public abstract void Validate();
}
