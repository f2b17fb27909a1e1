namespace Vostrane.Game;

/// <summary>Puts a level's trees, bushes, stones and cliffs into the scene, many pieces of a kind in one object.</summary>
static class LevelPlants
{
    public static void Add(LevelFile level)
    {
        foreach (ScatterKind kind in level.Scatter)
            Onlookers.Teach(Add(kind), ModelTemplates.LoadOrStandIn(kind.Path), kind, level);
        LevelInfo.Current!.Solids = GameObject.FindAll<ScatterSolids>();
    }

    /// <summary>Adds all plants or stones of one kind in one object.</summary>
    /// <param name="isSolid">Whether vehicles hit them. The level editor has no vehicles and saves that work.</param>
    public static GameObject Add(ScatterKind kind, bool isSolid = true)
    {
        GameObject template = ModelTemplates.LoadOrStandIn(kind.Path);
        GameObject holder = new(kind.Path[(kind.Path.LastIndexOf('/') + 1)..])
        {
            // Buildings and cliffs are drawn up to the terrain's drawing distance; plants only up to the distance that the
            // player's settings allow.
            Layer = kind.Path.StartsWith("Nature/") ? Layers.Trees : Layers.Terrain,
        };
        foreach (MeshRenderer part in template.GetAllInChildren<MeshRenderer>(true))
        {
            Scatter scatter = holder.Add<Scatter>();
            (scatter.Mesh, scatter.MiddleMesh, scatter.FarMesh) = (
                part.Mesh,
                part.MiddleMesh,
                part.FarMesh
            );
            (scatter.Materials, scatter.MiddleSlots, scatter.FarSlots) = (
                part.Materials,
                part.MiddleSlots,
                part.FarSlots
            );
            scatter.Pieces = kind.Pieces;
            scatter.CastShadows = part.CastShadows;
        }
        if (isSolid && kind.Pieces.Length > 0 && HasColliders(template))
            holder.Add<ScatterSolids>().Take(template, kind.Pieces);
        return holder;
    }

    static bool HasColliders(GameObject template) =>
        template.GetInChildren<Collider>(true) != null
        || template.Tree().Any(static o => o.Get<Collider>() != null);
}
