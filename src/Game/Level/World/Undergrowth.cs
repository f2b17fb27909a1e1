namespace Vostrane.Game;

/// <summary>
/// Gathers most ferns and tall grass of a wood around its trunks, as shade and fallen leaves do. In between, the ground stays
/// open.
/// </summary>
static class Undergrowth
{
    /// <summary>Names of the low plants that gather.</summary>
    static readonly string[] low = ["Fern", "Bracken", "GrassTall", "TawnyGrass", "Sedge"];

    /// <summary>Names of further trees; those on the map are <see cref="LevelMap.IsTree"/>.</summary>
    static readonly string[] more = ["Aspen", "Larch", "Cottonwood", "Alder", "Snag", "Rowan"];

    /// <summary>Distance in metres from which a trunk draws plants to it, and the share of plants that follow.</summary>
    const float Reach = 9;
    const float Share = 0.7f;

    /// <summary>
    /// Distance in metres from a trunk's bark at which the nearest and the farthest of its plants stand. The trunks of
    /// cypresses are that much wider at their foot.
    /// </summary>
    const float Nearest = 0.5f;
    const float Farthest = 2.6f;
    const float Swollen = 1;

    public static void Gather(LevelFile level)
    {
        ScatterPiece[] trees =
        [
            .. level.Scatter.Where(IsTree).SelectMany(static kind => kind.Pieces),
        ];
        PieceGrid grid = new(trees);
        float foot = level.Scatter.Any(static kind => kind.Path.Contains("Cypress")) ? Swollen : 0;
        foreach (ScatterKind kind in level.Scatter)
            if (low.Any(kind.Path.Contains))
                foreach (ref ScatterPiece plant in kind.Pieces.AsSpan())
                    if (NearestTree(trees, grid, plant.Position) is { } trunk)
                        MoveTo(trunk, foot, ref plant, level);
    }

    static bool IsTree(ScatterKind kind) =>
        kind.Path.StartsWith("Nature/")
        && (LevelMap.IsTree(kind) || more.Any(kind.Path.Contains))
        && !kind.Path.Contains("Young");

    static Vector3? NearestTree(ScatterPiece[] trees, PieceGrid grid, Vector3 place)
    {
        (int fromX, int fromZ) = PieceGrid.CellOf(place - new Vector3(Reach));
        (int toX, int toZ) = PieceGrid.CellOf(place + new Vector3(Reach));
        Vector3? found = null;
        float least = Reach * Reach;
        for (int x = fromX; x <= toX; x++)
            foreach (int tree in grid.In(x, fromZ, toZ))
            {
                Vector3 off = (trees[tree].Position - place) with { Y = 0 };
                if (off.LengthSquared() < least)
                    (least, found) = (off.LengthSquared(), trees[tree].Position);
            }
        return found;
    }

    static void MoveTo(Vector3 trunk, float foot, ref ScatterPiece plant, LevelFile level)
    {
        Vector3 from = plant.Position;
        // The heading is as good as random, and the same at each start.
        float chance = plant.Heading * 7.31f % 1;
        Vector3 off = (from - trunk) with { Y = 0 };
        float distance = off.Length();
        if (chance > Share || distance < foot + Farthest)
            return;
        float spread = chance / Share;
        float apart = foot + float.Lerp(Nearest, Farthest, spread * spread);
        Vector3 to = trunk + off / distance * apart;
        to.Y = from.Y + level.HeightAt(to.X, to.Z) - level.HeightAt(from.X, from.Z);
        if (level.WaterAt(to.X, to.Z) is null)
            plant = plant with { Position = to };
    }
}
