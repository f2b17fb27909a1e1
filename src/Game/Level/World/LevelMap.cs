/*
 * Turns a level's heights, ground layers, water and scattered trees into an opaque RGBA image.
 * Draw first fills each pixel from the level point at its centre, taking the water colour or
 * Ground's blend of layer colours, and shades it by slope. Only then does it blend tree dots over
 * the finished pixels, so the order of the two passes matters.
 */
namespace Vostrane.Game;

/// <summary>Draws a level as a map: its kinds of ground with light on the slopes, water, and trees.</summary>
public static class LevelMap
{
    static readonly Vector3 water = new(0.22f, 0.40f, 0.50f);
    static readonly Vector3 tree = new(0.16f, 0.27f, 0.13f);
    static readonly string[] trees =
    [
        "Pine",
        "Broadleaf",
        "Birch",
        "Palm",
        "Tree",
        "Spruce",
        "Cypress",
    ];

    public static bool IsTree(ScatterKind kind) => trees.Any(kind.Path.Contains);

    /// <summary>Draws a square map image with north at the top, <c>side</c> pixels wide and high.</summary>
    public static ImageTexture Draw(LevelFile level, int side)
    {
        // Colours keep the order of the layers, because Ground uses the same index for the level's
        // surfaces.
        Vector3[] colours = [.. level.Layers.Select(ColourOf)];
        byte[] map = new byte[side * side * 4];
        float metres = level.Size / side;
        for (int row = 0; row < side; row++)
        for (int column = 0; column < side; column++)
        {
            float x = (column + 0.5f) * metres;
            // Rows run down while z grows northwards: with 2 metres a pixel and 200 rows, row 0 is
            // at z = 399 and row 199 at z = 1.
            float z = (side - row - 0.5f) * metres;
            float height = level.HeightAt(x, z);
            Vector3 colour = level.WaterAt(x, z) is null ? Ground(level, colours, x, z) : water;
            // Ground higher than the point 3 metres to its west and north is brightened, as if lit
            // from the north-west; a rise of 1 gives a factor of 1.14.
            float rise = height - level.HeightAt(x - 3, z + 3);
            colour *= Math.Clamp(1 + 0.14f * rise, 0.6f, 1.35f);
            Paint(map.AsSpan((row * side + column) * 4, 4), colour);
        }
        foreach (ScatterKind kind in level.Scatter)
            if (IsTree(kind))
                foreach (ScatterPiece piece in kind.Pieces)
                    Dot(map, side, piece.Position.X / metres, side - piece.Position.Z / metres);
        return new ImageTexture(side, side, map);
    }

    static void Paint(Span<byte> pixel, Vector3 colour)
    {
        Vector3 shown = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * 255;
        pixel[0] = (byte)shown.X;
        pixel[1] = (byte)shown.Y;
        pixel[2] = (byte)shown.Z;
        pixel[3] = 255;
    }

    /// <summary>Colour of a ground layer on the map: that of its grass, or that of its dust if it has no grass.</summary>
    static Vector3 ColourOf(GroundLayer layer) => layer.Grass > 0 ? layer.GrassColour : layer.Dust;

    static Vector3 Ground(LevelFile level, Vector3[] colours, float x, float z)
    {
        int side = level.SurfaceSide;
        // The clamp keeps a point on the far edge, where x equals the level's size, in the last
        // column.
        int column = Math.Clamp((int)(x / level.Size * side), 0, side - 1);
        int row = Math.Clamp((int)(z / level.Size * side), 0, side - 1);
        Vector3 sum = Vector3.Zero;
        for (int i = 0; i < colours.Length; i++)
            sum += colours[i] * (level.Surfaces[i][row * side + column] / 255f);
        return sum;
    }

    static void Dot(byte[] map, int side, float x, float y)
    {
        (int column, int row) = ((int)x, (int)y);
        // A dot covers 2 by 2 pixels, and those beyond the map's edge are skipped; negative
        // positions become huge as uint and fail the same test.
        for (int dy = 0; dy < 2; dy++)
        for (int dx = 0; dx < 2; dx++)
            if ((uint)(column + dx) < side && (uint)(row + dy) < side)
            {
                Span<byte> pixel = map.AsSpan(((row + dy) * side + column + dx) * 4, 4);
                Vector3 under = new Vector3(pixel[0], pixel[1], pixel[2]) / 255;
                Paint(pixel, Vector3.Lerp(under, tree, 0.7f));
            }
    }
}
