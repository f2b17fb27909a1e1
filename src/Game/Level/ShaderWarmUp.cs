namespace Vostrane.Game;

/// <summary>
/// Compiles the shaders that levels need, while the first loading screen is shown. If the graphics driver crashes during
/// that, a mark in the preferences keeps later starts from trying again.
/// </summary>
public static class ShaderWarmUp
{
    /// <summary>Memory in megabytes that a machine must have for compiling shaders ahead.</summary>
    const int LeastMemory = 1801;

    const string Never = "neverWarmup";
    const string Attempted = "attemptedWarmup";
    const string Succeeded = "warmupSuccess";

    /// <summary>Begins to compile the shaders while a scene loads, unless an earlier attempt crashed the graphics driver.</summary>
    /// <param name="isYard">True for the yard, which is the scene behind the menu; false for a level.</param>
    public static void Begin(bool isYard = false)
    {
        if (Preferences.Has(Attempted) && !Preferences.Has(Succeeded))
            Preferences.SetInt(Never, 1);
        if (Preferences.Has(Never) || Quality.ChosenQuality == 0 || Quality.Memory < LeastMemory)
            return;
        // Deletes the mark that an earlier attempt succeeded. If the game crashes during this attempt, the mark is missing at
        // the next start, which then never compiles shaders ahead again.
        Preferences.Delete(Succeeded);
        Preferences.SetInt(Attempted, 1);
        Preferences.Save();
        ShaderSet.Compile(isYard);
    }

    /// <summary>
    /// Whether a scene can be shown without pauses for compiling shaders. Call this in each frame until it returns true.
    /// </summary>
    /// <param name="isDriven">Whether vehicles drive in the scene, so that they may switch on their headlights.</param>
    public static bool IsDone(string scene, bool isDriven)
    {
        if (!Renderer.IsPrepared(scene, isDriven))
            return false;
        End();
        return true;
    }

    /// <summary>Records that compiling the shaders hasn't crashed the game, so that the next start may compile them again.</summary>
    public static void End()
    {
        if (!Preferences.Has(Attempted) || Preferences.Has(Succeeded))
            return;
        Preferences.SetInt(Succeeded, 1);
        Preferences.Save();
    }
}
