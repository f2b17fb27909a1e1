namespace Vostrane.Game;

/// <summary>
/// Compiles the shaders that levels need while the loading screen covers the first one. Marks in the preferences tell a
/// later start if the graphics driver has not survived it: then it is never tried again.
/// </summary>
public static class ShaderWarmUp
{
    /// <summary>Megabytes of memory that a machine must have for compiling ahead.</summary>
    const int LeastMemory = 1801;

    const string Never = "neverWarmup";
    const string Attempted = "attemptedWarmup";
    const string Succeeded = "warmupSuccess";

    /// <summary>
    /// Begins to compile as a level begins to load, unless this machine's driver has crashed at it before.
    /// </summary>
    public static void Begin()
    {
        if (Preferences.Has(Attempted) && !Preferences.Has(Succeeded))
            Preferences.SetInt(Never, 1);
        if (Preferences.Has(Never) || Quality.ChosenQuality == 0 || Quality.Memory < LeastMemory)
            return;
        // An earlier success must not hide a crash of this one.
        Preferences.Delete(Succeeded);
        Preferences.SetInt(Attempted, 1);
        Preferences.Save();
        ShaderSet.Compile(Quality.ChosenQuality == 2);
    }

    /// <summary>Whether a loaded scene can be shown without a halt. Ask in each frame until then.</summary>
    public static bool IsDone(string scene)
    {
        if (!Renderer.IsPrepared(scene))
            return false;
        End();
        return true;
    }

    /// <summary>
    /// Records that compiling ahead worked: the driver has survived, or the player has left before the end.
    /// </summary>
    public static void End()
    {
        if (!Preferences.Has(Attempted) || Preferences.Has(Succeeded))
            return;
        Preferences.SetInt(Succeeded, 1);
        Preferences.Save();
    }
}
