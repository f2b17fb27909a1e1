namespace Vostrane.Engine;

/// <summary>
/// The shaders that earlier runs needed on this machine, so that the next can compile them while nothing moves instead of
/// halting the picture at their first use. A file in the data folder; another build of the game begins anew.
/// </summary>
public sealed class ShaderSet
{
    static readonly string build = typeof(ShaderSet).Module.ModuleVersionId.ToString();

    readonly List<string> shaders;

    ShaderSet(List<string> shaders) => this.shaders = shaders;

    static string FileOf(string name) => Path.Combine(DataFolder.Path, "shaders", name + ".txt");

    /// <summary>The set of this name, or null if there is none yet.</summary>
    public static ShaderSet? Load(string name)
    {
        try
        {
            return
                File.Exists(FileOf(name))
                && File.ReadAllLines(FileOf(name)) is [var first, ..] all
                && first == build
                ? new ShaderSet([.. all.Skip(1)])
                : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Adds to the set what the scene that ends has drawn with.</summary>
    public static void Keep(string name)
    {
        List<string> known = Load(name)?.shaders ?? [];
        string[] more = [.. ShaderProgram.UsedNow.Except(known)];
        if (more.Length == 0)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(FileOf(name))!);
            File.WriteAllLines(FileOf(name), [build, .. known, .. more]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The list of shaders can't be written: {e.Message}");
        }
    }

    /// <summary>Nothing is left to compile.</summary>
    public bool IsWarm => !Gpu.IsReady || !shaders.Except(ShaderProgram.Made).Any();

    /// <summary>Compiles them all before it returns.</summary>
    public void WarmUp()
    {
        foreach (string shader in shaders)
            if (shader.Split('|') is [var vertex, var fragment, var switches, var more])
                ShaderProgram.Get(vertex, fragment, switches, more);
    }
}
