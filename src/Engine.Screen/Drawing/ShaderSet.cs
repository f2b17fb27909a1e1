namespace Vostrane.Engine;

/// <summary>
/// Shaders that levels need on a graphics card. The list comes with the game, so that they are compiled behind the
/// loading screen instead of causing a stutter at their first use.
/// </summary>
public static class ShaderSet
{
    /// <summary>The file with the list of shaders, which comes with the game. "bench -- card write" adds what is missing.</summary>
    public static string ListFile => Path.Combine(Resources.Folder, "Materials", "shaders.txt");

    const string Soft = "|SOFT";
    const string Lamps = " LAMPS";

    /// <summary>Begins to compile the list's shaders on another thread; <see cref="Renderer.IsPrepared"/> waits for them.</summary>
    /// <param name="softShadows">Whether shadows will be drawn with soft edges, which needs shaders of its own.</param>
    public static void Compile(bool softShadows)
    {
        // A software renderer compiles its shaders for each kind of draw call; the class Rehearsal does that in advance.
        if (!Gpu.IsReady || Gpu.IsSoftware || Clock.IsStepped || !File.Exists(ListFile))
            return;
        Forerunner.Begin();
        ShaderProgram.MakeAhead(
            File.ReadLines(ListFile)
                .Select(name =>
                    softShadows ? name : name.Replace(Soft + " ", "|").Replace(Soft, "|")
                )
        );
    }

    /// <summary>
    /// Adds the shaders that this scene has used to the list, those with lamp light also without it. If recorded with soft
    /// shadows, the list works for hard ones, too.
    /// </summary>
    public static void Record()
    {
        IEnumerable<string> known = File.Exists(ListFile) ? File.ReadAllLines(ListFile) : [];
        File.WriteAllLines(
            ListFile,
            known
                .Union(
                    ShaderProgram.UsedNow.SelectMany(static n => new[] { n, n.Replace(Lamps, "") })
                )
                .Order(StringComparer.Ordinal)
                .ToArray()
        );
    }
}
