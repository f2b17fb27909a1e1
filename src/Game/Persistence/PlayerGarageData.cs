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

    /// <summary>Creates the lists of vehicles, projects and suspension setups if the save is so old that it lacks them.</summary>
    internal void FillMissing()
    {
        ownedVehicles ??= [];
        ownedProjects ??= [];
        projectFinalizerIds ??= [];
        int models = DefaultAttachmentData.defaultRim.Length;
        if (customSuspensionContainers is not { } containers || containers.Length < models)
            Array.Resize(ref customSuspensionContainers, models);
    }

    /// <summary>Removes entries that could not be read as vehicles.</summary>
    internal void RemoveDamaged()
    {
        ownedVehicles?.RemoveAll(static build => build == null);
        ownedProjects?.RemoveAll(static build => build == null);
    }

    /// <summary>Puts a vehicle at the front of the garage.</summary>
    internal void Add(VehiclePreset build) => (ownedVehicles ??= []).Insert(0, build);

    internal void AddLast(VehiclePreset build) => (ownedVehicles ??= []).Add(build);

    /// <summary>Removes a vehicle; false if the garage doesn't have it.</summary>
    internal bool Remove(VehiclePreset build) => ownedVehicles?.Remove(build) ?? false;

    /// <summary>Adds a vehicle that the player is going to restore.</summary>
    /// <param name="finalizer">Id of the shop item that completes its restoration.</param>
    internal void AddProject(VehiclePreset wreck, string finalizer)
    {
        (ownedProjects ??= []).Insert(0, wreck);
        (projectFinalizerIds ??= []).Insert(0, finalizer);
    }

    internal void RemoveProject(int index)
    {
        ownedProjects!.RemoveAt(index);
        if (index < projectFinalizerIds?.Count)
            projectFinalizerIds.RemoveAt(index);
    }

    /// <summary>The suspension set-ups that the player has built for a model.</summary>
    internal List<SuspensionPrebuilt> OwnSetups(int model)
    {
        FillMissing();
        return (customSuspensionContainers![model] ??= new()).customSuspensions ??= [];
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
