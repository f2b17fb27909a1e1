using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Hangs the bolt-on parts of the build on the vehicle, and keeps build and vehicle in step.</summary>
public partial class AttachmentManager : Component
{
    /// <summary>Number of categories with models; horns have none.</summary>
    public const int Categories = 15;

    /// <summary>Fitted parts on the vehicle, by category.</summary>
    public List<Attachment>[] SpawnedAttachments { get; private set; } =
    [.. Enumerable.Range(0, Categories).Select(static _ => new List<Attachment>())];

    /// <summary>How many parts the model offers, by category.</summary>
    public int[] amountsOfAttachments { get; private set; } = new int[Categories];

    /// <summary>The objects that the parts of each category hang on.</summary>
    public GameObject?[] AttachmentParents { get; private set; } = [];
    public VehicleInfo? vehicleInfo { get; private set; }
    CarUpgrader? upg;

    /// <summary>Build of the vehicle. It alone knows what is owned and fitted.</summary>
    VehiclePreset Build => vehicleInfo!.vehiclePreset!;

    /// <summary>Category of the part that the workshop shows; fitting others never takes it away.</summary>
    public int tempType = -1;
    public int tempAttachmentIndex = -1;
    public bool spawning { get; private set; }
    bool initialized;
    public bool fullyInitialized { get; private set; }
    public bool hasMuffler { get; private set; }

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

    /// <summary>
    /// Finds the holders of the parts: a category's parts hang below the child whose name contains the category's.
    /// </summary>
    void FindHolders() =>
        AttachmentParents = [
            .. Enum.GetNames<AttachmentCategories>()
                .Select(name => Object.Children.LastOrDefault(child => child.Name.Contains(name))),
        ];

    /// <summary>
    /// Fits the parts of the build, and changes only what differs: nobody sees a vehicle without what it keeps.
    /// </summary>
    public void LoadInstalledAttachments()
    {
        Init();
        if (vehicleInfo!.vehiclePreset is not { } build)
            return;
        for (int c = 0; c < Categories; c++)
            AddPartsOfBody(c);
        for (int c = 0; c < Categories; c++)
            foreach (Attachment part in SpawnedAttachments[c].ToArray())
                if (!build.Wears(c, part.thisAttachmentInfo.attachmentID))
                    Despawn(c, part);
        if (vehicleInfo.aiCar && !build.vehicleName.Contains("AI_", StringComparison.Ordinal))
            AddPartsByChance(build.modelId);
        Log.Detail($"Starting Spawner for {vehicleInfo.Name}");
        StartRoutine(Spawner(0, Categories - 1, -1));
    }

    /// <summary>
    /// Adds the parts that come with the body. Once a build owns them, it decides whether they are on.
    /// </summary>
    void AddPartsOfBody(int category)
    {
        foreach (AttachmentDataContainerNonSo part in PartsOf(category))
        {
            int id = part.attachmentId;
            if (!part.attachmentInfo.comesWithBody || Build.Owns(category, id))
                continue;
            bool isReplaced = Array.Exists(
                PartsOf(category),
                other =>
                    Build.Wears(category, other.attachmentId)
                    && Replaces(other.attachmentInfo, part.attachmentInfo)
            );
            Build.SetPart(category, id, true, !isReplaced);
        }
    }

    /// <summary>Adds random parts, so that no two rivals look the same.</summary>
    void AddPartsByChance(int model)
    {
        bool[,] worn = Build.CopyOfWorn();
        for (int c = 0; c < Categories; c++)
        {
            int count = amountsOfAttachments[c];
            int limit = (AttachmentCategories)c switch
            {
                AttachmentCategories.FenderFlares => 0,
                AttachmentCategories.Fascia => Math.Min(count, 6),
                AttachmentCategories.Hoods => Math.Min(count, 3),
                AttachmentCategories.Beds when model == 17 => ChooseBeds(count, worn),
                _ => count,
            };
            if (limit > 0 && count > 0)
                worn[c, Chance.Game.Range(0, Math.Min(limit, count))] = true;
        }
        Build.Wear(WithoutMisfits(worn, -1, -1));
    }

    /// <summary>
    /// Bed parts of a random truck: one truck in two may carry more than its own bed, and then loses its roof racks,
    /// which would be in the way.
    /// </summary>
    static int ChooseBeds(int count, bool[,] worn)
    {
        if (Chance.Game.Range(0, 100) <= 50)
            return 1;
        for (int rack = 0; rack <= 2; rack++)
            worn[(int)AttachmentCategories.Top, rack] = false;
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
}
