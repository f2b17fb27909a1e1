namespace Vostrane.Game;

/// <summary>The garage as it is stored: the builds the player owns and restores.</summary>
[Serializable]
public class PlayerGarageData
{
    /// <summary>The entry of <see cref="garageAuxValues"/> that grows with every save.</summary>
    const int VersionIndex = 10;

    /// <summary>The player's vehicles, in garage order.</summary>
    public List<VehiclePreset>? ownedVehicles;

    /// <summary>An old field that is written but never read.</summary>
    public VehiclePreset? selectedVehicle = new();
    public int[] garageAuxValues = new int[40];
    public List<VehiclePreset>? ownedProjects;

    /// <summary>An id for each project, in the same order.</summary>
    public List<string>? projectFinalizerIds;

    /// <summary>An old field that is never filled.</summary>
    public Dictionary<string, WrapLayerSet>? SavedLayerSets;

    /// <summary>The player's own suspension builds, by vehicle model.</summary>
    public CustomSuspensionPresetContainer?[]? customSuspensionContainers;

    /// <summary>The save's version: of two copies, the higher one is newer.</summary>
    internal int Version
    {
        get => garageAuxValues[VersionIndex];
        set => garageAuxValues[VersionIndex] = value;
    }

    /// <summary>
    /// The garage as it is now, in the form for files. The live builds stay as they are and may change while it is being
    /// written.
    /// </summary>
    public PlayerGarageData ForFile()
    {
        var copy = (PlayerGarageData)MemberwiseClone();
        copy.ownedVehicles = ownedVehicles?.ConvertAll(build => build.ForFile());
        copy.ownedProjects = ownedProjects?.ConvertAll(build => build.ForFile());
        copy.selectedVehicle = selectedVehicle?.ForFile();
        copy.garageAuxValues = [.. garageAuxValues];
        copy.projectFinalizerIds = projectFinalizerIds?.ToList();
        copy.customSuspensionContainers = customSuspensionContainers
            ?.Select(own =>
                own == null
                    ? null
                    : new CustomSuspensionPresetContainer
                    {
                        customSuspensions = own.customSuspensions?.ToList(),
                    }
            )
            .ToArray();
        return copy;
    }
}
