using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// What happens at the moment of a collision: wheels are damaged, parts come loose, and the impact is queued to be turned
/// into a dent later.
/// </summary>
public partial class CarDamage
{
    /// <summary>Impact area on the body: front, middle or rear, then left, centre or right.</summary>
    public enum CarSectors
    {
        FL,
        FC,
        FR,
        ML,
        MR,
        RL,
        RC,
        RR,
    }

    /// <summary>
    /// Change of the vehicle's speed, in metres per second, that an impact must cause to leave a trace. Leaning on a wall or
    /// brushing a rock causes less.
    /// </summary>
    const float LeastJolt = 3;

    /// <summary>
    /// Change of the vehicle's speed, in metres per second, that counts as one hit on a part; a harder impact counts as
    /// several hits.
    /// </summary>
    const float HeavyJolt = 10;

    /// <summary>
    /// Change of the vehicle's speed, in metres per second, that wheels and suspension take without damage: stones, kerbs,
    /// embankments and small jumps cause less.
    /// </summary>
    const float Harmless = 5;

    /// <summary>Change of speed in metres a second that tears a loose part off at once, without leaving it hanging.</summary>
    const float Shattering = 35;

    /// <summary>Change of speed in metres a second above which a crash wears the nearest wheels much more.</summary>
    const float Highway = 20;

    /// <summary>
    /// Rolled: the vehicle counts as rolled over if the Y value of its upward direction is below this (1 when upright, 0 on
    /// its side). Turf: smallest fraction of an impact that the ground passes on to a vehicle that has rolled over, however
    /// soft the ground is.
    /// </summary>
    const float Rolled = 0.4f;
    const float Turf = 0.8f;

    /// <summary>Shortest time in seconds between two dents that are sent to other players.</summary>
    const float SendInterval = 0.25f;

    /// <summary>
    /// Damage factor for impacts: 0, 2 or 6 by the damage settings of the vehicle's owner, and always 6 in a mission.
    /// </summary>
    float derbyMult = 1;
    double lastSentHitTime = -1;

    /// <summary>Impulse in newton seconds of the strongest impact whose dent is still being made.</summary>
    float dentImpulse;

    /// <summary>Category and number of the part that was hit last; -1 for none.</summary>
    public (int Category, int Id) collisionAttachmentId { get; private set; } = (-1, -1);

    /// <summary>Physics steps over which the contacts of one crash are collected, as it reaches bumper, body and wheels.</summary>
    const int CrashSteps = 3;

    /// <summary>
    /// Contact of the present crash, copied because the physics engine drops its own record before the crash is judged.
    /// </summary>
    readonly record struct Blow(
        Collider Mine,
        Collider Other,
        RigidBody? OtherBody,
        ContactPoint[] Points,
        Vector3 Velocity,
        float Cos,
        float Mult,
        float Impulse
    );

    [NotCopied]
    readonly List<Blow> crash = [];

    /// <summary>Sets how much damage impacts do, by the settings of the vehicle's owner.</summary>
    void WeighBlows()
    {
        bool mech = vehicleInfo!.Health.GetMechanicalDamageAllowed();
        bool real =
            isDerbyOrCrawl && vehicleInfo.MySim()
            || vehicleInfo.Health.GetRealsiticMechanicalDamageAllowed();
        carDamageEnabled = mech;
        derbyMult =
            real ? 6
            : mech ? 2
            : 0;
    }

    void ProcessCollision(Contact collision)
    {
        WeighBlows();
        vehicleInfo!.drivetrain!.Wake();
        // Tyres are soft, so hitting one breaks nothing.
        if (!damageAllowed || collision.Other.Name.Contains("Tire"))
            return;
        float mult = Softness(collision) * Fairness(collision);
        float impulse = EstimateImpulseLikeEngine(collision, vehicleInfo.myBody) * mult;
        // An impact too weak to damage a wheel damages nothing else.
        if (impulse <= WheelHealth.Threshold)
            return;
        Vector3 way = Maths.Normal(collision.RelativeVelocity);
        Log.Detail(
            $"Collision mag {collision.Impulse.Length()}, estimate mag {impulse}, relvelMag {collision.RelativeVelocity.Length()}"
        );
        crash.Add(
            new Blow(
                collision.Mine,
                collision.Other,
                collision.OtherBody,
                collision.Points.ToArray(),
                collision.RelativeVelocity,
                MathF.Abs(Vector3.Dot(collision.Points[0].Normal, way)),
                mult,
                impulse
            )
        );
        if (crash.Count == 1)
            StartRoutine(JudgeCrash());
    }

    /// <summary>
    /// Evaluates a crash a few physics steps after it began. The order of contacts is random, so all are collected and the
    /// strongest counts.
    /// </summary>
    IEnumerator JudgeCrash()
    {
        try
        {
            for (int step = 0; step < CrashSteps; step++)
                yield return Wait.PhysicsStep;
            // While a dent is still being made, weaker impacts are ignored.
            float least = recalcQueued ? dentImpulse : 0;
            for (int i = crash.Count - 1; i >= 0; i--)
                if (crash[i].Impulse <= least || crash[i].Mine == null || crash[i].Other == null)
                    crash.RemoveAt(i);
            Judge();
        }
        finally
        {
            crash.Clear();
        }
    }

    void Judge()
    {
        foreach (Wheel wheel in vehicleInfo!.axles!.allWheels)
            Wear(wheel);
        float mass = vehicleInfo.myBody!.Mass;
        float strongest = 0;
        foreach (Blow blow in crash)
            strongest = MathF.Max(strongest, blow.Impulse);
        // Weak impacts, mostly from stones and bushes, break nothing.
        if (strongest > LeastJolt * mass)
            Break(mass);
    }

    void Break(float mass)
    {
        Blow[] hard = [.. crash.Where(b => b.Impulse > LeastJolt * mass)];
        bool bumperHit = false;
        foreach (IGrouping<Attachment?, Blow> hits in hard.GroupBy(static b => PartOf(b.Mine)))
        {
            if (hits.Key is not { } part)
                continue;
            Loosen(part, hits.MaxBy(static b => b.Impulse), mass);
            bumperHit = true;
        }
        Blow strongest = hard.MaxBy(static b => b.Impulse);
        float speed = strongest.Velocity.Length() * derbyMult * strongest.Mult;
        if (speed * strongest.Cos >= minForce)
            Dent(strongest, bumperHit);
    }

    /// <summary>Queues the impact as a dent, here and on the vehicle's copies in other players' games.</summary>
    /// <param name="bumperHit">Whether any bolt-on part was hit, not only a bumper.</param>
    void Dent(in Blow blow, bool bumperHit)
    {
        Vector3 relVelocity = blow.Velocity * blow.Mult;
        PendingHit hit = new()
        {
            localPoint = Object.InverseTransformPoint(FindMeshContactPoint(blow, false)),
            relVelocity = relVelocity,
            colRelVelocity = relVelocity * derbyMult,
            impulseMagnitude = blow.Impulse,
            cos = blow.Cos,
            derbyMult = derbyMult,
            sign = -1,
            isAttachment = collisionAttachmentId.Category != -1,
            bumperHit = bumperHit,
            attachmentId = collisionAttachmentId,
        };
        dentImpulse = blow.Impulse;
        EnqueueHit(hit);
        if (Membership.InRoom && Clock.Time > lastSentHitTime + SendInterval)
            SendHit(blow, hit);
    }

    Vector3 Size => vehicleInfo!.vCom.dimensions;

    /// <summary>
    /// Factor for the force of an impact, by what the vehicle hit: 1 for hard things, and the lower the softer the ground is.
    /// If the vehicle lies on its roof, even soft ground has a certain least value.
    /// </summary>
    float Softness(Contact collision)
    {
        if (collision.Other is not TerrainCollider ground)
            return MaterialDamageLookupSO.Ground.GetMultiplier(collision.Other.Material);
        float depth =
            SurfacePhysicMaterial.GetDeformIntensity(collision.Points[0].Point, ground.Object) / 12;
        float soft = depth < 0 ? 1 : (1 - MathF.Min(depth, 1)) * (1 - MathF.Min(depth, 1));
        return Object.Up.Y < Rolled && !IsRim(collision.Mine) ? MathF.Max(soft, Turf) : soft;
    }

    /// <summary>
    /// Difference in speed, in metres a second, at which a player's vehicle may be damaged by another one's although it stands
    /// itself.
    /// </summary>
    const float Bump = 5;

    /// <summary>
    /// Factor for the force of a blow by something that moves in a room. Outside of derby zones, it does no more damage than a
    /// vehicle can do to itself at its own speed: nobody can wreck others by ramming them, or by a trailer or stone on his rope.
    /// </summary>
    float Fairness(Contact collision)
    {
        float speed = collision.RelativeVelocity.Length();
        return
            !Membership.InRoom
            || vehicleInfo!.inDerbyZone
            || speed <= Bump
            || collision.OtherBody == null
            ? 1
            : MathF.Min((vehicleInfo.velocityMagnitude + Bump) / speed, 1);
    }

    /// <summary>
    /// Estimates the impulse from the speeds before the contact. The impulse that the physics engine applies would vary with
    /// the way in which it solves the contact.
    /// </summary>
    static float EstimateImpulseLikeEngine(Contact collision, RigidBody? selfRb)
    {
        float speed = collision.RelativeVelocity.Length();
        if (selfRb == null || collision.Points.Length == 0 || speed < 0.001f)
            return 0;
        float cos = MathF.Abs(
            Vector3.Dot(collision.Points[0].Normal, collision.RelativeVelocity / speed)
        );
        float mass = selfRb!.Mass;
        if (collision.OtherBody is { Kinematic: false } other)
            mass = mass * other.Mass / (mass + other.Mass);
        float impulse = cos * speed * mass;
        return float.IsFinite(impulse) ? impulse : 0;
    }

    /// <summary>Area of the body that a position in the vehicle's space belongs to.</summary>
    CarSectors DetermineDamageSector(Vector3 local)
    {
        Vector3 q = Maths.Normal(local / Size);
        return q.Z > 0.6f
            ? q.X < -0.15f
                ? CarSectors.FL
                : q.X > 0.15f
                    ? CarSectors.FR
                    : CarSectors.FC
            : q.Z < -0.6f
                ? q.X < -0.15f
                    ? CarSectors.RL
                    : q.X > 0.15f
                        ? CarSectors.RR
                        : CarSectors.RC
                : q.X < 0
                    ? CarSectors.ML
                    : CarSectors.MR;
    }

    static bool IsRim(Collider collider) => collider.Name.Contains("Rim");

    /// <summary>
    /// Damages a wheel by two impacts of the crash: the strongest on its rim, and the strongest on the corner of the body
    /// where the wheel is.
    /// </summary>
    void Wear(Wheel wheel)
    {
        CarSectors? corner = wheel.wheelPos switch
        {
            WheelPos.FRONT_LEFT => CarSectors.FL,
            WheelPos.FRONT_RIGHT => CarSectors.FR,
            WheelPos.REAR_LEFT => CarSectors.RL,
            WheelPos.REAR_RIGHT => CarSectors.RR,
            _ => null,
        };
        float mass = vehicleInfo!.myBody!.Mass;
        Vector3 hub = Object.InverseTransformPoint(wheel.Position);
        (float Impulse, float Speed, float Mult, float Jolt) body = default;
        (float Impulse, float Speed, float Mult, float Jolt) rim = default;
        foreach (Blow blow in crash)
        {
            float speed = blow.Velocity.Length() * derbyMult * blow.Mult;
            if (IsRim(blow.Mine))
            {
                if (
                    blow.Cos * blow.Impulse > rim.Impulse
                    && blow.Mine.GetInParents<Wheel>() == wheel
                )
                    rim = (
                        blow.Cos * blow.Impulse,
                        blow.Cos * speed,
                        blow.Mult,
                        blow.Impulse / mass
                    );
                continue;
            }
            Bounds touched = Bounds.Empty;
            foreach (ContactPoint point in blow.Points)
                touched.Include(Object.InverseTransformPoint(point.Point));
            // A wall touches the body at a few random points. So the distance to the wheel is measured from the box around
            // all of them, not from a single one.
            Vector3 nearest = Vector3.Clamp(hub, touched.Min, touched.Max);
            float near = 1 - MathF.Min(0.5f * Vector3.Distance(hub, nearest), 1);
            if (near * blow.Impulse > body.Impulse && DetermineDamageSector(nearest) == corner)
                body = (near * blow.Impulse, near * speed, blow.Mult, blow.Impulse / mass);
        }
        bool mission = isDerbyOrCrawl;
        float over = MathF.Max(body.Jolt - Highway, 0) / 5;
        if (body.Jolt > Harmless)
            wheel.Health.ProcessCollision(
                body.Impulse,
                body.Speed,
                MathF.Max(body.Mult, 0.1f) * 0.15f * (1 + over * over) * Harm(body.Jolt),
                0.7f,
                mission ? 0.06f : 0.1f
            );
        if (rim.Jolt > Harmless)
            wheel.Health.ProcessCollision(
                rim.Impulse,
                rim.Speed,
                MathF.Max(rim.Mult, 0.1f) * Harm(rim.Jolt),
                1,
                mission ? 0.06f : 1.6f
            );
    }

    /// <summary>Share of an impact's damage that is left to wheels and suspension, given the change of speed that it causes.</summary>
    static float Harm(float jolt) => 1 - Harmless / jolt;

    static Attachment? PartOf(Collider collider) => collider.GetInParents<Attachment>();

    /// <summary>Loosens the part that was hit; a harder impact loosens it more.</summary>
    void Loosen(Attachment part, in Blow blow, float mass)
    {
        part.Damage(blow.Impulse);
        Vector3 local = Object.InverseTransformPoint(blow.Points[0].Point);
        for (float left = blow.Impulse / mass; left > 0; left -= HeavyJolt)
            part.Detach(local, blow.Mine);
        if (part.detached && blow.Impulse > Shattering * mass)
            part.TearOff();
        if (!DetachedAttachments.Contains(part))
            DetachedAttachments.Add(part);
        collisionAttachmentId = ((int)part.myCategory, part.thisAttachmentInfo.attachmentID);
    }
}
