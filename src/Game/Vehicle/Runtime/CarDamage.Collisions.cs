namespace Vostrane.Game;

/// <summary>What a blow does at once: it reaches wheels and parts, and waits to become a dent.</summary>
public partial class CarDamage
{
    /// <summary>Where on the body a blow lands: front, middle or rear, then left, centre or right.</summary>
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

    /// <summary>Metres per second that a blow takes off the vehicle's speed. Less leaves no trace: leaning on a wall, brushing a rock.</summary>
    const float LeastJolt = 3;

    /// <summary>So much more counts as another blow on a part.</summary>
    const float HeavyJolt = 10;

    /// <summary>Seconds between two dents that other players hear of.</summary>
    const float SendInterval = 0.25f;

    /// <summary>How much a blow counts: more in missions.</summary>
    public float derbyMult = 1;
    CarSectors lastDamageSector;

    /// <summary>The blow hit a part's own collider.</summary>
    bool bumperHit;

    /// <summary>Newton seconds of the present blow.</summary>
    float fakeHitImpulseMag;
    double lastSentHitTime = -1;

    /// <summary>The physics step that made the present dent.</summary>
    double dentStep = -1;

    /// <summary>Category and number of the part that was hit last; -1 for none.</summary>
    public (int Category, int Id) collisionAttachmentId = (-1, -1);

    /// <summary>How much a blow counts is up to the one whose vehicle it is.</summary>
    void WeighBlows()
    {
        bool mech = vehicleInfo!.GetMechanicalDamageAllowed();
        bool real =
            isDerbyOrCrawl && vehicleInfo.MySim()
            || vehicleInfo.GetRealsiticMechanicalDamageAllowed();
        carDamageEnabled = mech;
        derbyMult =
            real ? 6
            : mech ? 2
            : 0;
    }

    void ProcessCollision(Contact collision)
    {
        WeighBlows();
        // What was parked may be pushed.
        vehicleInfo!.drivetrain!.canFreeze = false;
        // Tyres give way; nothing breaks at them.
        if (!damageAllowed || collision.Other.Name.Contains("Tire"))
            return;
        // In a fast crash bumper and body touch in the same step: that is one dent, but the bumper comes loose all the same.
        bool isSameBlow = recalcQueued && Clock.StepTime == dentStep;
        if (recalcQueued && !isSameBlow)
            return;
        RigidBody body = vehicleInfo.myBody!;
        ContactPoint first = collision.Points[0];
        Vector3 relVel = collision.RelativeVelocity;
        float mult = Softness(collision);
        float cos = MathF.Abs(Vector3.Dot(first.Normal, Maths.Normal(relVel)));
        Vector3 colRelVel = relVel * (derbyMult * mult);
        float speed = colRelVel.Length();
        fakeHitImpulseMag = EstimateImpulseLikeEngine(collision, body) * mult;
        Log.Detail(
            $"Collision mag {collision.Impulse.Length()}, estimate mag {fakeHitImpulseMag}, relvelMag {relVel.Length()}, colRelVelMag {speed}"
        );
        Vector3 local = Object.InverseTransformPoint(first.Point);
        DetermineDamageSector(Maths.Normal(local / Size));
        if (!isSameBlow)
            WearCorner(first.Point, speed, mult);
        bumperHit = false;
        float jolt = fakeHitImpulseMag / body.Mass;
        if (jolt > LeastJolt)
        {
            ProcessAttachmentCollision(collision, local, jolt);
            if (speed * cos >= minForce && !isSameBlow)
                ProcessBodyCollision(collision, relVel * mult, cos);
        }
        if (fakeHitImpulseMag <= 100 || !collision.Mine.Name.Contains("Rim"))
            return;
        Log.Detail(
            $"Wheel collision, impulse mag {fakeHitImpulseMag}, relvel {speed * 2.237f} mph, cos {cos}"
        );
        collision
            .Mine.GetInParents<Wheel>()
            ?.ProcessCollision(
                cos * fakeHitImpulseMag,
                cos * speed,
                MathF.Max(mult, 0.1f),
                1,
                isDerbyOrCrawl ? 0.06f : 1.6f
            );
    }

    /// <summary>Queues the blow as a dent, here and on the other players' copies.</summary>
    void ProcessBodyCollision(Contact collision, Vector3 relVelocity, float cos)
    {
        Vector3 point = FindMeshContactPoint(collision, false);
        Log.Detail($"Collision contact delta {Vector3.Distance(point, collision.Points[0].Point)}");
        PendingHit hit = new()
        {
            localPoint = Object.InverseTransformPoint(point),
            relVelocity = relVelocity,
            colRelVelocity = relVelocity * derbyMult,
            impulseMagnitude = fakeHitImpulseMag,
            cos = cos,
            derbyMult = derbyMult,
            rot = Quaternion.Identity,
            sign = -1,
            isAttachment = collisionAttachmentId.Category != -1,
            bumperHit = bumperHit,
            attachmentId = collisionAttachmentId,
        };
        dentStep = Clock.StepTime;
        EnqueueHit(hit);
        if (MultiplayerManager.InRoom && Clock.Time > lastSentHitTime + SendInterval)
            SendHit(collision, hit);
    }

    Vector3 Size => vehicleInfo!.vCom == null ? Vector3.One : vehicleInfo.vCom!.dimensions;

    /// <summary>1 for hard things; soft ground swallows most of a blow.</summary>
    static float Softness(Contact collision)
    {
        if (collision.Other is not TerrainCollider ground)
            return GameStateManager.MaterialDamageLookup.GetMultiplier(collision.Other.Material);
        float depth =
            SurfacePhysicMaterial.GetDeformIntensity(collision.Points[0].Point, ground.Object) / 12;
        return depth < 0 ? 1 : (1 - MathF.Min(depth, 1)) * (1 - MathF.Min(depth, 1));
    }

    /// <summary>From the speeds before the touch, so that it does not depend on how the contact was solved.</summary>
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

    /// <summary>From the direction to a blow, in which the body is as long as it is wide and high.</summary>
    void DetermineDamageSector(Vector3 q) =>
        lastDamageSector =
            q.Z > 0.6f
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

    /// <summary>A blow at a corner reaches the wheels there.</summary>
    void WearCorner(Vector3 point, float speed, float mult)
    {
        WheelPos? corner = lastDamageSector switch
        {
            CarSectors.FL => WheelPos.FRONT_LEFT,
            CarSectors.FR => WheelPos.FRONT_RIGHT,
            CarSectors.RL => WheelPos.REAR_LEFT,
            CarSectors.RR => WheelPos.REAR_RIGHT,
            _ => null,
        };
        foreach (Wheel wheel in vehicleInfo!.axles!.allWheels)
        {
            if (wheel.wheelPos != corner)
                continue;
            float near = 1 - MathF.Min(0.5f * Vector3.Distance(wheel.Position, point), 1);
            wheel.ProcessCollision(
                fakeHitImpulseMag * near,
                speed * near,
                MathF.Max(mult, 0.1f) * 0.15f,
                0.7f,
                isDerbyOrCrawl ? 0.06f : 0.1f
            );
        }
    }

    /// <summary>The part whose collider touched something, of this vehicle or of the other one.</summary>
    static Attachment? GetAttachment(Contact collision, bool other) =>
        (other ? collision.Other : collision.Mine).GetInParents<Attachment>();

    /// <summary>Loosens the part that was hit, the more the harder.</summary>
    void ProcessAttachmentCollision(Contact collision, Vector3 local, float jolt)
    {
        Attachment? part = GetAttachment(collision, false);
        if (part == null || part!.indestructible)
            return;
        bumperHit = true;
        part.Damage(fakeHitImpulseMag);
        for (float left = jolt; left > 0; left -= HeavyJolt)
            part.Detach(local, collision.Mine);
        if (!DetachedAttachments.Contains(part))
            DetachedAttachments.Add(part);
        collisionAttachmentId = ((int)part.myCategory, part.thisAttachmentInfo.attachmentID);
    }
}
