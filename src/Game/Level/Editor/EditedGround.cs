namespace Vostrane.Game;

/// <summary>
/// Changes terrain heights and ground layers under a brush, both in the level being edited and in the terrain on the screen.
/// </summary>
public sealed class EditedGround(LevelDraft draft, LevelFile shown, TerrainRenderer picture)
{
    readonly LevelFile level = draft.Level;

    /// <summary>
    /// Calculates a new height for a point: x, z and the current height in metres; share is the brush's strength there, from
    /// 0 to 1.
    /// </summary>
    public delegate float Shaping(float x, float z, float height, float share);

    /// <summary>Distance in metres between neighbouring points of the terrain's height grid.</summary>
    public float Cell => level.Size / (level.HeightSide - 1);

    public float HeightAt(float x, float z) => shown.HeightAt(x, z);

    /// <summary>
    /// Strength of a brush, from 0 to 1, at a distance from its centre, given as a fraction of its radius. Constant in the
    /// middle, fading towards the edge.
    /// </summary>
    public static float Falloff(float distance)
    {
        float share = Maths.Clamp01((1 - distance) * 1.25f);
        return share * share * (3 - 2 * share);
    }

    /// <summary>
    /// Changes the heights of the ground in a circle with the given function. The change fades out towards the circle's edge.
    /// </summary>
    public void Shape(Vector3 middle, float radius, Shaping change) =>
        Shape(
            new Vector2(middle.X - radius, middle.Z - radius),
            new Vector2(middle.X + radius, middle.Z + radius),
            (x, z) =>
                Falloff(
                    Vector2.Distance(new Vector2(x, z), new Vector2(middle.X, middle.Z)) / radius
                ),
            change
        );

    /// <summary>Changes the heights in a rectangle. shareAt gives the strength at each point, from 0 to 1.</summary>
    public void Shape(Vector2 low, Vector2 high, Func<float, float, float> shareAt, Shaping change)
    {
        int side = level.HeightSide;
        GridArea area = new(
            Math.Max((int)MathF.Ceiling(low.X / Cell), 0),
            Math.Max((int)MathF.Ceiling(low.Y / Cell), 0),
            Math.Min((int)(high.X / Cell), side - 1),
            Math.Min((int)(high.Y / Cell), side - 1)
        );
        if (area.IsEmpty)
            return;
        draft.History.KeepHeights(area);
        for (int row = area.Z0; row <= area.Z1; row++)
        for (int column = area.X0; column <= area.X1; column++)
        {
            (float x, float z) = (column * Cell, row * Cell);
            float share = shareAt(x, z);
            if (share <= 0)
                continue;
            int i = row * level.Heights.Row + column;
            ref float height = ref level.Heights[i];
            float risen = change(x, z, height, share) - height;
            height += risen;
            // The displayed terrain also includes roads. Until they are calculated again, it gets the same height change as
            // the edited terrain.
            shown.Heights[i] += risen;
        }
        picture.HeightsChanged(area.X0, area.Z0, area.Width, area.Length);
    }

    /// <summary>The average height of four points around a position, each two grid cells away.</summary>
    public float MeanAround(float x, float z)
    {
        float step = 2 * Cell;
        return (
                level.HeightAt(x - step, z)
                + level.HeightAt(x + step, z)
                + level.HeightAt(x, z - step)
                + level.HeightAt(x, z + step)
            ) / 4;
    }

    /// <summary>Slope of the terrain at a position, in degrees.</summary>
    public float SlopeAt(float x, float z)
    {
        float east = level.HeightAt(x + 1, z) - level.HeightAt(x - 1, z);
        float north = level.HeightAt(x, z + 1) - level.HeightAt(x, z - 1);
        return MathF.Atan(new Vector2(east, north).Length() / 2) / Angles.ToRadians;
    }

    /// <summary>Paints a circle with a ground layer. shareAt gives the strength at each point, from 0 to 1.</summary>
    public void Paint(Vector3 middle, float radius, int layer, Func<float, float, float> shareAt)
    {
        int side = level.SurfaceSide;
        float cell = level.Size / side;
        GridArea area = GridArea.Around(
            middle.X / cell - 0.5f,
            middle.Z / cell - 0.5f,
            radius / cell,
            side
        );
        if (area.IsEmpty)
            return;
        draft.History.KeepSurfaces(area);
        for (int row = area.Z0; row <= area.Z1; row++)
        for (int column = area.X0; column <= area.X1; column++)
        {
            (float x, float z) = ((column + 0.5f) * cell, (row + 0.5f) * cell);
            float share = shareAt(x, z);
            if (share <= 0)
                continue;
            int i = row * side + column;
            Cover(level.Surfaces, layer, i, share);
            Cover(shown.Surfaces, layer, i, share);
        }
        picture.WeightsChanged(area.X0, area.Z0, area.Width, area.Length);
    }

    /// <summary>Copies the ground layers of a circle from another position in the level; way is the offset between the two.</summary>
    public void CopySurfaces(LevelFile source, Vector3 way, Vector3 middle, float radius)
    {
        int side = level.SurfaceSide;
        float cell = level.Size / side;
        GridArea area = GridArea.Around(
            middle.X / cell - 0.5f,
            middle.Z / cell - 0.5f,
            radius / cell,
            side
        );
        if (area.IsEmpty)
            return;
        draft.History.KeepSurfaces(area);
        (int right, int up) = ((int)MathF.Round(way.X / cell), (int)MathF.Round(way.Z / cell));
        for (int row = area.Z0; row <= area.Z1; row++)
        for (int column = area.X0; column <= area.X1; column++)
        {
            Vector2 at = new((column + 0.5f) * cell, (row + 0.5f) * cell);
            (int x, int z) = (column - right, row - up);
            if (
                Vector2.Distance(at, new(middle.X, middle.Z)) > radius * 0.9f
                || (uint)x >= side
                || (uint)z >= side
            )
                continue;
            int i = row * side + column;
            for (int layer = 0; layer < level.Surfaces.Length; layer++)
                level.Surfaces[layer][i] = shown.Surfaces[layer][i] = source.Surfaces[layer][
                    z * side + x
                ];
        }
        picture.WeightsChanged(area.X0, area.Z0, area.Width, area.Length);
    }

    static void Cover(LayerWeights[] surfaces, int layer, int cell, float share)
    {
        for (int i = 0; i < surfaces.Length; i++)
        {
            float weight = surfaces[i][cell];
            float wanted = i == layer ? byte.MaxValue : 0;
            float step = (wanted - weight) * share;
            // The ground layers' weights are whole numbers. Each change is rounded up to at least 1, as slow brush strokes
            // would otherwise never reach full strength.
            step = i == layer ? MathF.Ceiling(step) : MathF.Floor(step);
            surfaces[i][cell] = (byte)Math.Clamp(weight + step, 0, byte.MaxValue);
        }
    }
}
