namespace Vostrane.Engine;

/// <summary>
/// A loaded scene: its name, the number that identifies it when it is loaded, and the objects at the top of its tree.
/// </summary>
public sealed class Scene(string name, int buildIndex)
{
    internal readonly List<GameObject> roots = [];

    public string Name { get; } = name;

    /// <summary>
    /// The number under which the scene was registered, and by which it is loaded. It is -1 for a scene made by code.
    /// </summary>
    public int BuildIndex { get; } = buildIndex;

    public bool IsLoaded { get; internal set; }

    public IReadOnlyList<GameObject> Roots => roots;

    /// <summary>
    /// Whether the scene itself refers to its objects, and so keeps them in memory. False for the scene of templates: a
    /// template is freed when nothing else refers to it.
    /// </summary>
    internal bool KeepsRoots { get; init; } = true;

    internal void Adopt(GameObject root)
    {
        if (KeepsRoots)
            roots.Add(root);
        root.scene = this;
    }

    /// <summary>Takes over a root object from another scene.</summary>
    public void Take(GameObject root)
    {
        if (root.Parent != null)
            throw new InvalidOperationException($"'{root.Name}' is no top object");
        root.RemoveFromTree();
        Adopt(root);
    }
}
