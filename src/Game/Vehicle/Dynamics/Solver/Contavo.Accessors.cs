/*
 * Gives access to a wheel's settings and to the results of its last physics step, by reading and
 * writing the state that Step works on. Much of this state has two names: the overridden
 * properties, which often limit what is written, and a second set for the game's own parts, which
 * mostly stores it unchecked. Nothing is simulated here, so forces, load and slip only answer to a
 * new setting in a later step.
 */
namespace Vostrane.Game;

public partial class Contavo
{
    public override float MotorTorque
    {
        get => motorTorque;
        set => motorTorque = value;
    }
    public override float BrakeTorque
    {
        get => brakeTorque;
        set => brakeTorque = value;
    }
    public override float CounterTorque => counterTorque;
    public override float RollingResistanceTorque
    {
        get => rollingResistanceTorque;
        set => rollingResistanceTorque = MathF.Max(value, 0);
    }
    public override float SteerAngle
    {
        get => steerAngle;
        set => steerAngle = value;
    }
    /// <summary>
    /// The update after the assignment also renews the inertia. Radius and Width run the same
    /// update, so assign Inertia after these three, or its value can be lost.
    /// </summary>
    public override float Mass
    {
        get => wheel.mass;
        set
        {
            wheel.mass = MathF.Max(value, 0);
            wheel.UpdatePhysicalProperties();
        }
    }
    public override float Radius
    {
        get => wheel.radius;
        set
        {
            wheel.radius = value;
            wheel.UpdatePhysicalProperties();
        }
    }
    public override float Width
    {
        get => wheel.width;
        set
        {
            wheel.width = value;
            wheel.UpdatePhysicalProperties();
        }
    }
    public override float Inertia
    {
        get => wheel.inertia;
        set => wheel.inertia = MathF.Max(value, 0);
    }
    public override float RPM => wheel.rpm;
    public override float AngularVelocity => wheel.angularVelocity;
    public override Vector3 WheelPosition => wheel.worldPosition;
    /// <summary>
    /// Spring and damper force together, never below 0. It is 0 in the air, and loadRating for a
    /// grounded wheel whose spring has no length.
    /// </summary>
    public override float Load => load;
    public override float MaxLoad
    {
        get => loadRating;
        set => loadRating = MathF.Max(value, 0);
    }
    public override bool IsGrounded => _isGrounded;
    public override float Damage
    {
        get => _damage;
        set => _damage = Maths.Clamp01(value);
    }
    public override float Camber
    {
        get => camber;
        set => camber = Math.Clamp(value, -16, 16);
    }
    public override float SpringMaxLength
    {
        get => spring.maxLength;
        set => spring.maxLength = MathF.Max(value, 0);
    }
    public override float SpringMaxForce
    {
        get => spring.maxForce;
        set => spring.maxForce = MathF.Max(value, 0);
    }
    public override float SpringForce => spring.force;
    public override float SpringLength => spring.length;
    /// <summary>
    /// Worked out from the present maxLength, so a new one counts at once. A maximum of 0.4 and a
    /// length of 0.1 give 0.75. Without travel the result is 1, which avoids dividing by 0.
    /// </summary>
    public override float SpringCompression =>
        spring.maxLength == 0 ? 1 : (spring.maxLength - spring.length) / spring.maxLength;
    public override float DamperBumpRate
    {
        get => damper.bumpRate;
        set => damper.bumpRate = MathF.Max(value, 0);
    }
    public override float DamperReboundRate
    {
        get => damper.reboundRate;
        set => damper.reboundRate = MathF.Max(value, 0);
    }
    public override float DamperForce => damper.force;
    public override FrictionPreset FrictionPreset
    {
        get => activeFrictionPreset;
        set => activeFrictionPreset = value;
    }
    public override float LongitudinalFrictionGrip
    {
        get => forwardFriction.grip;
        set => forwardFriction.grip = MathF.Max(value, 0);
    }
    public override float LongitudinalFrictionStiffness
    {
        get => forwardFriction.stiffness;
        set => forwardFriction.stiffness = MathF.Max(value, 0);
    }
    public override float LateralFrictionGrip
    {
        get => sideFriction.grip;
        set => sideFriction.grip = MathF.Max(value, 0);
    }
    public override float LateralFrictionStiffness
    {
        get => sideFriction.stiffness;
        set => sideFriction.stiffness = MathF.Max(value, 0);
    }
    public override float ForceApplicationPointDistance
    {
        get => forceApplicationPointDistance;
        set => forceApplicationPointDistance = value;
    }
    /// <summary>
    /// Negative when the tyre outruns the ground while driving forwards. At 10 m/s with the tread
    /// at 12 m/s, (10 - 12) / 10 = -0.2, which the load factor of 0.8 at half load turns into
    /// -0.16.
    /// </summary>
    public override float LongitudinalSlip => forwardFriction.slip;
    public override float LongitudinalSpeed => forwardFriction.speed;
    public override float LateralSlip => sideFriction.slip;
    public override float LateralSpeed => sideFriction.speed;
    public override float FrictionCircleShape
    {
        get => frictionCircleShape;
        set => frictionCircleShape = MathF.Max(value, 0);
    }
    public override float FrictionCircleStrength
    {
        get => frictionCircleStrength;
        set => frictionCircleStrength = MathF.Max(value, 0);
    }
    public override Vector3 HitPoint => _isGrounded ? wheelHit.point : Vector3.Zero;
    public override Vector3 HitNormal => _isGrounded ? wheelHit.normal : Vector3.Zero;
    /// <summary>
    /// Not tied to _isGrounded like the point and normal above, so it can still name a collider
    /// when the spring has reached its full length and the wheel counts as airborne.
    /// </summary>
    public override Collider? HitCollider => wheelHit.collider;
    public override GameObject? WheelVisual
    {
        get => wheel.visual;
        set => wheel.visual = value;
    }
    public override GameObject? NonRotatingVisual
    {
        get => wheel.nonRotatingVisual;
        set => wheel.nonRotatingVisual = value;
    }
    public override RigidBody? ParentRigidbody => targetRigidbody;
    public override bool AutoSimulate
    {
        get => _autoSimulate;
        set => _autoSimulate = value;
    }

    /// <summary>
    /// Only warns and corrects nothing. A spring length of 0 passes, as the step treats such a
    /// wheel as fully compressed; a radius of 0 doesn't, as UpdateFriction divides by it.
    /// </summary>
    public override void Validate()
    {
        if (targetRigidbody == null)
            Log.Warning($"{Name}: no body above the wheel");
        if (spring.maxLength < 0 || wheel.radius <= 0 || wheel.width <= 0)
            Log.Warning($"{Name}: a wheel needs a radius, a width and a spring");
    }

    // The names under which the game's own parts know the same values.
    public bool isGrounded => _isGrounded;
    public Curve? springCurve
    {
        get => spring.forceCurve;
        set => spring.forceCurve = value;
    }
    public Curve? DamperBumpCurve
    {
        get => damper.curve;
        set => damper.curve = value;
    }
    /// <summary>
    /// Shares damper.curve with DamperBumpCurve, so assigning either one replaces the curve for
    /// both.
    /// </summary>
    public Curve? DamperReboundCurve
    {
        get => damper.curve;
        set => damper.curve = value;
    }

    /// <summary>1 fully extended, 0 fully compressed.</summary>
    public float springCompression => 1 - spring.compression;
    /// <summary>
    /// The spring's greatest length, whereas SpringLength is the present one. Unlike
    /// SpringMaxLength, this stores negative values too.
    /// </summary>
    public float springLength
    {
        get => spring.maxLength;
        set => spring.maxLength = value;
    }
    public float springTravel => spring.length;
    public float springMaximumForce
    {
        get => spring.maxForce;
        set => spring.maxForce = value;
    }
    /// <summary>
    /// The spring's part alone; Load also counts the damper. UpdateSpringAndDamper overwrites an
    /// assigned value.
    /// </summary>
    public float suspensionForce
    {
        get => spring.force;
        set => spring.force = value;
    }
    public float damperBumpForce
    {
        get => damper.bumpRate;
        set => damper.bumpRate = value;
    }
    public float damperReboundForce
    {
        get => damper.reboundRate;
        set => damper.reboundRate = value;
    }
    public float rpm => RPM;
    /// <summary>
    /// UpdateFriction starts from a spin assigned between steps. Step notes the spin before that,
    /// so the jump itself puts no reaction torque on the body.
    /// </summary>
    public float angularVelocity
    {
        get => wheel.angularVelocity;
        set => wheel.angularVelocity = value;
    }
    public float radius
    {
        get => Radius;
        set => Radius = value;
    }
    public float width
    {
        get => Width;
        set => Width = value;
    }

    /// <summary>Leaves the inertia as it is, unlike <see cref="Mass"/>.</summary>
    public float mass
    {
        get => wheel.mass;
        set => wheel.mass = value;
    }
    /// <summary>
    /// Relative to the body under the wheel, if there is one. UpdateSpringAndDamper runs before
    /// UpdateHitVariables renews this, so its depenetration force uses an earlier step's value.
    /// </summary>
    public Vector3 pointVelocity
    {
        get => _hitContactVelocity;
        set => _hitContactVelocity = value;
    }
    public float powertrainCounterTorque
    {
        get => counterTorque;
        set => counterTorque = value;
    }
    public float squat
    {
        get => antiSquat;
        set => antiSquat = value;
    }
    /// <summary>
    /// True is stored as 0.5, which passes the test against 0.44. ApplyForceToHitBody only asks
    /// this yes or no and applies a fixed half of the force, so scales of 0.5 and 0.6 act alike
    /// there.
    /// </summary>
    public bool applyForceToOthers
    {
        get => otherBodyForceScale > 0.44f;
        set => otherBodyForceScale = value ? 0.5f : 0;
    }
}
