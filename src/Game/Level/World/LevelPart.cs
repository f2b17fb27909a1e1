namespace Vostrane.Game;

/// <summary>
/// Rebuildable part of a level, such as its waters. It can be cleared and built again while the level is loaded.
/// </summary>
public sealed class LevelPart(Action build)
{
    readonly List<GameObject> made = [];

    /// <summary>Builds the part in the active scene, and remembers its objects so that they can be removed.</summary>
    public void Build()
    {
        int before = Scenes.Active.Roots.Count;
        build();
        made.AddRange(Scenes.Active.Roots.Skip(before));
    }

    public void Clear()
    {
        foreach (GameObject root in made)
            if (root != null)
                GameObject.Destroy(root);
        made.Clear();
    }

    /// <summary>Clears the part and builds it again, to show changes of the level's description.</summary>
    public void Rebuild()
    {
        Clear();
        Build();
    }
}
