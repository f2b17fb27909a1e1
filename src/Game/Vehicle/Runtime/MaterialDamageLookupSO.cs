namespace Vostrane.Game;

/// <summary>How much of a blow against a thing its material hands on: mud and snow give way.</summary>
public sealed class MaterialDamageLookupSO
{
    public readonly record struct PhysicMaterialMultiplier(
        PhysicsMaterial? material,
        float multiplier
    );

    public PhysicMaterialMultiplier[] mappings = [];
    Dictionary<PhysicsMaterial, float>? _lookup;

    /// <summary>The materials of the ground, from Ground/surfaces.txt.</summary>
    public static MaterialDamageLookupSO ForGround()
    {
        SectionText text = SectionText.Read(
            Path.Combine(Resources.Folder, "Ground", "surfaces.txt"),
            "Ground/surfaces.txt"
        );
        MaterialDamageLookupSO made = new()
        {
            mappings =
            [
                .. Enum.GetValues<CarDynamics.SurfaceType>()
                    .Select(surface => new PhysicMaterialMultiplier(
                        GroundKinds.Material(surface),
                        text.Section(surface.ToString()).Number("damage", 1)
                    )),
            ],
        };
        text.Problems.ForEach(Log.Error);
        return made;
    }

    public void Init()
    {
        _lookup = [];
        foreach (PhysicMaterialMultiplier mapping in mappings)
            if (mapping.material is { } material)
                _lookup[material] = mapping.multiplier;
    }

    /// <summary>1 for what is not in the table.</summary>
    public float GetMultiplier(PhysicsMaterial? mat)
    {
        if (_lookup is null)
            Init();
        return mat is null ? 1 : _lookup!.GetValueOrDefault(mat, 1);
    }
}
