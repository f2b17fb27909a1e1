namespace Vostrane.Engine;

/// <summary>
/// Shaders that the yard or a level needs on a graphics card. The lists come with the game, so that they are compiled
/// behind the loading screen instead of causing a stutter at their first use.
/// </summary>
public static class ShaderSet
{
    /// <summary>
    /// The file that lists the shaders for the yard, or for all levels. The benchmark program adds missing ones when it is
    /// run with the arguments "card write".
    /// </summary>
    static string ListFile(bool isYard) =>
        Path.Combine(
            Resources.Folder,
            "Materials",
            isYard ? "shaders-yard.txt" : "shaders-levels.txt"
        );

    const string Lamps = " LAMPS";

    /// <summary>Begins to compile the list's shaders on another thread; <see cref="Renderer.IsPrepared"/> waits for them.</summary>
    /// <param name="isYard">
    /// Whether the yard is loading. It needs fewer shaders than levels do, and compiling all of them would delay the game's
    /// start.
    /// </param>
    public static void Compile(bool isYard)
    {
        string list = ListFile(isYard);
        // A software renderer doesn't use the list: it needs a shader for each kind of draw call, and the class Rehearsal
        // compiles those in advance.
        if (!Gpu.IsReady || Gpu.IsSoftware || Clock.IsStepped || !File.Exists(list))
            return;
        Forerunner.Begin();
        ShaderProgram.MakeAhead(File.ReadLines(list));
    }

    /// <summary>
    /// Adds the shaders that this scene has used to the list. For each shader with lamp light, the one without it is added
    /// too. A list recorded with soft shadows also serves for hard ones.
    /// </summary>
    public static void Record(bool isYard)
    {
        string list = ListFile(isYard);
        IEnumerable<string> known = File.Exists(list) ? File.ReadAllLines(list) : [];
        File.WriteAllLines(
            list,
            known
                .Union(
                    ShaderProgram
                        .UsedNow.Concat(ShaderProgram.MadeAhead)
                        .SelectMany(static n => new[] { n, n.Replace(Lamps, "") })
                )
                .Order(StringComparer.Ordinal)
                .ToArray()
        );
    }
}
