namespace Vostrane.Engine;

/// <summary>A level whose parts are files in a folder.</summary>
public sealed class LevelFolder(string path) : ILevelSource
{
    public string Name { get; } = Path.GetFileName(Path.TrimEndingDirectorySeparator(path));

    public Stream? Open(string part)
    {
        string file = Path.Combine(path, part);
        return File.Exists(file) ? File.OpenRead(file) : null;
    }
}
