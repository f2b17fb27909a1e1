namespace Vostrane.Game;

/// <summary>
/// Digs the bed of a river along a line that the player has drawn. Higher ground on the way is cut through, because water
/// runs only downhill.
/// </summary>
sealed class RiverBed(LevelEditor editor)
{
    /// <summary>Metres between the river's points.</summary>
    const float Apart = 6;

    /// <summary>Height difference in metres between the water's surface and the land beside it.</summary>
    const float BelowShore = 0.35f;

    /// <summary>Horizontal width of a bank in metres for each metre of its height.</summary>
    const float Bank = 1.8f;

    /// <summary>Metres by which the water's surface extends under the shore on each side, so that there is no gap.</summary>
    const float UnderShore = 1.5f;

    /// <summary>Ground layers for the river bed; the first one that the level has is used.</summary>
    static readonly string[] beds = ["gravel", "scree", "dirt", "sand", "mud"];

    LevelFile Level => editor.Draft.Level;

    /// <summary>Adds a river, unless the line is too short for one.</summary>
    public void Dig(IReadOnlyList<Vector3> drawn, float width, float depth)
    {
        List<Vector3> line = Track.Soften(Track.Through(drawn, Apart), 2, 3);
        if (line.Count < 3)
            return;
        if (HeightAt(line[^1]) > HeightAt(line[0]))
            line.Reverse();
        float surface = float.MaxValue;
        for (int i = 0; i < line.Count; i++)
        {
            surface = MathF.Min(surface, LowestShore(line, i, width / 2) - BelowShore);
            line[i] = line[i] with { Y = surface };
        }
        // Smooths the river's slope, because an even slope looks better than steps. Points are only lowered, so that the
        // water stays below its shores.
        List<Vector3> even = Track.Soften(line, 4, 2);
        for (int i = 0; i < line.Count; i++)
            line[i] = line[i] with { Y = MathF.Min(line[i].Y, even[i].Y) };
        for (int i = 0; i + 1 < line.Count; i++)
            DigReach(line[i], line[i + 1], width / 2, depth);
        Cover(line, width / 2);
        editor.RemovePlants(place => IsIn(place, line, width / 2 + 0.5f));
        float wide = width + 2 * UnderShore;
        line.Insert(0, Beyond(line[1], line[0], width));
        line.Add(Beyond(line[^2], line[^1], width));
        Level.Rivers.Add(
            new LevelRiver([.. line.Select(point => new RiverPoint(point, wide))], [])
        );
        Level.FillRivers();
    }

    /// <summary>A point beyond the end of the river, so that its water continues under the land and its edge isn't visible.</summary>
    Vector3 Beyond(Vector3 before, Vector3 end, float metres)
    {
        Vector3 way = Vector3.Normalize((end - before) with { Y = 0 });
        Vector3 place = end + way * metres;
        return place with { Y = MathF.Min(end.Y, HeightAt(place) - BelowShore) };
    }

    float HeightAt(Vector3 place) => Level.HeightAt(place.X, place.Z);

    float LowestShore(List<Vector3> line, int i, float half)
    {
        Vector3 way = line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)];
        Vector3 aside = Vector3.Normalize(new Vector3(way.Z, 0.001f, -way.X)) * (half + 1);
        return MathF.Min(
            HeightAt(line[i]),
            MathF.Min(HeightAt(line[i] + aside), HeightAt(line[i] - aside))
        );
    }

    /// <summary>
    /// Digs the river bed between two points. half is half the river's width and depth its depth, both in metres. The higher
    /// the land beside the river, the wider its banks.
    /// </summary>
    void DigReach(Vector3 from, Vector3 to, float half, float depth)
    {
        Vector2 start = new(from.X, from.Z);
        Vector2 way = new Vector2(to.X, to.Z) - start;
        float length = MathF.Max(way.LengthSquared(), 0.01f);
        float cut = MathF.Max(HeightAt((from + to) / 2) - MathF.Min(from.Y, to.Y), 0);
        Vector2 reach = new(half + 3 + Bank * (cut + 3));
        editor.Ground.Shape(
            Vector2.Min(start, start + way) - reach,
            Vector2.Max(start, start + way) + reach,
            static (_, _) => 1,
            (x, z, height, _) =>
            {
                Vector2 at = new Vector2(x, z) - start;
                float along = Maths.Clamp01(Vector2.Dot(at, way) / length);
                float aside = Vector2.Distance(at, way * along);
                float surface = Maths.Lerp(from.Y, to.Y, along);
                float share = aside / half;
                float top =
                    share < 1
                        ? surface - depth * (1 - share * share)
                        : surface + (aside - half) / Bank;
                return MathF.Min(height, top);
            }
        );
    }

    void Cover(List<Vector3> line, float half)
    {
        int bed = -1;
        foreach (string name in beds)
            if (bed < 0)
                bed = Level.Layers.FindIndex(layer => layer.Name == name);
        if (bed < 0)
            return;
        float reach = half + 1;
        foreach (Vector3 point in Track.Through(line, half))
            editor.Ground.Paint(
                point,
                reach,
                bed,
                (x, z) =>
                    EditedGround.Falloff(Vector2.Distance(new(x, z), new(point.X, point.Z)) / reach)
            );
    }

    static bool IsIn(Vector3 place, List<Vector3> line, float reach)
    {
        for (int i = 0; i + 1 < line.Count; i++)
        {
            Vector2 way = new(line[i + 1].X - line[i].X, line[i + 1].Z - line[i].Z);
            Vector2 at = new(place.X - line[i].X, place.Z - line[i].Z);
            float along = Maths.Clamp01(
                Vector2.Dot(at, way) / MathF.Max(way.LengthSquared(), 0.01f)
            );
            if (Vector2.Distance(at, way * along) < reach)
                return true;
        }
        return false;
    }
}
