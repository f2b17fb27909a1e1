namespace Vostrane.Engine;

/// <summary>
/// Shaders that will be needed, so that they can be compiled while nothing moves instead of halting the picture at their
/// first use. A text with a line for each: its two files and two groups of switches, with bars between, as the log of a
/// start with --dev names them.
/// </summary>
public sealed class ShaderSet
{
    readonly List<string[]> shaders = [];

    /// <summary>The set of a path below the content, or null without such a file.</summary>
    public static ShaderSet? Load(string path)
    {
        if (Resources.FileOf(path, ".txt") is not { } file)
            return null;
        ShaderSet set = new();
        foreach (string line in File.ReadLines(file))
            if (line.Split('|') is { Length: 4 } parts)
                set.shaders.Add(parts);
            else if (!line.StartsWith('#'))
                Log.Warning($"{path}.txt: \"{line}\" names no shader");
        return set;
    }

    /// <summary>Nothing is left to compile.</summary>
    public bool IsWarm =>
        !Gpu.IsReady
        || shaders.TrueForAll(static s => ShaderProgram.IsMade(s[0], s[1], s[2], s[3]));

    /// <summary>Compiles them all before it returns.</summary>
    public void WarmUp()
    {
        foreach (string[] s in shaders)
            ShaderProgram.Get(s[0], s[1], s[2], s[3]);
    }
}
