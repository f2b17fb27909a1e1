using System.Text.Json.Serialization;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// The complete build of one vehicle: model, parts, wheels, suspension, paint, tuning and damage. Files and messages use
/// these field names in this order. A build from an old file may lack fields until <see cref="HandleNewParts"/> has updated it.
/// </summary>
[Serializable]
public partial class VehiclePreset
{
    // Number of the vehicle model, 0 to 30; all tables of models use it as their index.
    public int modelId;

    // The front wheels: which rims and tyres the player owns (the index is the id in the catalogue), the ids of the fitted
    // rim and tyre, and the levels of rim size, tyre size and width.
    public bool[] ownedRims = new bool[100];
    public bool[] ownedTires = new bool[40];
    public int installedRims;
    public int installedTires;
    public int rimLevel;
    public int tireLevel;
    public int wheelWidthLevel;

    // Upgrade levels: engine 0 to 7, suspension 0 to 5, wheels 0 to 10.
    public int engineUpgradeLevel;
    public int suspensionUpgradeLevel;
    public int wheelUpgradeLevel;
    public SerializableColor mainColor;

    // Owned and fitted parts in the oldest format, with one array for the whole vehicle; kept so that old builds can be
    // converted.
    public bool[] ownedAttachments = new bool[150];
    public bool[] installedAttachments = new bool[150];

    // Levels, slider positions, switches and other numbers of the vehicle. The constants in AuxIndex and SetupIndex name the
    // entries.
    public int[] auxValues = new int[40];
    public int[] setupValues = [.. DefaultAttachmentData.defaultSetupValues];

    // The name on the licence plate and in the garage.
    public string vehicleName = "";

    // The second paint colour (secColor), the third one (terColor), the colour of the dirt on the body, and how dirty the
    // body is, 0 to 1.
    public SerializableColor secColor = new(0.23f, 0.23f, 0.23f, 1);
    public SerializableColor terColor = new(0.13f, 0.13f, 0.13f, 1);
    public SerializableColor dirtColor = new(0.5f, 0.5f, 0.5f, 1);
    public float dirtiness;
    public float health = 1;

    // Second format of owned and fitted parts: whether the vehicle was converted to it, and an array for each area of the
    // vehicle. It is kept so that old saves can be converted.
    public bool convertedToSeparateAttachmentSystem;
    public bool[] ownedFrontAttachments = [];
    public bool[] ownedRearAttachments = [];
    public bool[] ownedMidAttachments = [];
    public bool[] ownedTopAttachments = [];
    public bool[] ownedMiscAttachments = [];
    public bool[] ownedHeadlightsAttachments = [];
    public bool[] installedFrontAttachments = [];
    public bool[] installedRearAttachments = [];
    public bool[] installedMidAttachments = [];
    public bool[] installedTopAttachments = [];
    public bool[] installedMiscAttachments = [];
    public bool[] InstalledHeadlightsAttachments = [];

    // Current format of owned and fitted parts: whether the vehicle was converted to it, and the arrays
    // [AttachmentCategories, part id]. Other classes use Owns and Wears.
    public bool convertedToExtensibleAttachmentSystem;

    [JsonInclude]
    bool[,] ownedAttachmentsExtensible = new bool[0, 0];

    [JsonInclude]
    bool[,] installedAttachmentsExtensible = new bool[0, 0];

    // Rear wheels. The value -1 means "not chosen yet"; the migration then copies the front wheels.
    public int installedRearRims = -1;
    public int installedRearTires = -1;
    public int rimRearLevel = -1;
    public int tireRearLevel = -1;
    public int wheelWidthRearLevel = -1;
    public bool[] ownedRearRims = [];
    public bool[] ownedRearTires = [];
    public SerializableColor lightsColor = new(1, 1, 1, 1);

    // Distance in kilometres for which wax and protective coating still last.
    public float WaxKmsLeft;
    public float HydroCoatKmsLeft;

    // Beadlock rings of the front and rear wheels: which ones are owned, the ids of the fitted ones (0 for none), and their
    // colour.
    public bool[] ownedFrontBeadLock = [];
    public bool[] ownedRearBeadLock = [];
    public int installedFrontBeadlock;
    public int installedRearBeadlock;
    public SerializableColor beadlockColor = new(0.5f, 0.5f, 0.5f, 0.3f);

    // Name of the ready-made build that this one is based on; the workshop can restore its set-up. Empty for a stock vehicle.
    public string sourcePresetName = "";

    // Wrap layers in drawing order.
    public List<WrapLayerInfo>? wrapLayers;

    // Whether luggage and spare wheels are carried on the roof and in the bed.
    public bool roofGear;
    public bool roofSpare;
    public bool bedGear;
    public bool bedSpare;

    /// <summary>How the player shifts gears in this vehicle.</summary>
    public GarageManager.ShiftingType gearShiftingType;

    // Twin wheels: which of their rims, tyres and beadlock rings the player owns, by id, for the front and the rear axle. The
    // last two fields tell whether twin wheels are fitted in front (frontDually) and behind (rearDually).
    public bool[] ownedDuallyRims = [];
    public bool[] ownedDuallyTires = [];
    public bool[] ownedDuallyBeadlocks = [];
    public bool[] ownedRearDuallyRims = [];
    public bool[] ownedRearDuallyTires = [];
    public bool[] ownedRearDuallyBeadlocks = [];
    public bool frontDually;
    public bool rearDually;

    // Suspension: the types, their values indexed by SuspensionSetupCategories, and the owned types.
    public SuspensionTypes frontSuspensionType = SuspensionTypes.StockSolidAxleCoil;
    public SuspensionTypes rearSuspensionType = SuspensionTypes.StockSolidAxleCoil;
    public float[] frontSuspensionSetup = new float[15];
    public float[] rearSuspensionSetup = new float[15];
    public bool hasNewSuspensionValues;
    public bool[] ownedFrontSuspensions = new bool[25];
    public bool[] ownedRearSuspensions = new bool[25];
    public List<SuspensionBuildStyle>? ownedPrebuiltSuspensions;

    // Wheel set-ups, indexed by WheelSetupSliders.
    public float[] frontWheelSetup = new float[14];
    public float[] rearWheelSetup = new float[14];
    public bool hasNewWheelValues;

    // How far the springs are compressed at rest, stored so that the vehicle can be shown correctly before it has settled.
    public float frontCompressionAtRest;
    public float rearCompressionAtRest;
    public float rakeAngleAtRest;
    public float kilometrage;

    // Id of the entry in the truck show, where players exhibit their vehicles, from which this build was taken.
    public string ugcId = "";

    // Sum of the prices of those fitted parts that the price table doesn't list. Their prices come from the parts' own data.
    public int additionalPrice;

    // Colours of the windows and of rough metal parts such as the load bed. Vehicles from older saves may lack them; the
    // flags tell whether this one has them.
    public SerializableColor glassColor = new(0, 0, 0, 0.49f);
    public bool hasGlassColor = true;
    public SerializableColor bedColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public bool hasBedColor = true;

    // Whether the build is in the format for files. If so, the lists below hold the ids of the owned and fitted parts, and
    // the arrays above are empty.
    public bool convertedOldGarbage;
    public List<int>?[]? ownedAttachmentsSparse = new List<int>?[25];
    public List<int>?[]? installedAttachmentsSparse = new List<int>?[25];
    public List<int>? listOwnedRims = [];
    public List<int>? listOwnedTires = [];
    public List<int>? listOwnedRearRims = [];
    public List<int>? listOwnedRearTires = [];
    public List<int>? listOwnedDuallyRims = [];
    public List<int>? listOwnedDuallyTires = [];
    public List<int>? listOwnedRearDuallyRims = [];
    public List<int>? listOwnedRearDuallyTires = [];
    public List<int>? listOwnedFrontBeadLock = [];
    public List<int>? listOwnedRearBeadLock = [];
    public List<int>? listOwnedDuallyBeadlocks = [];
    public List<int>? listOwnedRearDuallyBeadlocks = [];

    // Colours of undercarriage, exhaust, cage, bumpers and side accents. Vehicles from older saves lack them;
    // hasUndercarriageColor tells whether this vehicle has them all.
    public SerializableColor undercarriageColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public bool hasUndercarriageColor;
    public SerializableColor exhaustColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor cageColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor bumperColor1 = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor bumperColor2 = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor sideAccentColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);

    // Owned and fitted rims, by catalogue id and variant. The flag tells whether the vehicle was converted to this format.
    public bool convertedRimsToVariantSystem;
    public Dictionary<int, List<int>> ownedRimsVar = [];
    public Dictionary<int, List<int>> ownedRearRimsVar = [];
    public Dictionary<int, List<int>> ownedDuallyRimsVar = [];
    public Dictionary<int, List<int>> ownedDuallyRearRimsVar = [];
    public KeyValuePair<int, int> installedRim;
    public KeyValuePair<int, int> installedRearRim;

    // Sidewall textures of the front and rear tyres, as indices into the list of textures that each tyre model has.
    public int frontTireMaterial;
    public int rearTireMaterial;

    // Damage: hits that are repeated when the vehicle is created, and the health of each wheel.
    public List<SavedHitInfo> savedHits = new(10);
    public PerWheelHealthContainer[] savedWheelHealth = PerWheelHealthContainer.Intact(8);

    // Whether the wrap layers (pictures on the paint) were saved with their values penetrationDepth and normalFrontMult.
    // Layers from older versions lack these two and get default values.
    public bool hasPenetrationAndNormalFront;
}
