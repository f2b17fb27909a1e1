namespace Vostrane.Game;

/// <summary>The turning wheel of a solver: its size, spin, pose, model and the two hulls that stand for its rim.</summary>
[Serializable]
public class ContavoWheel
{
    /// <summary>Rim and tyre.</summary>
    public GameObject? visual;
    public GameObject? visualTransform;

    /// <summary>Carries the rim colliders; it steers but does not spin.</summary>
    public GameObject? colliderGO;
    public GameObject? colliderTransform;
    public HullCollider? topMeshCollider;
    public HullCollider? bottomMeshCollider;

    /// <summary>Follows the wheel without spinning, such as a brake caliper.</summary>
    public GameObject? nonRotatingVisual;

    /// <summary>Radians per second.</summary>
    public float angularVelocity;
    public Vector3 forward = Vector3.UnitZ;
    public Vector3 right = Vector3.UnitX;

    /// <summary>Towards the vehicle's middle.</summary>
    public Vector3 inside;
    public Vector3 up = Vector3.UnitY;
    public float inertia;
    public float baseInertia;
    public float mass = 20;
    public Vector3 nonRotatingVisualPositionOffset;
    public Quaternion nonRotatingVisualRotationOffset = Quaternion.Identity;
    public float radius = 0.35f;

    /// <summary>Degrees.</summary>
    public float axleAngle;
    public float width = 0.25f;
    public Vector3 worldPosition;
    public Vector3 visualWorldPosition;
    public Vector3 prevWorldPosition;
    public Vector3 localPosition;
    public Vector3 visualLocalPosition;
    public float prevAngularVelocity;
    public Quaternion worldRotation = Quaternion.Identity;
    public Quaternion localRotation = Quaternion.Identity;
    public float prevWidth;
    public float prevRadius;

    /// <summary>Between the solver and the model: undoes the solver's own turn.</summary>
    public GameObject? compensator;

    /// <summary>The wheel turns with the others of a locked differential.</summary>
    public bool lockedDiff;

    /// <summary>Degrees at the ends of an independent suspension's travel.</summary>
    public float camberAtTop;
    public float camberAtBottom;

    static readonly PhysicsMaterial rimMaterial = new()
    {
        Name = "Rim",
        StaticFriction = 0,
        DynamicFriction = 0,
        Bounciness = 0,
        FrictionCombine = Combine.Minimum,
        BounceCombine = Combine.Minimum,
    };

    public float rpm => angularVelocity * 9.55f;

    public void Initialize(Contavo wc)
    {
        GameObject at = wc.Object;
        if (visual == null)
            visual = CreateEmptyVisual(at, wc.spring.maxLength);
        visualTransform = visual;
        compensator = new GameObject("comp", at)
        {
            LocalRotation = Quaternion.Inverse(at.LocalRotation),
        };
        if (visual!.Parent != compensator)
            visual.Parent = compensator;
        SetupMeshColliders(at, wc.meshColliderLayer);
        localPosition = new Vector3(0, at.InverseTransformPoint(visual.Position).Y, 0);
        worldPosition = at.TransformPoint(localPosition);
        (up, forward, right) = (visual.Up, visual.Forward, visual.Right);
        if (nonRotatingVisual != null)
        {
            nonRotatingVisualPositionOffset = visual.InverseTransformPoint(
                nonRotatingVisual!.Position
            );
            nonRotatingVisualRotationOffset =
                Quaternion.Inverse(at.Rotation) * nonRotatingVisual.Rotation;
        }
        UpdatePhysicalProperties();
    }

    public static GameObject CreateEmptyVisual(GameObject parent, float springMaxLength)
    {
        GameObject made = new(parent.Name + "_emptyVisual", parent);
        made.SetPose(parent.Position - parent.Up * springMaxLength * 0.5f, parent.Rotation);
        return made;
    }

    public void SetupMeshColliders(GameObject parent, int meshColliderLayer)
    {
        List<Collider> old = [];
        visual!.GetAllInChildren(old, true);
        foreach (Collider collider in old)
            if (collider is HullCollider or MeshCollider)
                GameObject.Destroy(collider);
        // Narrower and lower than the tyre, so that it stands for the rim.
        colliderGO = colliderTransform = new GameObject("RimMeshCollider", parent)
        {
            Layer = meshColliderLayer,
            Position = visual.Position,
            LocalScale = new Vector3(1, 0.55f, 0.65f),
        };
        topMeshCollider = colliderGO.Add<HullCollider>();
        bottomMeshCollider = colliderGO.Add<HullCollider>();
        topMeshCollider.Material = bottomMeshCollider.Material = rimMaterial;
    }

    public void UpdatePhysicalProperties()
    {
        inertia = baseInertia = 0.5f * mass * radius * radius;
        if (bottomMeshCollider != null)
            bottomMeshCollider!.Points = HalfWheel(
                radius - Math.Clamp(0.05f * radius, 0, 0.025f),
                width - Math.Clamp(0.05f * width, 0, 0.025f),
                false
            );
        float more = Math.Clamp(0.1f * radius, 0, 0.1f);
        if (topMeshCollider != null)
            topMeshCollider!.Points = HalfWheel(radius + more, width + more, true);
    }

    public void CheckForWheelDimensionChange()
    {
        if (radius != prevRadius || width != prevWidth)
            UpdatePhysicalProperties();
        (prevRadius, prevWidth) = (radius, width);
    }

    /// <summary>Corners of the upper or lower half of a wheel, x across it.</summary>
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
