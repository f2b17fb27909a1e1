namespace Vostrane.Game;

/// <summary>
/// Compiles a quality level's shaders while the loading screen covers them. Marks in the preferences tell a later start if
/// a driver has not survived it: then it is never tried again.
/// </summary>
public partial class StartGame
{
    /// <summary>Megabytes of memory that a machine must have for it.</summary>
    const int MemoryForWarmUp = 1801;

    /// <summary>By quality level. The lowest does without.</summary>
    public static readonly string[] ShaderVariantCollectionsResourcePaths =
    [
        "",
        "Materials/ShadersMedium",
        "Materials/ShadersHigh",
    ];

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
        bool never = qualitySetting == 0 || Preferences.Has("neverWarmup");
        // The yard comes with few shaders, and a start must not take longer for those of levels.
        bool now =
            warmup && changed && !never && Memory >= MemoryForWarmUp && !GameStateManager.isMenu;
        string kind = now ? "warming up" : "not warming";
        Log.Detail(
            $"SetQuality {kind}, warmup = {warmup}, changedSettings = {changed}, neverWarmup = {never}, triedBefore = {tried}, succeededBefore = {succeeded}"
        );
        if (
            !now
            || qualitySetting >= ShaderVariantCollectionsResourcePaths.Length
            || ShaderSet.Load(ShaderVariantCollectionsResourcePaths[qualitySetting])
                is not { IsWarm: false } shaders
        )
            return;
        Preferences.SetInt("attemptedWarmup", 1);
        Preferences.Save();
        shaders.WarmUp();
        Preferences.SetInt("warmupSuccess", 1);
        Preferences.Save();
    }

    /// <summary>Megabytes.</summary>
    static long Memory => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;
}
