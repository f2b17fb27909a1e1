namespace Vostrane.Game;

/// <summary>
/// A wheel as the solver for wheel physics (<see cref="Contavo"/>) moves it: size, spin, pose, visible model and the two
/// colliders of its rim.
/// </summary>
[Serializable]
public class ContavoWheel
{
    /// <summary>The visible rim and tyre.</summary>
    public GameObject? visual { get; private set; }

    /// <summary>Object with the rim's colliders; it steers but does not spin.</summary>
    public GameObject? colliderGO { get; private set; }
    HullCollider? topMeshCollider;
    public HullCollider? bottomMeshCollider { get; private set; }

    /// <summary>Visible part that follows the wheel without spinning, such as a brake caliper.</summary>
    public GameObject? nonRotatingVisual;
    public Vector3 nonRotatingVisualPositionOffset { get; private set; }
    public Quaternion nonRotatingVisualRotationOffset { get; private set; } = Quaternion.Identity;

    /// <summary>
    /// Parent of the wheel's model. It cancels the rotation of the solver's object, so that the model stays aligned with the
    /// vehicle.
    /// </summary>
    public GameObject? compensator { get; private set; }

    // Size of the wheel: radius and width in metres. The third field, inertia, is its moment of inertia in kilogram square
    // metres.
    public float radius { get; private set; } = 0.35f;
    public float width { get; private set; } = 0.25f;
    public float inertia { get; private set; }

    /// <summary>Spin of the wheel in radians per second.</summary>
    public float angularVelocity;
    public float rpm => angularVelocity * 9.55f;

    // Two directions of the wheel in world space: right points to the right along its axle, and up points upwards, at a right
    // angle to the axle.
    public Vector3 right { get; private set; } = Vector3.UnitX;
    public Vector3 up { get; private set; } = Vector3.UnitY;

    /// <summary>Angle in degrees by which the wheel has turned about its axle.</summary>
    public float axleAngle;
    public Vector3 worldPosition { get; private set; }
    public Vector3 visualWorldPosition;
    public Vector3 localPosition { get; private set; }
    public Vector3 visualLocalPosition;

    static readonly PhysicsMaterial rimMaterial = new()
    {
        Name = "Rim",
        DynamicFriction = 0,
        Bounciness = 0,
        FrictionCombine = Combine.Minimum,
        BounceCombine = Combine.Minimum,
    };

    /// <summary>Creates the wheel's objects and places the wheel below the solver's object.</summary>
    public void Initialize(GameObject at, float springMaxLength)
    {
        if (visual == null)
        {
            visual = new GameObject(at.Name + "_emptyVisual", at);
            visual.SetPose(at.Position - at.Up * springMaxLength * 0.5f, at.Rotation);
        }
        compensator = new GameObject("comp", at)
        {
            LocalRotation = Quaternion.Inverse(at.LocalRotation),
        };
        if (visual!.Parent != compensator)
            visual.Parent = compensator;
        SetupMeshColliders(at);
        localPosition = new Vector3(0, at.InverseTransformPoint(visual.Position).Y, 0);
        worldPosition = at.TransformPoint(localPosition);
        (up, right) = (visual.Up, visual.Right);
        if (nonRotatingVisual != null)
        {
            nonRotatingVisualPositionOffset = visual.InverseTransformPoint(
                nonRotatingVisual!.Position
            );
            nonRotatingVisualRotationOffset =
                Quaternion.Inverse(at.Rotation) * nonRotatingVisual.Rotation;
        }
    }

    /// <summary>Takes the visible rim and tyre, which the solver moves from now on.</summary>
    internal void Carry(GameObject? model) => visual = model;

    /// <summary>
    /// Places the wheel relative to the solver's object: x is in metres along the axle, and y in metres along the spring,
    /// where 0 is the top of its travel and lower positions are negative.
    /// </summary>
    internal void MoveTo(float x, float y) => localPosition = new Vector3(x, y, localPosition.Z);

    /// <summary>Sets the wheel's pose in the world.</summary>
    internal void PlaceAt(Vector3 place, Quaternion turn)
    {
        worldPosition = place;
        up = Vector3.Transform(Vector3.UnitY, turn);
        right = Vector3.Transform(Vector3.UnitX, turn);
    }

    void SetupMeshColliders(GameObject parent)
    {
        List<Collider> old = [];
        visual!.GetAllInChildren(old, true);
        foreach (Collider collider in old)
            if (collider is HullCollider or MeshCollider)
                GameObject.Destroy(collider);
        // The collider is narrower and lower than the tyre, as it stands for the rim only.
        colliderGO = new GameObject("RimMeshCollider", parent)
        {
            Layer = Layers.Vehicle,
            Position = visual.Position,
            LocalScale = new Vector3(1, 0.55f, 0.65f),
        };
        topMeshCollider = colliderGO.Add<HullCollider>();
        bottomMeshCollider = colliderGO.Add<HullCollider>();
        topMeshCollider.Material = bottomMeshCollider.Material = rimMaterial;
        ShapeHulls();
    }

    public void Resize(float radius, float width, float mass)
    {
        bool reshaped = radius != this.radius || width != this.width;
        (this.radius, this.width) = (MathF.Max(radius, 0.000001f), width);
        inertia = MathF.Max(0.5f * mass * this.radius * this.radius, 0.000001f);
        if (reshaped && colliderGO != null)
            ShapeHulls();
    }

    void ShapeHulls()
    {
        bottomMeshCollider!.Points = HalfWheel(
            radius - Math.Clamp(0.05f * radius, 0, 0.025f),
            width - Math.Clamp(0.05f * width, 0, 0.025f),
            false
        );
        float more = Math.Clamp(0.1f * radius, 0, 0.1f);
        topMeshCollider!.Points = HalfWheel(radius + more, width + more, true);
    }

    /// <summary>Corner points for the collider of a wheel's upper or lower half; x runs along the axle.</summary>
    public static Vector3[] HalfWheel(float radius, float width, bool upper)
    {
        if (radius <= 0)
            return [];
        var points = new Vector3[12];
        int n = 0;
        foreach (float x in (ReadOnlySpan<float>)[-width / 2, width / 2])
        {
            points[n++] = new Vector3(x, 0, 0);
            for (int k = 0; k < 5; k++)
            {
                float angle = (k + (upper ? 6 : 2)) * MathF.PI / 4;
                points[n++] = new Vector3(x, radius * MathF.Cos(angle), radius * MathF.Sin(angle));
            }
        }
        return points;
    }
}
