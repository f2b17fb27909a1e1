namespace Vostrane.Game;

/// <summary>
/// Identity of a level: one that comes with the game, one that a player published, or a draft from the editor.
/// </summary>
public sealed record LevelId
{
    /// <summary>Identity of all unpublished levels on their author's machine. No records are kept for them.</summary>
    public static readonly LevelId Draft = new();

    /// <summary>
    /// Folder name below content/Levels for a level that comes with the game, or number in the catalogue for a published one.
    /// </summary>
    public string Name { get; private init; } = "";

    /// <summary>The account that published the level; empty for levels that come with the game.</summary>
    public string Author { get; private init; } = "";

    /// <summary>Version number, raised each time the author publishes the level again.</summary>
    public int Version { get; private init; }

    LevelId() { }

    public static LevelId BuiltIn(string folder) => new() { Name = folder };

    public static LevelId Published(string author, string number, int version) =>
        new()
        {
            Author = author,
            Name = number,
            Version = version,
        };

    public bool IsBuiltIn => Author == "" && Name != "";

    /// <summary>The name under which records of the level are kept. A new version of a published level keeps its records.</summary>
    public string RecordKey => Author == "" ? Name : $"{Author}/{Name}";
}
