using System.Text.Json.Serialization;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// The complete build of one vehicle: model, parts, wheels, suspension, paint, tuning and damage. It is stored and
/// sent under these field names and in this order. Fields that can be null are so by nature; a build from an old file
/// may lack others too, until <c>GarageManager.HandleNewParts</c> has brought it up to date.
/// </summary>
[Serializable]
public partial class VehiclePreset
{
    // The model, 0 to 30: index of every table by model.
    public int modelId;

    // Front wheels: rims and tyres owned and fitted, by catalogue id, and the size levels.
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

    // Parts in the first layout: one array for the whole vehicle, kept for its conversion.
    public bool[] ownedAttachments = new bool[150];
    public bool[] installedAttachments = new bool[150];

    // Named entries: see AuxIndex and SetupIndex.
    public int[] auxValues = new int[40];
    public int[] setupValues = [.. DefaultAttachmentData.defaultSetupValues];

    // The name on the licence plate and in the garage.
    public string vehicleName = "";

    // Colours of the paint, and the dirt on it.
    public SerializableColor secColor = new(0.23f, 0.23f, 0.23f, 1);
    public SerializableColor terColor = new(0.13f, 0.13f, 0.13f, 1);
    public SerializableColor dirtColor = new(0.5f, 0.5f, 0.5f, 1);
    public float dirtiness;
    public float health = 1;

    // Parts in the second layout: an array for each area, kept for its conversion.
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

    // Parts in the current layout: [AttachmentCategories, part id]. Others ask Owns and Wears.
    public bool convertedToExtensibleAttachmentSystem;

    [JsonInclude]
    bool[,] ownedAttachmentsExtensible = new bool[0, 0];

    [JsonInclude]
    bool[,] installedAttachmentsExtensible = new bool[0, 0];

    // Rear wheels; -1 is "not chosen yet": the migration then takes the front's.
    public int installedRearRims = -1;
    public int installedRearTires = -1;
    public int rimRearLevel = -1;
    public int tireRearLevel = -1;
    public int wheelWidthRearLevel = -1;
    public bool[] ownedRearRims = [];
    public bool[] ownedRearTires = [];
    public SerializableColor lightsColor = new(1, 1, 1, 1);

    // Kilometres of protection left.
    public float WaxKmsLeft;
    public float HydroCoatKmsLeft;

    // Beadlock rings; id 0 is a wheel without one.
    public bool[] ownedFrontBeadLock = [];
    public bool[] ownedRearBeadLock = [];
    public int installedFrontBeadlock;
    public int installedRearBeadlock;
    public SerializableColor beadlockColor = new(0.5f, 0.5f, 0.5f, 0.3f);

    // Source build, whose set-up the workshop can return to; empty for stock.
    public string sourcePresetName = "";

    // Wrap layers in drawing order.
    public List<WrapLayerInfo>? wrapLayers;

    // Luggage on the racks.
    public bool roofGear;
    public bool roofSpare;
    public bool bedGear;
    public bool bedSpare;

    /// <summary>How this vehicle's driver shifts.</summary>
    public GarageManager.ShiftingType gearShiftingType;

    // Owned and fitted dual wheels.
    public bool[] ownedDuallyRims = [];
    public bool[] ownedDuallyTires = [];
    public bool[] ownedDuallyBeadlocks = [];
    public bool[] ownedRearDuallyRims = [];
    public bool[] ownedRearDuallyTires = [];
    public bool[] ownedRearDuallyBeadlocks = [];
    public bool frontDually;
    public bool rearDually;

    // Suspension: types, values by SuspensionSetupCategories, and what is owned, by SuspensionTypes.
    public SuspensionTypes frontSuspensionType = SuspensionTypes.StockSolidAxleCoil;
    public SuspensionTypes rearSuspensionType = SuspensionTypes.StockSolidAxleCoil;
    public float[] frontSuspensionSetup = new float[15];
    public float[] rearSuspensionSetup = new float[15];
    public bool hasNewSuspensionValues;
    public bool[] ownedFrontSuspensions = new bool[25];
    public bool[] ownedRearSuspensions = new bool[25];
    public List<SuspensionBuildStyle>? ownedPrebuiltSuspensions;

    // Wheels: values by WheelSetupSliders.
    public float[] frontWheelSetup = new float[14];
    public float[] rearWheelSetup = new float[14];
    public bool hasNewWheelValues;

    // How the vehicle stands on its springs, stored for the moment before it has settled.
    public float frontCompressionAtRest;
    public float rearCompressionAtRest;
    public float rakeAngleAtRest;
    public float kilometrage;

    // The car-show entry this build came from.
    public string ugcId = "";

    // Price of parts that the price table lacks, found while the live vehicle was there to ask.
    public int additionalPrice;

    // The flags tell whether a build from before these colours has been given them.
    public SerializableColor glassColor = new(0, 0, 0, 0.49f);
    public bool hasGlassColor = true;
    public SerializableColor bedColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public bool hasBedColor = true;

    // The sparse form: while the flag is set, ownership lives in the lists and the arrays are empty.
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

    // Colours of the outer parts; one flag for all seven.
    public SerializableColor undercarriageColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public bool hasUndercarriageColor;
    public SerializableColor exhaustColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor cageColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor bumperColor1 = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor bumperColor2 = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
    public SerializableColor sideAccentColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);

    // Rims by id and variant.
    public bool convertedRimsToVariantSystem;
    public Dictionary<int, List<int>> ownedRimsVar = [];
    public Dictionary<int, List<int>> ownedRearRimsVar = [];
    public Dictionary<int, List<int>> ownedDuallyRimsVar = [];
    public Dictionary<int, List<int>> ownedDuallyRearRimsVar = [];
    public KeyValuePair<int, int> installedRim;
    public KeyValuePair<int, int> installedRearRim;

    // Tyre compounds.
    public int frontTireMaterial;
    public int rearTireMaterial;

    // Damage carried along: hits played back when the vehicle is spawned, and the health of each wheel.
    public List<SavedHitInfo> savedHits = new(10);
    public PerWheelHealthContainer[] savedWheelHealth = PerWheelHealthContainer.Intact(8);

    // Whether every wrap layer has been given its depth and strength.
    public bool hasPenetrationAndNormalFront;
}
