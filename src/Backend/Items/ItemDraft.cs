namespace Vostrane.Backend;

/// <summary>An item that a player wants to share, as his game sends it.</summary>
public sealed record ItemDraft(string Kind)
{
    /// <summary>Id of the item to replace; empty for a new item.</summary>
    public string Id { get; init; } = "";

    public string Title { get; init; } = "";
    public string Description { get; init; } = "";
    public IReadOnlyList<string> Tags { get; init; } = [];
    public IReadOnlyDictionary<string, string> Properties { get; init; } =
        new Dictionary<string, string>();

    /// <summary>New file contents by file name. Files of the previous version that aren't listed here are kept.</summary>
    public IReadOnlyDictionary<string, byte[]> Files { get; init; } =
        new Dictionary<string, byte[]>();

    /// <summary>
    /// Whether to publish the item for all players. If false, a new item stays a draft, but an item that is already published
    /// stays public.
    /// </summary>
    public bool IsPublished { get; init; }
}
