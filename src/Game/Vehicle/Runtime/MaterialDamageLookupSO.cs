namespace Vostrane.Game;

/// <summary>Damage factor by material: mud and snow are soft and pass on less of an impact.</summary>
public sealed class MaterialDamageLookupSO
{
    public readonly record struct PhysicMaterialMultiplier(
        PhysicsMaterial? material,
        float multiplier
    );

    PhysicMaterialMultiplier[] mappings = [];
    Dictionary<PhysicsMaterial, float>? _lookup;

    public static MaterialDamageLookupSO Ground => field ??= ForGround();

    static MaterialDamageLookupSO ForGround() =>
        new()
        {
            mappings =
            [
                .. GroundKinds
                    .Table()
                    .Select(static kind => new PhysicMaterialMultiplier(
                        kind.physicMaterial,
                        kind.damage
                    )),
            ],
        };

    void Init()
    {
        _lookup = [];
        foreach (PhysicMaterialMultiplier mapping in mappings)
            if (mapping.material is { } material)
                _lookup[material] = mapping.multiplier;
    }

    /// <summary>Damage factor of a material; 1 if it is not in the table.</summary>
    public float GetMultiplier(PhysicsMaterial? mat)
    {
        if (_lookup is null)
            Init();
        return mat is null ? 1 : _lookup!.GetValueOrDefault(mat, 1);
    }
}
