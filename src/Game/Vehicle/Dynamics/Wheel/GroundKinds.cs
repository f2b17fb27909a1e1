namespace Vostrane.Game;

/// <summary>Kinds of ground and their effect on wheels, read from Ground/surfaces.txt. Every vehicle starts with a copy.</summary>
public static class GroundKinds
{
    static readonly MyPhysicMaterial[] kinds = Read();

    /// <summary>Default material, used for ground without a material of its own.</summary>
    public static readonly PhysicsMaterial Asphalt = Material(CarDynamics.SurfaceType.track);

    /// <summary>Collision layers that count as ground.</summary>
    public const uint LayerMask = 1u << Layers.Terrain | 1u << Layers.Default;

    /// <summary>Returns a new copy of the table, which a vehicle may change.</summary>
    public static MyPhysicMaterial[] Table() => [.. kinds.Select(k => new MyPhysicMaterial(k))];

    public static PhysicsMaterial Material(CarDynamics.SurfaceType surface)
    {
        foreach (MyPhysicMaterial kind in kinds)
            if (kind.surfaceType == surface)
                return kind.physicMaterial!;
        return kinds[0].physicMaterial!;
    }

    static MyPhysicMaterial[] Read()
    {
        SectionText text = SectionText.Read(
            Path.Combine(Resources.Folder, "Ground", "surfaces.txt"),
            "Ground/surfaces.txt"
        );
        List<MyPhysicMaterial> read = [];
        foreach (CarDynamics.SurfaceType surface in Enum.GetValues<CarDynamics.SurfaceType>())
        {
            TextSection section = text.Section(surface.ToString());
            read.Add(
                new MyPhysicMaterial
                {
                    surfaceType = surface,
                    grip = section.Number("grip", 1),
                    rollingFriction = section.Number("rollingFriction", 0.018f),
                    staticFriction = section.Number("staticFriction", 1),
                    isSkidSmoke = section.Flag("skidSmoke", true),
                    isSkidMark = section.Flag("skidMark", true),
                    isDirty = section.Flag("dirty"),
                    damage = section.Number("damage", 1),
                    physicMaterial = new PhysicsMaterial
                    {
                        Name = surface.ToString(),
                        DynamicFriction = section.Number("solidFriction", 0.6f),
                    },
                }
            );
        }
        text.Problems.ForEach(Log.Error);
        return [.. read];
    }
}
