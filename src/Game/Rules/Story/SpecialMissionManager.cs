namespace Vostrane.Game;

/// <summary>Keeps the player's progress in the series of special missions, and opens their missions.</summary>
public static class SpecialMissionManager
{
    public const string GroupName = "SpecialMissionManager";
    const int Tracks = 3;

    /// <summary>Model id of the old vehicle of each series.</summary>
    public static readonly int[] vehicleIds = [19, 24, 25];

    /// <summary>Text ids of the level of each series, and of the person who lives there.</summary>
    public static readonly string[] levels = ["2Desert", "7Badlands", "5Arena"];
    public static readonly string[] people = ["StoryInes", "StoryMarta", "StoryBruno"];

    /// <summary>The special mission that was last offered to the player; he may have started or finished it since.</summary>
    public static SpecialMission? Offered
    {
        get => field.Living();
        internal set;
    }

    /// <summary>
    /// The mission on offer in this level that continues a series which the player has begun; null if there is none.
    /// </summary>
    public static SpecialMission? Next => Find(static mission => mission.Stage > 0);

    /// <summary>The first mission on offer in this level that fits; null if there is none.</summary>
    internal static SpecialMission? Find(Predicate<SpecialMission> which) =>
        MissionController.Current.Living()?.Object.GetAllInChildren<SpecialMission>().Find(which);

    /// <summary>
    /// The rare parts that the player must still hand over before the next mission of a series; 0 if it is free or paid for.
    /// </summary>
    public static int PartsForNext(int track) =>
        PriceOf($"Special{track}Stage{StageOf(track)}", "RP") ?? 0;

    /// <summary>Number of the level in which a series takes place.</summary>
    public static int LevelOf(int track) =>
        LevelList.Levels.First(level => level.TextId == levels[track]).Number;

    /// <summary>The stage that the player has reached in a series of special missions, from 0 to 10.</summary>
    public static int StageOf(int track) =>
        AuxCell.SpecialTrack(track).Of(NativeManager.playerData3);

    /// <summary>
    /// The stages of a series that the player has driven: a mission that he has opened with rare parts, but not driven yet,
    /// restores nothing of its vehicle.
    /// </summary>
    public static int DrivenOf(int track)
    {
        int stage = StageOf(track);
        return SpecialMissionsInfo.IsOpening(stage) ? stage - 1 : stage;
    }

    /// <summary>
    /// Stores the stage that the player has reached in a series of special missions. With the first, he takes its letters along.
    /// </summary>
    public static void Reach(int track, int stage)
    {
        if (stage > 0 && StageOf(track) == 0)
            NativeManager.playerData3.Progress.BeginErrands(Favour.NoteOf(track));
        AuxCell.SpecialTrack(track).Of(NativeManager.playerData3) = stage;
    }

    /// <summary>
    /// The series whose character waits in another level, now that the player has brought him all that he asked for; null if there is
    /// none.
    /// </summary>
    internal static int? ReadyElsewhere =>
        Enumerable
            .Range(0, Tracks)
            .Where(static track =>
                IsUnderWay(track)
                && LevelOf(track) != LevelList.Current.Number
                && Favour.Of(track, StageOf(track)) is { Length: > 0 } wanted
                && Array.TrueForAll(wanted, static favour => favour.IsDone)
            )
            .Select(static track => (int?)track)
            .FirstOrDefault();

    /// <summary>Whether the player has begun a series and not finished it.</summary>
    internal static bool IsUnderWay(int track) =>
        StageOf(track) is > 0 and < GarageManager.ProjectSteps;

    /// <summary>
    /// Loads one of the vehicles that come with the special missions, with its parts and paint; null if there is no such
    /// vehicle.
    /// </summary>
    public static VehiclePreset? ReadBuild(string name)
    {
        if (Resources.Load<TextAsset>("Story/" + name) is not { } asset)
            return null;
        VehiclePreset? build = GarageManager.Instance.DeserializeJsonPreset(asset);
        if (build is null)
            return null;
        build.HandleNewParts();
        // Clears the vehicle's name, so that the game displays the name of its model.
        build.Rename("");
        return build;
    }

    /// <summary>The old vehicle of a series, in the state in which the player finds it.</summary>
    public static VehiclePreset? ProjectOf(int track) =>
        ReadBuild($"Project{track}")?.NamedByModel();

    /// <summary>
    /// Vehicles that the player has earned with whole stories and that still wait among his projects, instead of in his garage.
    /// </summary>
    public static IEnumerable<VehiclePreset> EarnedVehicles =>
        (GarageManager.Instance.garageData.ownedProjects ?? []).Where(static build =>
            StageOf(build.auxValues[AuxIndex.ProjectTrack]) >= GarageManager.ProjectSteps
        );

    /// <summary>
    /// If the player has bought a later stage of a series of special missions, moves him on to it. Then shows those missions
    /// in the level that are on offer at his present stages.
    /// </summary>
    public static void RefreshSpecialMissions()
    {
        for (int track = 0; track < Tracks; track++)
        {
            bool[] owned = BackendLogin.Instance.Shop.CheckIfHasMissions(
                SpecialMissionsInfo.IdsOf(track)
            );
            int before = StageOf(track);
            int stage = before;
            for (int item = 0; item < owned.Length; item++)
                if (owned[item])
                    stage = Math.Max(stage, SpecialMissionsInfo.StageOf(item));
            Reach(track, stage);
            if (stage > before && stage is >= 2 and <= 9)
                AddProject(track);
        }
        if (MissionController.Current is not { } control || control == null)
            return;
        foreach (SpecialMission mission in control.Object.GetAllInChildren<SpecialMission>(true))
            mission.RefreshAvailability();
    }

    static void AddProject(int track)
    {
        GarageManager garage = GarageManager.Instance;
        if (
            garage.garageData.ownedProjects is { } projects
            && !projects.Exists(build => build.modelId == vehicleIds[track])
            && ProjectOf(track) is { } wreck
        )
            garage.AddProjectVehicleToGarage(wreck, $"Special{track}FinalUnlock", track);
    }

    /// <summary>
    /// Price of an item for special missions in a currency ("GD" for gold, "RP" for rare parts); null if it has no price in
    /// it.
    /// </summary>
    internal static int? PriceOf(string id, string currency) =>
        BackendLogin.Instance.Shop.GetMissionCatalogItemByName(id) is { } item
        && item.Prices.TryGetValue(currency, out int price)
            ? price
            : null;

    /// <summary>Whether the mission is free or already paid for.</summary>
    internal static bool IsPaid(SpecialMission mission) =>
        mission.rarePartsPrice <= 0 || mission.Stage >= mission.thisSpecialMissionId + 1;

    /// <summary>Opens a mission that the player has paid for, and saves that.</summary>
    internal static void Open(SpecialMission mission)
    {
        Reach(mission.thisSpecialMissionTrack, mission.thisSpecialMissionId + 1);
        NativeManager.SaveData(false, false);
    }
}
