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
