using Silk.NET.OpenGL;

namespace Vostrane.Engine;

/// <summary>
/// A list of the scenes whose shaders this machine's driver has compiled. It lies beside the driver's shader cache, so
/// that both are cleared together; another driver or changed shaders start a new list.
/// </summary>
static class CompiledScenes
{
    static string ListFile => Path.Combine(CacheFolder.Path, "compiled.txt");

    static string Compiler =>
        $"{ShaderProgram.SumOfSources():x} {Gpu.Gl.GetStringS(StringName.Version)} with lamps";

    /// <summary>
    /// Names of the shaders that the scene's first frames use; null if the scene hasn't been drawn on this machine yet. If
    /// the cache folder can't be written, the list is empty, because the driver can't store compiled shaders there either.
    /// </summary>
    public static IReadOnlyList<string>? ProgramsOf(string scene)
    {
        try
        {
            Directory.CreateDirectory(CacheFolder.Path);
            if (
                File.Exists(ListFile)
                && File.ReadAllLines(ListFile) is [var first, .. var known]
                && first == Compiler
            )
            {
                int at = Array.IndexOf(known, scene);
                return at < 0
                    ? null
                    : [.. known.Skip(at + 1).TakeWhile(static line => line.Contains('|'))];
            }
            File.WriteAllText(ListFile, Compiler + "\n");
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    public static void Add(string scene, IEnumerable<string> programs)
    {
        try
        {
            File.AppendAllLines(ListFile, [scene, .. programs]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The list of compiled scenes can't be written: {e.Message}");
        }
    }
}
