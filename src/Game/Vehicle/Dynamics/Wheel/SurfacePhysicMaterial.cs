/*
 * Both lookups take the strongest painted layer from TerrainSurface and use it as index into the
 * parallel arrays of SurfaceTypes; ground without that component counts as not deformable.
 */
namespace Vostrane.Game;

/// <summary>Finds the physics material of the ground at a point.</summary>
public static class SurfacePhysicMaterial
{
    public static PhysicsMaterial? GetPhysicMaterial(
        Vector3 worldPos,
        GameObject ter,
        Collider? coll,
        out bool deformable,
        out float deformIntensity
    )
    {
        if (ter.Get<SurfaceTypes>() is { } ground)
        {
            // Layer 0 also stands for points outside the level, so only an empty material table
            // sends those on to the collider.
            int layer = TerrainSurface.GetMainTexture(worldPos, ground);
            if (layer < ground.materials.Length)
            {
                // The level's multiplier scales the intensity alone: at 0, a layer of 0.5 stays
                // deformable with intensity 0.
                deformable = ground.deformable[layer];
                deformIntensity =
                    ground.deformIntensities[layer] * ground.globalIntensityMultiplier;
                return ground.materials[layer];
            }
        }
        (deformable, deformIntensity) = (false, 0);
        // May be null, so callers need a fallback.
        return coll.Living()?.Material;
    }

    public static float GetDeformIntensity(Vector3 worldPos, GameObject ter)
    {
        if (ter.Get<SurfaceTypes>() is not { } ground)
            return 0;
        int layer = TerrainSurface.GetMainTexture(worldPos, ground);
        return layer < ground.deformIntensities.Length
            ? ground.deformIntensities[layer] * ground.globalIntensityMultiplier
            : 0;
    }
}
