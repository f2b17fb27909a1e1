namespace Vostrane.Game;

/// <summary>The wrap that a vehicle was sold with can be had back for nothing.</summary>
public sealed partial class WrapManager
{
    Button SetDefaultsButton = null!;

    /// <summary>Finds the wrap of the build that the vehicle was bought as.</summary>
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
