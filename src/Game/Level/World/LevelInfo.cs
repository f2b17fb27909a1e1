namespace Vostrane.Game;

/// <summary>The loaded level: its description, and its parts such as ground, plants and waters.</summary>
public sealed class LevelInfo : Component
{
    public LevelFile File { get; set; } = null!;

    // The ground, plants, waters, zones and things of the level. Each of these parts can be removed and built again on its
    // own, to show changes made in the editor.
    public LevelPart Ground { get; set; } = null!;
    public LevelPart Plants { get; set; } = null!;
    public LevelPart Waters { get; set; } = null!;
    public LevelPart Zones { get; set; } = null!;
    public LevelPart Things { get; set; } = null!;

    /// <summary>Trees and stones of the level, by kind.</summary>
    public List<ScatterSolids> Solids { get; set; } = [];

    public bool IsNight { get; private set; }

    /// <summary>The level in the present scene, or null if there is none.</summary>
    public static LevelInfo? Current => GameObject.FindFirst<LevelInfo>();

    /// <summary>Whether trees or stones hide one position from an observer at another.</summary>
    public bool IsHidden(Vector3 seen, Vector3 from)
    {
        foreach (ScatterSolids kind in Solids)
            if (kind.StandBetween(from, seen))
                return true;
        return false;
    }

    /// <summary>
    /// Whether tents, parked vehicles or other things stand between two places. Trees and stones don't count: one drives round
    /// them by sight.
    /// </summary>
    public bool IsBarred(Vector2 from, Vector2 to)
    {
        Vector3 start = new(from.X, File.HeightAt(from.X, from.Y) + 1, from.Y);
        Vector3 end = new(to.X, File.HeightAt(to.X, to.Y) + 1, to.Y);
        foreach (ScatterSolids kind in Solids)
            if (kind.Object.Layer != Layers.Trees && kind.StandBetween(start, end))
                return true;
        return false;
    }

    /// <summary>Metres over which one looks for a wall at a time, and how high: the ground between two places may rise and fall.</summary>
    const float Look = 6;
    const float KneeHigh = 0.6f;

    /// <summary>Metres beside the straight way on which a wall bars it, too. A rock or a car doesn't.</summary>
    const float Wide = 5;

    /// <summary>Whether a wall, a house or the like stands between two places.</summary>
    public bool IsWalled(Vector2 from, Vector2 to)
    {
        Vector2 way = Vector2.Normalize(to - from);
        Vector2 aside = Wide * new Vector2(way.Y, -way.X);
        return HitsWall(from, to)
            && HitsWall(from + aside, to + aside)
            && HitsWall(from - aside, to - aside);
    }

    bool HitsWall(Vector2 from, Vector2 to)
    {
        int looks = Math.Max(1, (int)(Vector2.Distance(from, to) / Look));
        Vector3 last = At(0);
        for (int i = 1; i <= looks; i++)
        {
            Vector3 next = At(i);
            if (
                Physics.RayCast(
                    last,
                    Vector3.Normalize(next - last),
                    Vector3.Distance(last, next),
                    Walls,
                    out Hit hit
                )
                && hit.Body == null
            )
                return true;
            last = next;
        }
        return false;

        Vector3 At(int look)
        {
            Vector2 place = Vector2.Lerp(from, to, look / (float)looks);
            return new Vector3(place.X, File.HeightAt(place.X, place.Y) + KneeHigh, place.Y);
        }
    }

    const uint Walls =
        Layers.Solid & ~(1u << Layers.Terrain | 1u << Layers.Trees | 1u << Layers.Vehicle);

    /// <summary>Whether a tree or stone stands within this distance in metres of a position.</summary>
    public bool IsOvergrown(Vector3 place, float distance)
    {
        foreach (ScatterSolids kind in Solids)
            if (kind.StandNear(place, distance))
                return true;
        return false;
    }

    /// <summary>
    /// Gives the trees and stones along a ray their colliders for a few physics steps, so that the ray can hit them.
    /// </summary>
    public void Solidify(Vector3 from, Vector3 way, float length)
    {
        foreach (ScatterSolids kind in Solids)
            kind.Solidify(from, way, length);
    }

    /// <summary>Adds the nearby trunks and stones that a winch rope could be tied to at a given height.</summary>
    public void CollectAnchors(Vector3 around, float distance, float height, List<RopeHold> places)
    {
        foreach (ScatterSolids kind in Solids)
            kind.CollectAnchors(around, distance, height, places);
    }

    /// <summary>The tree, stone or sign that stands at a position and can fall; null if there is none.</summary>
    internal PhysicalTree? TreeAt(Vector3 foot)
    {
        foreach (ScatterSolids kind in Solids)
            if (kind.TreeAt(foot) is { } tree)
                return tree;
        return Approach.At(foot) as PhysicalTree;
    }

    public void ShowLight(bool night)
    {
        IsNight = night;
        Sky.Show(night ? File.Night : File.Day);
    }
}
