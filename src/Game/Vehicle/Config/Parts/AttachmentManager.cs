using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Hangs the bolt-on parts of the build on the vehicle, and keeps build and vehicle in step.</summary>
public partial class AttachmentManager : Component
{
    /// <summary>Horns have no model.</summary>
    public const int Categories = 15;

    // Part numbers by category, the working copy of the build's grids.
    public List<int>[] ownedAttList { get; private set; } = Lists<int>();
    public List<int>[] installedAttList { get; private set; } = Lists<int>();

    /// <summary>What hangs on the vehicle, by category.</summary>
    public List<Attachment>[] SpawnedAttachments { get; private set; } = Lists<Attachment>();

    /// <summary>How many parts the model offers, by category.</summary>
    public int[] amountsOfAttachments { get; private set; } = new int[Categories];

    /// <summary>The objects that the parts of each category hang on.</summary>
    public GameObject?[] AttachmentParents { get; private set; } = [];
    public VehicleInfo? vehicleInfo { get; private set; }
    CarUpgrader? upg;

    /// <summary>The part that the workshop shows; fitting others never takes it away.</summary>
    public int tempType = -1;
    public int tempAttachmentIndex = -1;
    public int selectedFrontLights;
    int selectedRoofLights;
    public bool spawning { get; private set; }
    bool initialized;
    public bool fullyInitialized { get; private set; }
    public bool hasMuffler { get; private set; }

    static List<T>[] Lists<T>() => [.. Enumerable.Range(0, Categories).Select(_ => new List<T>())];

    void RefreshLights()
    {
        if (vehicleInfo!.hlc != null)
            vehicleInfo.hlc!.RefreshAttachmentLights();
    }

    public List<Attachment> FittedBeds => SpawnedAttachments[(int)AttachmentCategories.Beds];

    AttachmentDataContainerNonSo[] PartsOf(int category) =>
        vehicleInfo!.vehicleDataContainer is { } data
            ? data.attachmentDataCollection.attachmentDatas[category].attachments
            : [];

    protected override void OnFirstFrame()
    {
        Init();
        LoadInstalledAttachments();
    }

    void Init()
    {
        if (initialized)
            return;
        vehicleInfo = GetInParents<VehicleInfo>(true);
        upg = vehicleInfo!.carUpgrader;
        FindHolders();
        for (int c = 0; c < Categories; c++)
            amountsOfAttachments[c] = PartsOf(c).Length;
        initialized = true;
    }

    /// <summary>A category's parts hang below the child whose name contains the category's.</summary>
    void FindHolders() =>
        AttachmentParents = [
            .. Enum.GetNames<AttachmentCategories>()
                .Select(name => Object.Children.LastOrDefault(child => child.Name.Contains(name))),
        ];

    /// <summary>Takes the build's lists, and changes what differs: nobody sees a vehicle without what it keeps.</summary>
    public void LoadInstalledAttachments()
    {
        Init();
        if (vehicleInfo!.vehiclePreset is not { } build)
            return;
        for (int c = 0; c < Categories; c++)
        {
            ownedAttList[c] = Set(build.ownedAttachmentsExtensible, c);
            installedAttList[c] = Set(build.installedAttachmentsExtensible, c);
            AddPartsOfBody(c);
        }
        for (int c = 0; c < Categories; c++)
            foreach (Attachment part in SpawnedAttachments[c].ToArray())
                if (!installedAttList[c].Contains(part.thisAttachmentInfo.attachmentID))
                    Despawn(c, part);
        if (vehicleInfo.aiCar && !build.vehicleName.Contains("AI_", StringComparison.Ordinal))
            AddPartsByChance(build.modelId);
        Log.Detail($"Starting Spawner for {vehicleInfo.Name}");
        StartRoutine(Spawner(0, Categories - 1, -1));
    }

    /// <summary>Once a build owns them, it decides whether they are on.</summary>
    void AddPartsOfBody(int category)
    {
        foreach (AttachmentDataContainerNonSo part in PartsOf(category))
        {
            int id = part.attachmentId;
            if (!part.attachmentInfo.comesWithBody || ownedAttList[category].Contains(id))
                continue;
            ownedAttList[category].Add(id);
            if (
                !installedAttList[category]
                    .Exists(worn =>
                        QuickGetAttInfo(category, worn) is { } other
                        && Replaces(other, part.attachmentInfo)
                    )
            )
                installedAttList[category].Add(id);
        }
    }

    static List<int> Set(bool[,] grid, int category)
    {
        List<int> ids = [];
        if (category < grid.GetLength(0))
            for (int id = 0; id < grid.GetLength(1); id++)
                if (grid[category, id])
                    ids.Add(id);
        return ids;
    }

    /// <summary>No two rivals look the same.</summary>
    void AddPartsByChance(int model)
    {
        for (int c = 0; c < Categories; c++)
        {
            int count = amountsOfAttachments[c];
            int limit = (AttachmentCategories)c switch
            {
                AttachmentCategories.FenderFlares => 0,
                AttachmentCategories.Fascia => Math.Min(count, 6),
                AttachmentCategories.Hoods => Math.Min(count, 3),
                AttachmentCategories.Beds when model == 17 => ChooseBeds(count),
                _ => count,
            };
            if (limit > 0 && count > 0)
                installedAttList[c].Add(Chance.Game.Range(0, Math.Min(limit, count)));
        }
        Wear(WithoutMisfits(InstalledGrid(), -1, -1));
    }

    /// <summary>One truck in two may carry more than its own bed; the racks of that one's roof would be in the way.</summary>
    int ChooseBeds(int count)
    {
        if (Chance.Game.Range(0, 100) <= 50)
            return 1;
        installedAttList[(int)AttachmentCategories.Top].RemoveAll(static id => id is 0 or 1 or 2);
        return count;
    }

    public void LoadInstalledCategory(AttachmentCategories category, int skipId)
    {
        DespawnCategory((int)category);
        StartRoutine(Spawner((int)category, (int)category, skipId));
    }

    /// <summary>Whether nothing is fitted where the model comes with something.</summary>
    public bool IsBareWhereStockIsNot(AttachmentCategories category) =>
        SpawnedAttachments[(int)category].Count == 0
        && Array.Exists(
            PartsOf((int)category),
            static part => part.attachmentInfo.isDefaultAttachment
        );

    public AttachmentInfo? QuickGetAttInfo(int category, int id) =>
        PartsOf(category).ElementAtOrDefault(id)?.attachmentInfo;

    /// <summary>The last fitted part of that number.</summary>
    public Attachment? GetSpawnedAttachment(int category, int id) =>
        SpawnedAttachments[category].FindLast(part => part.thisAttachmentInfo.attachmentID == id);

    /// <summary>Writes what is owned and fitted into the build. The vehicle of the day's event stays as it came.</summary>
    public void SaveData(bool save)
    {
        if (
            vehicleInfo!.aiCar
            || Session.Current.dailyRaceMode
            || vehicleInfo.vehiclePreset is not { } build
        )
            return;
        build.auxValues[AuxIndex.FrontLightPattern] = selectedFrontLights;
        build.auxValues[AuxIndex.RoofLightPattern] = selectedRoofLights;
        build.ownedAttachmentsExtensible = Grid(ownedAttList);
        build.installedAttachmentsExtensible = Grid(installedAttList);
        if (save)
            BuildStore.Current?.Save();

        static bool[,] Grid(List<int>[] lists)
        {
            bool[,] grid = new bool[100, 100];
            for (int c = 0; c < lists.Length; c++)
                foreach (int id in lists[c])
                    if (id is >= 0 and < 100)
                        grid[c, id] = true;
            return grid;
        }
    }
}
