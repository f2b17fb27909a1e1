namespace Vostrane.Game;

/// <summary>Kind of ground under a wheel, and what follows from it for rolling, dirt and skid marks.</summary>
public sealed class WheelGround(Wheel wheel)
{
    /// <summary>Number of physics steps after which the kind of ground under the wheel is looked up again.</summary>
    const int MaterialFrames = 16;

    PhysicsMaterial? material;
    PhysicsMaterial? found;
    int steps;

    /// <summary>Index of the present ground in the vehicle's table of grounds; -1 if it has to be looked up.</summary>
    int known = -1;
    float deformIntensity;
    bool isDeformable;

    public CarDynamics.SurfaceType Surface { get; private set; }
    public bool IsDirty { get; private set; }
    public bool IsSkidSmoke { get; private set; } = true;
    public bool IsSkidMark { get; private set; } = true;

    /// <summary>Metres by which the visible wheel sinks into soft ground. The physics aren't affected.</summary>
    public float Give =>
        Surface switch
        {
            CarDynamics.SurfaceType.sand or CarDynamics.SurfaceType.snow => 0.04f,
            CarDynamics.SurfaceType.grass or CarDynamics.SurfaceType.mud => 0.03f,
            CarDynamics.SurfaceType.offroad => 0.015f,
            _ => 0,
        };

    /// <summary>Rolling resistance as a fraction of the load.</summary>
    public float Rolling { get; private set; } = 0.018f;

    public bool IsMud =>
        material is not null && ReferenceEquals(material, wheel.axles!.mudMaterial);

    /// <summary>
    /// Makes the next step look up the kind of ground again. This is needed after a change of tyre, because the rolling
    /// resistance depends on both.
    /// </summary>
    public void Forget() => known = -1;

    /// <summary>Finds the kind of ground at the point where the wheel stands.</summary>
    public void Find(in Hit hit)
    {
        material = hit.Collider.Material;
        if (hit.Collider is TerrainCollider terrain)
        {
            if (++steps >= MaterialFrames || known < 0)
            {
                found = SurfacePhysicMaterial.GetPhysicMaterial(
                    hit.Point,
                    terrain.Object,
                    terrain,
                    out isDeformable,
                    out deformIntensity
                );
                steps = 0;
            }
            material = found;
            if (isDeformable)
                wheel.Effects.DeformTerrain(hit, deformIntensity, !wheel.aiCar);
        }
        if (material is null || ReferenceEquals(material, PhysicsMaterial.Default))
            material = GroundKinds.Asphalt;
        MyPhysicMaterial[] table = wheel.cardynamics!.physicMaterials;
        int i = 0;
        while (i < table.Length && !ReferenceEquals(table[i].physicMaterial, material))
            i++;
        if (i == table.Length)
            i = 0;
        if (i != known)
            Take(table[known = i]);
        if (wheel.aiCar)
            Rolling = MathF.Min(Rolling, 0.5f);
    }

    void Take(MyPhysicMaterial ground)
    {
        bool tracks = wheel.cardynamics!.carController is { tankSteer: true };
        float rolling = tracks
            ? Math.Clamp(ground.rollingFriction - 0.05f, 0.01f, 1)
            : ground.rollingFriction;
        float pressure =
            ground.surfaceType == CarDynamics.SurfaceType.sand
                ? 1
                : MathF.Max(wheel.Spec.fakePressureMult, TyreAir.Flat);
        Rolling =
            rolling * ((tracks ? 0.8f : 1) - 0.04f * wheel.upgradeLevel) / (0.5f * pressure + 0.5f);
        (IsSkidSmoke, IsSkidMark) = (ground.isSkidSmoke, ground.isSkidMark);
        (IsDirty, Surface) = (ground.isDirty, ground.surfaceType);
    }
}
