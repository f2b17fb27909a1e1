namespace Vostrane.Game;

/// <summary>
/// Adds a level's ground to the scene: its colliders, its visible surface, and the soft ground that wheels press in.
/// </summary>
static class LevelGround
{
    public static void Add(LevelFile level)
    {
        GameObject ground = new("Terrain") { Layer = Layers.Terrain };
        ground
            .Add<TerrainCollider>()
            .SetHeights(level.Heights, new Vector3(level.Size, 1, level.Size));
        ground.Add<TerrainRenderer>().Show(level);
        ground.Add<SurfaceTypes>().Take(level);
        ground.Add<TerrainDeformer>();
        if (level.Name != "" && TerrainLoader.FileOf(level.Name) is not null)
            ground.Add<TerrainLoader>().pathHiRes = level.Name;
        GameObject marks = new("Skidmarks");
        marks.Add<Skidmarks>().smokeOpacityMult = 10;
        GroundEffects.Shared(marks);
    }
}
