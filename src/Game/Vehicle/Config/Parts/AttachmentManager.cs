using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Attaches the build's bolt-on parts to the vehicle, and updates both the build and the vehicle when parts change.
/// </summary>
public partial class AttachmentManager : Component
{
    /// <summary>Number of part categories that have models; horns, the last category, have none.</summary>
    public const int Categories = 15;

    /// <summary>Fitted parts on the vehicle, by category.</summary>
    public List<Attachment>[] SpawnedAttachments { get; private set; } =
    [.. Enumerable.Range(0, Categories).Select(static _ => new List<Attachment>())];

    /// <summary>Number of parts that the model offers in each category.</summary>
    public int[] amountsOfAttachments { get; private set; } = new int[Categories];

    /// <summary>Parent objects of the parts, one for each category.</summary>
    public GameObject?[] AttachmentParents { get; private set; } = [];
    public VehicleInfo? vehicleInfo { get; private set; }
    CarUpgrader? upg;

    /// <summary>The vehicle's build, which stores the parts that are owned and fitted.</summary>
    VehiclePreset Build => vehicleInfo!.vehiclePreset!;

    /// <summary>Category of the part that is selected in the workshop. That part isn't removed when others are fitted.</summary>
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

    /// <summary>Finds the parent object for each category: the child whose name contains the category's name.</summary>
    void FindHolders() =>
        AttachmentParents = [
            .. Enum.GetNames<AttachmentCategories>()
                .Select(name => Object.Children.LastOrDefault(child => child.Name.Contains(name))),
        ];

    /// <summary>
    /// Fits the parts of the build. Only differences are changed, so that parts that stay never disappear for a moment.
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
        StartRoutine(Spawner());
    }

    /// <summary>
    /// Adds parts that belong to the body but are missing in the build. Once the build owns them, it decides whether they are
    /// fitted.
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

    /// <summary>Adds random parts, so that rivals look different from each other.</summary>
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
    /// Returns how many of a model's load beds a rival's truck may choose from. For about half of the trucks this is 1, the
    /// stock bed. The others may get any bed, and lose their roof racks, which would be in its way.
    /// </summary>
    static int ChooseBeds(int count, bool[,] worn)
    {
        if (Chance.Game.Range(0, 100) <= 50)
            return 1;
        for (int rack = 0; rack <= 2; rack++)
            worn[(int)AttachmentCategories.Top, rack] = false;
        return count;
    }

    /// <summary>Whether a category that has a part on the stock vehicle is empty now.</summary>
    public bool IsBareWhereStockIsNot(AttachmentCategories category) =>
        SpawnedAttachments[(int)category].Count == 0
        && Array.Exists(
            PartsOf((int)category),
            static part => part.attachmentInfo.isDefaultAttachment
        );

    /// <summary>The ids of the tube bumper and the ram among the front parts.</summary>
    const int TubeBumper = 5;
    const int Ram = 7;

    /// <summary>
    /// Whether the winch sits further back than on most bumpers, which have a place for it on their front. The stock bumper and
    /// the tube bumper are thin and hold it in their middle; a ram's plate hides it, and its hook would stick through.
    /// </summary>
    public bool HoldsWinchInside =>
        !SpawnedAttachments[(int)AttachmentCategories.Front]
            .Exists(static part =>
                part.thisAttachmentInfo
                    is { isDefaultAttachment: false, attachmentID: not (TubeBumper or Ram) }
            );

    public AttachmentInfo? QuickGetAttInfo(int category, int id) =>
        PartsOf(category).ElementAtOrDefault(id)?.attachmentInfo;

    /// <summary>Returns the fitted part with that category and id; null if there is none.</summary>
    public Attachment? GetSpawnedAttachment(int category, int id) =>
        SpawnedAttachments[category].FindLast(part => part.thisAttachmentInfo.attachmentID == id);
}
