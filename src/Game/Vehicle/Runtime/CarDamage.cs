using System.Collections;

namespace Vostrane.Game;

/// <summary>What blows do to a vehicle: they wear its wheels, loosen its parts and dent its body.</summary>
public partial class CarDamage : Component, IContactBegin
{
    /// <summary>Seconds after a level was loaded in which nothing is damaged.</summary>
    const float Grace = 7;

    /// <summary>Metres per second that a blow takes off the vehicle's speed. Less leaves no trace: leaning on a wall, brushing a rock.</summary>
    const float LeastJolt = 3;

    /// <summary>So much more counts as another blow on a part.</summary>
    const float HeavyJolt = 10;

    /// <summary>By switch of the player, or of the rules of the present game.</summary>
    public bool carDamageEnabled;
    public bool canDamage = true;

    /// <summary>A hit is being worked off.</summary>
    public bool recalcQueued;

    /// <summary>How much a blow counts: more in missions.</summary>
    public float derbyMult = 1;

    /// <summary>Parts that came loose, for those who put them back.</summary>
    public List<Attachment> DetachedAttachments = [];

    /// <summary>Category and number of the part that was hit last; -1 for none.</summary>
    public (int Category, int Id) collisionAttachmentId = (-1, -1);
    VehicleInfo? vehicleInfo;

    public bool damageAllowed => carDamageEnabled && canDamage;

    /// <summary>A mission is under way.</summary>
    public bool isDerbyOrCrawl => !GameStateManager.IsFreeRoam() && !GameStateManager.isMenu;

    protected override void OnCreated() => vehicleInfo = Get<VehicleInfo>();

    protected override void OnFirstFrame()
    {
        carDamageEnabled = IsAllowed;
        StartRoutine(ReplayWhenBuilt());
    }

    IEnumerator ReplayWhenBuilt()
    {
        while (
            vehicleInfo!.spawning || vehicleInfo.attachmentManager is { fullyInitialized: false }
        )
            yield return null;
        LoadSavedHits();
    }

    bool IsAllowed => vehicleInfo!.GetMechanicalDamageAllowed();

    public void OnContactBegin(Contact contact)
    {
        if (
            GameStateManager.isMenu
            || Clock.Time < damageFrom
            || GameStateManager.timeSinceLastSceneLoad < Grace
            || vehicleInfo!.spawning
            || contact.Points.Length == 0
        )
            return;
        carDamageEnabled = IsAllowed;
        bool hard = isDerbyOrCrawl || vehicleInfo.GetRealsiticMechanicalDamageAllowed();
        derbyMult =
            hard ? 6
            : carDamageEnabled ? 2
            : 0;
        // Tyres give way; nothing breaks at them.
        if (!damageAllowed || recalcQueued || contact.Other.Name.Contains("Tire"))
            return;
        ProcessCollision(contact);
    }

    void ProcessCollision(Contact contact)
    {
        ContactPoint first = contact.Points[0];
        float material = Softness(contact);
        Vector3 blow = contact.RelativeVelocity * derbyMult * material;
        float impulse = EstimateImpulse(contact) * material;
        float cos = MathF.Abs(Vector3.Dot(first.Normal, Maths.Normal(contact.RelativeVelocity)));
        Vector3 local = Object.InverseTransformPoint(first.Point);
        WearCorner(local, first.Point, impulse, blow.Length(), material);
        float jolt = impulse / vehicleInfo!.myBody!.Mass;
        bool onPart = jolt > LeastJolt && HitPart(contact.Mine, local, impulse, jolt);
        if (blow.Length() * cos >= minForce && jolt > LeastJolt)
            EnqueueHit(
                new PendingHit
                {
                    localPoint = Object.InverseTransformPoint(FindMeshContactPoint(contact)),
                    relVelocity = contact.RelativeVelocity * material,
                    colRelVelocity = blow,
                    impulseMagnitude = impulse,
                    cos = cos,
                    derbyMult = derbyMult,
                    rot = Quaternion.Identity,
                    sign = -1,
                    isAttachment = collisionAttachmentId.Category != -1,
                    bumperHit = onPart,
                    attachmentId = collisionAttachmentId,
                }
            );
        if (impulse > 100 && contact.Mine.Name.Contains("Rim"))
            contact
                .Mine.GetInParents<Wheel>()
                ?.ProcessCollision(
                    cos * impulse,
                    cos * blow.Length(),
                    MathF.Max(material, 0.1f),
                    1,
                    isDerbyOrCrawl ? 0.06f : 1.6f
                );
    }

    /// <summary>1 for hard things; soft ground swallows most of a blow.</summary>
    static float Softness(Contact contact)
    {
        if (contact.Other is not TerrainCollider ground)
            return 1;
        float depth =
            SurfacePhysicMaterial.GetDeformIntensity(contact.Points[0].Point, ground.Object) / 12;
        return depth < 0 ? 1 : (1 - MathF.Min(depth, 1)) * (1 - MathF.Min(depth, 1));
    }

    /// <summary>From the speeds before the touch, so that it does not depend on how the contact was solved.</summary>
    float EstimateImpulse(Contact contact)
    {
        float speed = contact.RelativeVelocity.Length();
        if (speed < 0.001f || !float.IsFinite(speed))
            return 0;
        float cos = MathF.Abs(
            Vector3.Dot(contact.Points[0].Normal, contact.RelativeVelocity / speed)
        );
        float mine = vehicleInfo!.myBody!.Mass;
        float mass = mine;
        if (contact.OtherBody is { Kinematic: false } other)
            mass = mine * other.Mass / (mine + other.Mass);
        float impulse = cos * speed * mass;
        return float.IsFinite(impulse) ? impulse : 0;
    }

    /// <summary>A blow at a corner reaches the wheel there.</summary>
    void WearCorner(Vector3 local, Vector3 point, float impulse, float speed, float material)
    {
        Vector3 size = vehicleInfo!.vCom == null ? Vector3.One : vehicleInfo.vCom!.dimensions;
        Vector3 q = Maths.Normal(local / size);
        if (MathF.Abs(q.Z) <= 0.6f || MathF.Abs(q.X) <= 0.15f)
            return;
        foreach (Wheel wheel in vehicleInfo.axles!.allWheels)
        {
            if (wheel.isLeft != q.X < 0 || wheel.isRear() != q.Z < 0)
                continue;
            float near = 1 - MathF.Min(0.5f * Vector3.Distance(wheel.Position, point), 1);
            wheel.ProcessCollision(
                impulse * near,
                speed * near,
                MathF.Max(material, 0.1f) * 0.15f,
                0.7f,
                isDerbyOrCrawl ? 0.06f : 0.1f
            );
        }
    }

    /// <summary>Loosens the part that was hit. Says whether there was one.</summary>
    bool HitPart(Collider mine, Vector3 local, float impulse, float jolt)
    {
        Attachment? part = mine.GetInParents<Attachment>();
        if (part == null || part!.indestructible)
            return false;
        part.Damage(impulse);
        for (float left = jolt; left > 0; left -= HeavyJolt)
            part.Detach(local, mine);
        if (!DetachedAttachments.Contains(part))
            DetachedAttachments.Add(part);
        collisionAttachmentId = ((int)part.myCategory, part.thisAttachmentInfo.attachmentID);
        return true;
    }

    /// <summary>Puts back what came loose and takes out all dents.</summary>
    public void ResetAttachments()
    {
        foreach (Attachment part in DetachedAttachments)
            if (part != null)
                part.Reattach();
        DetachedAttachments.Clear();
        TakeOutDents(Object);
        if (vehicleInfo!.hlc != null)
            vehicleInfo.hlc!.MendLamps();
    }
}
