using System.Collections.Concurrent;

namespace Vostrane.Game;

/// <summary>
/// Images that control where the plants of an area grow: each type of plant only grows where the image has its colour. They
/// are in content/SplatsForEditor.
/// </summary>
public static class Patterns
{
    const string Folder = "SplatsForEditor";

    static readonly ConcurrentDictionary<string, Pattern?> read = [];

    public static IReadOnlyList<string> Names { get; } =
    [
        .. Directory
            .EnumerateFiles(Path.Combine(Resources.Folder, Folder))
            .Select(static file => Path.GetFileNameWithoutExtension(file))
            .Order(),
    ];

    /// <summary>The image with the given name, which controls where plants grow; null if it doesn't exist.</summary>
    public static Pattern? Of(string name) =>
        Names.Contains(name) ? read.GetOrAdd(name, Read) : null;

    static Pattern? Read(string name)
    {
        if (Resources.FileOf($"{Folder}/{name}", ".png") is not { } file)
            return null;
        ImageTexture picture = ImageTexture.Read(file);
        return new Pattern(picture.Width, picture.Height, picture.Pixels);
    }
}
