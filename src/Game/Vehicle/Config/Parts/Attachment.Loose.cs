namespace Vostrane.Game;

/// <summary>
/// Replaces a part that comes loose by a copy with its own physics body. At first the copy swings on a sprung hinge; more
/// hits weaken the spring, and the last one tears the part off.
/// </summary>
public partial class Attachment
{
    const int HitsToLoosen = 3;
    const float Strong = 300;
    const float Enough = 200;

    float defaultSpringValue = 1000;
    float springValue = 1000;

    /// <summary>hitCount: hits on the part before it came loose. hit: strong hits on the loose part since then.</summary>
    int hitCount;
    int hit;
    public bool detached { get; private set; }
    public GameObject? clone { get; private set; }
    public RigidBody? body;
    public HingeJoint? hinge { get; private set; }
    bool isTornOff;

    /// <summary>Registers a hit on the part, at a point in the vehicle's space. The third hit loosens it.</summary>
    public void Detach(Vector3 point, Collider? hitCollider)
    {
        hitCount++;
        if (hitCount < HitsToLoosen || detached || !breakable)
            return;
        hitCount = 0;
        MakeClone();
        if (clone == null)
            return;
        detached = true;
        GameObject vehicle = vehicleInfo!.Object;
        GameObject loose = clone!;
        loose.SetParent(vehicle.Parent, true);
        body = loose.Add<RigidBody>();
        body.Mass = 20;
        body.Continuous = true;
        body.Velocity = vehicleInfo.myBody!.PointVelocity(loose.Position);
        loose.Add<CollisionRelay>().part = this;
        Bounds box = BoundsOf(loose, hitCollider);
        body.CentreOfMass = box.Centre;
        hinge = loose.Add<HingeJoint>();
        hinge.ConnectedBody = vehicleInfo.myBody;
        hinge.Axis = Vector3.UnitZ;
        hinge.AnchorA = AnchorFor(point, box);
        (hinge.BreakForce, hinge.BreakTorque) = (1000000, 1000000);
        (hinge.MinAngle, hinge.MaxAngle) = (-15, 15);
        SetSpring(1, 0.1f);
        ToggleRenderersAndColliders(false);
        ToggleLights(false);
        SetColliders(false);
        foreach (ModelManager models in Object.GetAllInChildren<ModelManager>())
            models.HideAll();
        loose.Active = true;
        body.WakeUp();
    }

    /// <summary>Creates the copy that hangs loose, without the components that only work on a vehicle.</summary>
    void MakeClone()
    {
        if (clone != null || !breakable || Name.Contains("Clone"))
            return;
        bool shown = Object.Active;
        Object.Active = false;
        clone = Object.Copy(Object.Parent);
        Object.Active = shown;
        clone.Name = Name + "Clone";
        clone.SetPose(Object.Position, Object.Rotation);
        foreach (Attachment part in clone.GetAllInChildren<Attachment>(true))
            GameObject.Destroy(part);
        GameObject.Destroy(clone.GetInChildren<AuxController>(true));
        foreach (ModelManager models in clone.GetAllInChildren<ModelManager>(true))
            GameObject.Destroy(models.Object);
        foreach (LightManager light in clone.GetAllInChildren<LightManager>(true))
            GameObject.Destroy(light);
        foreach (Flare glare in clone.GetAllInChildren<Flare>(true))
            GameObject.Destroy(glare);
        VehicleMaterials.PutOutLamps(clone);
        foreach (GameObject part in clone.Tree())
            part.Layer = Layers.LooseParts;
        foreach (Collider collider in clone.GetAllInChildren<Collider>(true))
            collider.Enabled = true;
    }

    /// <summary>Returns the part's bounding box in the copy's own space.</summary>
    static Bounds BoundsOf(GameObject loose, Collider? hitCollider)
    {
        Bounds box = Bounds.Empty;
        foreach (MeshRenderer renderer in loose.GetAllInChildren<MeshRenderer>(true))
            box.Include(renderer.LocalBounds.Transformed(renderer.Object.ToWorld * loose.ToLocal));
        if (box.IsEmpty && hitCollider != null)
            box = hitCollider!.Bounds.Transformed(loose.ToLocal);
        return box;
    }

    /// <summary>Returns the hinge point of a loose part: on the side that was hit, unless the model defines one.</summary>
    Vector3 AnchorFor(Vector3 point, Bounds box)
    {
        List<HingeAnchorRef> anchors = Object.GetAllInChildren<HingeAnchorRef>(true);
        if (anchors.Count > 0)
            return Object.InverseTransformPoint(
                anchors[Chance.Game.Range(0, anchors.Count)].Position
            );
        float side = point.X > 0 ? box.Max.X : box.Min.X;
        return box.Centre with { X = 0.7f * side };
    }

    void SetSpring(float spring, float damper)
    {
        if (hinge == null)
            return;
        // The spring's values are in newton metres per radian, but the joint expects them per degree.
        hinge!.Spring = springValue * MathF.Max(spring, 0) * Angles.ToRadians;
        hinge.Damper = springValue * MathF.Max(damper, 0) * Angles.ToRadians;
    }

    /// <summary>
    /// Moves a part that still hangs from the vehicle along when the vehicle is put elsewhere. A part that fell off stays.
    /// </summary>
    public void FollowVehicle()
    {
        if (hinge == null)
            return;
        clone!.SetPose(Object.Position, Object.Rotation);
        body!.Velocity = vehicleInfo!.myBody!.Velocity;
        body.AngularVelocity = Vector3.Zero;
    }

    /// <summary>
    /// Counts a hit of the given strength, in newton seconds, on a part that hangs loose. Strong hits weaken its hinge; after
    /// several of them the part is torn off.
    /// </summary>
    public void Damage(float magnitude)
    {
        if (magnitude > Strong && hinge != null)
        {
            hit++;
            SetSpring(1 - 0.25f * hit, 0.1f - 0.02f * hit);
        }
        if (magnitude > Enough && hit > 3 && hinge != null)
            TearOff();
    }

    /// <summary>Tears the loose part off, so that it flies free.</summary>
    public void TearOff()
    {
        if (hinge == null)
            return;
        PassThroughVehicle(true);
        GameObject.Destroy(hinge);
        hinge = null;
        hit = 0;
        FreeSupport();
    }

    /// <summary>
    /// Lets a fallen part and its vehicle pass through each other, or collide again if <c>on</c> is false. If they collided,
    /// the vehicle would push the part along or drive onto it.
    /// </summary>
    void PassThroughVehicle(bool on)
    {
        if (isTornOff != on)
            Physics.IgnorePair(body!, vehicleInfo!.myBody!, on);
        isTornOff = on;
    }

    /// <summary>Fits the part again, undamaged.</summary>
    public void Reattach()
    {
        if (!breakable)
            return;
        hitCount = hit = 0;
        if (nextToBreak != null)
        {
            nextToBreak!.Reattach();
            nextToBreak.breakable = false;
        }
        detached = false;
        PassThroughVehicle(false);
        GameObject.Destroy(clone);
        (clone, body, hinge) = (null, null, null);
        ToggleRenderersAndColliders(true);
        ToggleLights(true);
        SetColliders(true);
        foreach (ModelManager models in Object.GetAllInChildren<ModelManager>())
            models.Show();
    }

    void SetColliders(bool on)
    {
        foreach (Collider collider in colliders)
            if (collider != null)
                collider.Enabled = on;
    }

    protected override void OnDestroyed()
    {
        PassThroughVehicle(false);
        GameObject.Destroy(clone);
    }
}
