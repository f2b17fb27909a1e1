namespace Vostrane.Game;

/// <summary>
/// A tree, stone or sign that needs no physics until a vehicle reaches it. Then a model with a physics body replaces it, and
/// falls or rolls.
/// </summary>
public sealed partial class PhysicalTree : Component, IStanding
{
    /// <summary>
    /// Momentum in kilograms times metres a second from which a blow snaps a trunk of usual size, instead of leaning it over.
    /// </summary>
    const float SnappingMomentum = 9000;

    /// <summary>
    /// Checks in a row, two a second, at which a tree must lie on the ground until it counts as fallen although it still moves:
    /// a vehicle may hang on it with spinning wheels.
    /// </summary>
    const int LyingChecks = 4;
    int lain;

    /// <summary>Height of a tree's top, as a fraction of its length, from which it stands.</summary>
    const float Upright = 0.9f;

    /// <summary>Speed in metres per second up to which a vehicle pushes a tree over instead of ramming it.</summary>
    const float Slow = 2;

    /// <summary>Seconds for which a push counts: spinning wheels let a vehicle bounce off the trunk again and again.</summary>
    const float PushLasts = 0.7f;
    double pushedAt = double.MinValue;

    /// <summary>Axis around which a push leans the tree over.</summary>
    Vector3 toppling;

    /// <summary>Speed in radians per second at which a pushed tree of size 1 leans over.</summary>
    const float Toppling = 0.3f;

    /// <summary>Speed in radians per second below which a leaning tree counts as caught.</summary>
    const float Still = 0.05f;

    DestructibleTree? myTree;

    [LevelValue]
    public bool isRock;

    [LevelValue]
    public bool isSign;
    int frames;

    /// <summary>Distance in metres from the camera at which a fallen tree may stand up again, because nobody sees it there.</summary>
    const float Far = 150;
    public GameObject? treeClone { get; private set; }

    /// <summary>Pool of models that replace a tree when it falls, shared by all trees of one kind.</summary>
    [NotCopied]
    internal FallingModels? Falling;
    RigidBody? myBody;
    BallJoint? myJoint;
    public float impactTime;
    float timeSinceImpact;
    GameObject? camTransform;
    float camDist;
    public bool neverTouched = true;
    public bool hasClone { get; private set; }
    bool isSnapped;

    [NotCopied]
    CaughtStone caught = new();

    /// <summary>Bodies of the vehicles that pass through this sign since they knocked it over.</summary>
    [NotCopied]
    readonly List<RigidBody> passing = [];

    /// <summary>Shows or hides the standing tree, given its index among the thousands that are drawn together.</summary>
    [NotCopied]
    internal Action<int, bool>? ShowStanding;

    [NotCopied]
    internal int Piece;

    protected override void OnCreated() =>
        myTree = myTree.Living() ?? Object.GetInChildren<DestructibleTree>(true);

    int IStanding.Number { get; set; }

    protected override void OnEnabled() => Approach.Add(this);

    protected override void OnDisabled() => Approach.Remove(this);

    void IStanding.OnNear(IHeavy vehicle)
    {
        if (hasClone && !isHeld || !Approach.Touches(vehicle, Position))
            return;
        Clone();
        RigidBody body = vehicle.myBody!;
        if (
            myJoint != null
            && body.Mass * body.Velocity.Length() > SnappingMomentum * myTree!.scaleMult
        )
        {
            // The blow is hard enough to break the trunk. The tree is made movable before the vehicle touches it, or it would
            // stop the vehicle at once.
            LetFall();
            NotePusher(vehicle);
            Snap();
        }
    }

    void Snap()
    {
        GameObject.Destroy(myJoint);
        isSnapped = true;
    }

    internal void TakeBlow(IHeavy vehicle)
    {
        NotePusher(vehicle);
        impactTime = (float)Clock.Time;
        neverTouched = false;
    }

    /// <summary>
    /// Lets a standing tree give way to a vehicle that leans on it almost at a standstill. It would stiffen otherwise, and hold
    /// for minutes whoever pushes steadily instead of ramming it.
    /// </summary>
    internal void TakePush(IHeavy vehicle)
    {
        if (isRock || treeClone == null || !vehicle.MySim())
            return;
        if (vehicle.myBody!.Velocity.LengthSquared() > Slow * Slow)
            return;
        TakeBlow(vehicle);
        Vector3 away = Maths.Normal((Position - vehicle.myBody.Position) with { Y = 0 });
        (pushedAt, toppling) = (Clock.Time, Vector3.Cross(Vector3.UnitY, away));
    }

    /// <summary>
    /// Lets a vehicle drive on through a sign that it has knocked over. The thin post would be caught under the vehicle
    /// otherwise, and hold it.
    /// </summary>
    internal void GiveWay(IHeavy vehicle)
    {
        if (
            !isSign
            || myBody == null
            || !IsDown
            || vehicle.myBody.Living() is not { } body
            || passing.Contains(body)
        )
            return;
        passing.Add(body);
        Physics.PassThrough(body, myBody!, true);
    }

    void EndGivingWay()
    {
        foreach (RigidBody body in passing)
            if (body != null && myBody != null)
                Physics.PassThrough(body, myBody!, false);
        passing.Clear();
    }

    /// <summary>Leans a pushed tree over, until its own weight does the rest.</summary>
    void Topple(float size)
    {
        (myBody!.Drag, myBody.AngularDrag) = (0.3f * size, 0.3f * size);
        float missing = Toppling / size - Vector3.Dot(myBody.AngularVelocity, toppling);
        if (missing > 0 && treeClone!.Up.Y > Leaning)
            myBody.AngularVelocity += missing * toppling;
    }

    /// <summary>Replaces the static tree by a model with a physics body.</summary>
    public void Clone()
    {
        if (camTransform == null && Camera.Main.Living() is { } camera)
        {
            camTransform = camera.Object;
            camDist = Vector3.Distance(camTransform.Position, Position);
        }
        if (hasClone || myTree == null)
            return;
        ShowStanding?.Invoke(Piece, false);
        ShowModel(false);
        Falling ??= new FallingModels(myTree!, isRock);
        DestructibleTree model = Falling.Take(Object);
        treeClone = model.Object;
        treeClone.Name = myTree!.Name;
        treeClone.LocalScale = myTree.Object.LocalScale;
        treeClone.SetLocalPose(myTree.Object.LocalPosition, myTree.Object.LocalRotation);
        impactTime = (float)Clock.Time;
        hasClone = true;
        myBody = treeClone.Get<RigidBody>()!;
        (myBody.Kinematic, myBody.DetectCollisions) = (false, true);
        if (isRock)
        {
            myBody.Mass = StoneMass(myTree.Object.WorldScale.Length());
            (myBody.Drag, myBody.AngularDrag) = (0.2f, 0.01f);
            myBody.Continuous = true;
        }
        else
        {
            model.LiftFromGround();
            float size = myTree.scaleMult;
            myBody.Mass = 400 * size;
            (myBody.Drag, myBody.AngularDrag) = (15 * size, 10 * size);
            myJoint = treeClone.Get<BallJoint>() ?? treeClone.Add<BallJoint>();
            myJoint.Axis = Vector3.UnitY;
            (myJoint.Swing, myJoint.MinTwist, myJoint.MaxTwist) = (100, 0, 0);
            myJoint.AnchorA = treeClone.InverseTransformPoint(Position);
            myJoint.BreakForce = float.PositiveInfinity;
        }
        treeClone.Active = true;
        // The body sleeps, so that the tree stands still until something touches it.
        myBody.Sleep();
    }

    static float StoneMass(float size) => 100 * size * size * size;

    void ShowModel(bool shown)
    {
        IReadOnlyList<GameObject> children = Object.Children;
        for (int i = 0; i < children.Count; i++)
            if (children[i].Get<DestructibleTree>() is not { isClone: true })
                children[i].Active = shown;
    }

    protected override void OnFrame()
    {
        if (!hasClone)
            return;
        if (treeClone == null || myTree == null || myBody == null)
        {
            Reset();
            return;
        }
        timeSinceImpact = (float)Clock.Time - impactTime;
        if (isHeld)
        {
            StandUp();
            return;
        }
        if (Membership.InRoom && !AgreeWithRoom())
            return;
        if (isRock)
            caught.Step(myBody!, pusher);
        else
            Stiffen(myTree!);
        if (++frames < 31)
            return;
        frames = 0;
        float up = treeClone!.Up.Y;
        bool isAtRest = IsAtRest(up);
        // A vehicle's bonnet may lift a leaning tree again and again; only one that stands is counted anew.
        if (isAtRest || up > Upright)
            lain = isAtRest ? lain + 1 : 0;
        if (!isRock && !myBody!.Kinematic && isAtRest && (myBody.IsAsleep || lain > LyingChecks))
        {
            // A fallen tree no longer moves or collides, so that vehicles can drive over it.
            myBody.Kinematic = true;
            myBody.DetectCollisions = false;
        }
        if (camTransform == null || ropes > 0 || MustStayForRoom)
            return;
        camDist = Vector3.Distance(camTransform!.Position, Position);
        if (camDist > Far || camDist > 20 && neverTouched && timeSinceImpact > 20)
            Reset();
    }

    /// <summary>
    /// Raises the drag of a falling tree's physics body with the time since the last blow: the tree moves freely at first,
    /// and lies still within seconds.
    /// </summary>
    void Stiffen(DestructibleTree tree)
    {
        Vector3 lean = treeClone!.LocalEulerAngles;
        float angle = lean.X + lean.Z;
        if (angle > 45)
            tree.dragmult = angle > 80 ? 1.5f : 0.65f;
        float size = tree.scaleMult;
        if (isSnapped && treeClone.Up.Y > 0.3f)
        {
            (myBody!.Drag, myBody.AngularDrag) = (0.05f, 0.3f);
            return;
        }
        if (WasPushed)
        {
            Topple(size);
            return;
        }
        float settled = Maths.Clamp01(timeSinceImpact / 3);
        myBody!.Drag = (2 + 13 * settled) * size * tree.dragmult;
        myBody.AngularDrag = (1 + 9 * settled) * size;
    }

    /// <summary>
    /// Whether a tree has fallen as far as it can. One that is caught on a slope, on its neighbour or on the bonnet of the
    /// vehicle that pushed it never lies flat, and would hold the vehicle for good.
    /// </summary>
    bool IsAtRest(float up) =>
        up < 0.2f
        || up < Leaning && (WasPushed || myBody!.AngularVelocity.LengthSquared() < Still * Still);

    bool WasPushed => Clock.Time - pushedAt < PushLasts;

    /// <summary>Replaces the fallen model by the static tree, as if nothing had happened.</summary>
    public void Reset()
    {
        caught.Forget();
        EndGivingWay();
        ShowModel(true);
        if (treeClone != null)
            Falling!.GiveBack(treeClone!.Get<DestructibleTree>()!);
        (treeClone, myBody, myJoint) = (null, null, null);
        if (hasClone)
            ShowStanding?.Invoke(Piece, true);
        (pusher, news, lying) = (null, News.None, null);
        neverTouched = true;
        pushedAt = double.MinValue;
        if (myTree != null)
            myTree!.dragmult = 1;
        (hasClone, isSnapped, isHeld) = (false, false, false);
    }
}
