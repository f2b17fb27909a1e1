namespace Vostrane.Game;

/// <summary>
/// Compiles the shaders of earlier drives while the loading screen covers the level. Marks in the preferences tell a later
/// start if a driver has not survived it: then it is never tried again.
/// </summary>
public partial class Quality
{
    /// <summary>Megabytes of memory that a machine must have for it.</summary>
    const int MemoryForWarmUp = 1801;

    /// <summary>The name of this level's set in this quality; the lowest does without.</summary>
    string? ShaderVariantCollection =>
        qualitySetting switch
        {
            1 => $"medium{Object.Scene.BuildIndex}",
            2 => $"high{Object.Scene.BuildIndex}",
            _ => null,
        };

    void WarmUpShaders(bool warmup)
    {
        bool changed = Preferences.Has("changedQuality");
        bool tried = Preferences.Has("attemptedWarmup");
        bool succeeded = Preferences.Has("warmupSuccess");
        if (tried && !succeeded)
        {
            Preferences.SetInt("neverWarmup", 1);
            Preferences.Save();
        }
        bool never = ShaderVariantCollection is null || Preferences.Has("neverWarmup");
        // The yard comes with few shaders, and a start must not take longer for those of levels.
        bool now =
            warmup && changed && !never && Memory >= MemoryForWarmUp && !GameStateManager.isMenu;
        string said = now
            ? "SetQuality warming up, warmup = {0}, changedSettings = {1}, neverWarmup = {2}, triedBefore = {3}, succeededBefore = {4}"
            : "SetQuality not warming, warmup = {0}, changedSettings = {1}, neverWarmup = {2}, triedBefore = {3}, succeededBefore = {4}";
        Log.Detail($"{string.Format(said, warmup, changed, never, tried, succeeded)}");
        if (!now || ShaderSet.Load(ShaderVariantCollection!) is not { IsWarm: false } shaders)
            return;
        Preferences.SetInt("attemptedWarmup", 1);
        Preferences.Save();
        shaders.WarmUp();
        Preferences.SetInt("warmupSuccess", 1);
        Preferences.Save();
    }

    /// <summary>Remembers at a level's end what its pictures needed.</summary>
    void KeepShaders()
    {
        if (
            ShaderVariantCollection is { } set
            && !NativeManager.isUnsaved
            && Object.Scene.BuildIndex != LevelList.Menu
        )
            ShaderSet.Keep(set);
    }

    /// <summary>Megabytes.</summary>
    static long Memory => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;
}
