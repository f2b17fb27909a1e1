namespace Vostrane.Game;

/// <summary>The player's garage as it is saved: builds of the vehicles that he owns, and of projects that he is restoring.</summary>
[Serializable]
public class PlayerGarageData
{
    /// <summary>Index in <see cref="garageAuxValues"/> of the garage's version, which grows with every save.</summary>
    const int VersionIndex = 10;

    /// <summary>Builds of the player's vehicles, in the order of the garage.</summary>
    public List<VehiclePreset>? ownedVehicles;

    /// <summary>Unused field, kept for the file format: it is written but never read.</summary>
    public VehiclePreset? selectedVehicle = new();
    public int[] garageAuxValues = new int[40];
    public List<VehiclePreset>? ownedProjects;

    /// <summary>For each of <see cref="ownedProjects"/>, the id of the shop item that completes its restoration.</summary>
    public List<string>? projectFinalizerIds;

    /// <summary>Unused field, kept for the file format: it is always empty.</summary>
    public Dictionary<string, WrapLayerSet>? SavedLayerSets;

    /// <summary>Suspension setups that the player has built himself, by vehicle model.</summary>
    public CustomSuspensionPresetContainer?[]? customSuspensionContainers;

    /// <summary>
    /// Version of the garage, which grows with every save. Of two copies, the one with the higher version is newer.
    /// </summary>
    internal int Version
    {
        get => garageAuxValues[VersionIndex];
        set => garageAuxValues[VersionIndex] = value;
    }

    /// <summary>Copies the garage for saving, so that the player can change his vehicles while the copy is being written.</summary>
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
