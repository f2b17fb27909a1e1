namespace Vostrane.Game;

/// <summary>
/// Mass, centre of mass and inertia of the body, worked out from its own and those of its heavy parts.
/// </summary>
[Order(-1000)]
public class VariableCenterOfMass : Component
{
    /// <summary>Whether the body's mass stays as it is, without adding those of the parts.</summary>
    bool useDefaultMass = true;
    public bool useMassAffectors { get; private set; }

    /// <summary>Mass of the body in kilograms, without the parts.</summary>
    public float baseMass { get; private set; } = 1400;
    float combinedMass = 1400;

    /// <summary>Width, height and length of the body in metres.</summary>
    public Vector3 dimensions { get; private set; } = new(1.8f, 1.6f, 4.6f);
    bool useDefaultCenterOfMass = true;

    /// <summary>Centre of mass without parts, in the body's space.</summary>
    public Vector3 centerOfMass { get; private set; }
    bool useDefaultInertia = true;
    Vector3 inertiaTensor = new(1000);
    public Vector3 combinedInertiaTensor { get; private set; }
    IMassAffector?[] affectors = [];
    Vector3 previousCombinedCenterOfMass;
    readonly List<Vector3> forcePoints = [];
    RigidBody _rigidbody = null!;
    GameObject? comTransform;
    bool slowMode;
    int framesToRefresh = 2;
    int frames;

    /// <summary>
    /// Whether the centre of mass is worked out less often, to save time. Used for vehicles that aren't the player's own.
    /// </summary>
    public bool SlowMode
    {
        get => slowMode;
        set
        {
            slowMode = value;
            framesToRefresh = value ? 5 : 2;
        }
    }

    protected override void OnCreated()
    {
        _rigidbody = Get<RigidBody>()!;
        if (useDefaultMass)
            baseMass = _rigidbody.Mass;
        if (useDefaultInertia)
            inertiaTensor = _rigidbody.InertiaTensor;
        if (useDefaultCenterOfMass)
            centerOfMass = _rigidbody.CentreOfMass;
        RefreshAffectors();
        UpdateAllProperties();
        comTransform = Object.Find("COM");
    }

    protected override void OnPhysicsStep()
    {
        if (++frames <= framesToRefresh)
            return;
        UpdateAllProperties();
        frames = 0;
    }

    /// <summary>Sets the mass of the body in kilograms; those of wheels and heavy parts are added to it.</summary>
    public void Weigh(float body)
    {
        (baseMass, useDefaultMass, useMassAffectors) = (body, false, true);
        RefreshAffectors();
        UpdateMass();
    }

    /// <summary>Sets the centre of mass that the body has without heavy parts.</summary>
    /// <param name="atOnce">Whether the vehicle is new, so that its centre of mass needn't move there slowly.</param>
    public void Balance(Vector3 centre, bool atOnce)
    {
        centerOfMass = centre;
        if (atOnce)
            previousCombinedCenterOfMass = centre;
        useMassAffectors = true;
        RefreshAffectors();
    }

    /// <summary>Works out the inertia from the vehicle's size, and lets parts shift the centre of mass from now on.</summary>
    /// <param name="size">Width, height and length in metres.</param>
    /// <param name="factor">Factor on the inertia of a solid box of this size.</param>
    public void TakeSize(Vector3 size, float factor)
    {
        useDefaultInertia = useDefaultCenterOfMass = false;
        dimensions = size;
        inertiaTensor = CalculateInertia(size, _rigidbody.Mass) * factor;
    }

    /// <summary>Finds the heavy parts again. Call it after parts with a mass were added or taken away.</summary>
    public void RefreshAffectors() => affectors = GetMassAffectors();

    IMassAffector[] GetMassAffectors() => [.. Object.GetAllInChildren<IMassAffector>(true)];

    void UpdateAllProperties()
    {
        if (!useDefaultMass)
            UpdateMass();
        if (!useDefaultCenterOfMass)
            UpdateCoM();
        if (!useDefaultInertia)
            UpdateInertia();
    }

    public float CalculateMass()
    {
        float mass = baseMass;
        foreach (IMassAffector? part in affectors)
            if (part is not null && IsThere(part.GetTransform()))
                mass += part.GetMass();
        return mass;
    }

    static bool IsThere(GameObject? part) => part != null && part!.ActiveInHierarchy;

    public void UpdateMass()
    {
        combinedMass = useMassAffectors ? CalculateMass() : baseMass;
        if (float.IsFinite(combinedMass))
            _rigidbody.Mass = combinedMass;
    }

    /// <summary>
    /// Returns the distance in metres, along each axis of the body, by which the heavy parts shift the centre of mass.
    /// </summary>
    public Vector3 CalculateRelativeCenterOfMassOffset()
    {
        forcePoints.Clear();
        if (comTransform != null)
            comTransform!.LocalPosition = centerOfMass;
        if (!useMassAffectors)
            return Vector3.Zero;
        float total = useDefaultMass ? baseMass : CalculateMass();
        if (total == 0)
        {
            Log.Error("Total mass is zero, cannot divide by zero.");
            return Vector3.Zero;
        }
        Vector3 offset = Vector3.Zero;
        Matrix4x4 toLocal = Object.ToLocal;
        for (int i = 0; i < affectors.Length; i++)
        {
            if (affectors[i] is not { } part)
            {
                Log.Warning($"Affector at index {i} is null.");
                continue;
            }
            if (!IsThere(part.GetTransform()))
                continue;
            Wheel? wheel = part as Wheel;
            // Ignore a wheel that is far from the point where its tyre's force was last applied: the vehicle was just moved,
            // so the point is outdated.
            if (
                wheel != null
                && wheel.newContavo.isGrounded
                && Vector3.Distance(wheel.newContavo.forcePosition, wheel.Position)
                    < 2 * wheel.radius + wheel.suspensionTravel
            )
                forcePoints.Add(Vector3.Transform(wheel.newContavo.forcePosition, toLocal));
            Vector3 d = Vector3.Transform(part.GetWorldCenterOfMass(), toLocal) - centerOfMass;
            // Wheels and axles balance each other out along and across the vehicle, so only their height counts.
            if (wheel != null || part is LiveAxle)
                d.X = d.Z = 0;
            offset += part.GetMass() / total * d;
        }
        return offset;
    }

    static float GetHighestForceApplicationPoint(List<Vector3> list)
    {
        if (list is not { Count: > 0 })
            throw new ArgumentException("The list is null or empty");
        float highest = float.MinValue;
        foreach (Vector3 point in list)
            highest = MathF.Max(highest, point.Y);
        return highest;
    }

    void UpdateCoM()
    {
        Vector3 c = centerOfMass;
        if (useMassAffectors)
        {
            c += CalculateRelativeCenterOfMassOffset();
            // Keep the centre of mass at least as high as the points where the tyres' forces act, or the vehicle would lean
            // into the bend.
            if (
                forcePoints.Count > 0
                && GetHighestForceApplicationPoint(forcePoints) is var highest
                && c.Y < highest
            )
            {
                c.Y = highest;
            }
            else
                c = Vector3.Lerp(previousCombinedCenterOfMass, c, 0.1f);
        }
        previousCombinedCenterOfMass = c;
        if (Maths.IsFinite(c))
            _rigidbody.CentreOfMass = c;
        else
            Log.Error("Not setting center of mass, NaN");
    }

    void UpdateInertia()
    {
        Vector3 i = combinedInertiaTensor = inertiaTensor;
        if (i.X <= 0 || i.Y <= 0 || i.Z <= 0)
            return;
        if (!Maths.IsFinite(i))
        {
            Log.Error("Not setting inertia tensor, NaN");
            return;
        }
        _rigidbody.InertiaTensor = i;
        _rigidbody.InertiaRotation = Quaternion.Identity;
    }

    /// <summary>Inertia of a solid box around its three axes.</summary>
    public static Vector3 CalculateInertia(Vector3 d, float mass) =>
        mass
        / 12
        * new Vector3(d.Y * d.Y + d.Z * d.Z, d.X * d.X + d.Z * d.Z, d.X * d.X + d.Y * d.Y);
}
