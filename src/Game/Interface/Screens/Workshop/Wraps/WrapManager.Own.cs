namespace Vostrane.Game;

/// <summary>The part of the wrap editor that restores, for free, the wrap with which the vehicle was sold.</summary>
public sealed partial class WrapManager
{
    Button SetDefaultsButton = null!;

    /// <summary>Finds the wrap with which the vehicle was sold.</summary>
    static void GetDefaultWraps(out bool success, out List<WrapLayerInfo>? wraps)
    {
        VehiclePreset? sold = null;
        GameObject
            .FindFirst<MenuGarageCarSpawner>()
            .Living()
            ?.GetVehiclePreset(Build.sourcePresetName, out sold);
        wraps = sold?.wrapLayers;
        success = wraps is { Count: > 0 };
    }

    void CheckIfHasDefaults()
    {
        GetDefaultWraps(out bool success, out _);
        SetDefaultsButton.Object.Active = success;
    }

    void LoadDefaultWraps()
    {
        GetDefaultWraps(out bool success, out List<WrapLayerInfo>? wraps);
        if (!success)
            return;
        ApplyLayerSet(wraps!);
        isAtDefaultWraps = true;
        GetDefaultLayers();
        relay.ShowPrice();
    }
}
