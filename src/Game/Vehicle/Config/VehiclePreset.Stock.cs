using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

public partial class VehiclePreset
{
    /// <summary>
    /// Negative codes in the table of stock parts (defaultAttachmentsExt) that stand for several parts of a category. Other
    /// negative codes mean no part.
    /// </summary>
    static readonly (AttachmentCategories Category, int Code, int[] Parts)[] stockPartCodes =
    [
        (Rear, -3, [0, 1]),
        (Rear, -4, [0, 1, 2]),
        (Rear, -5, [0, 13]),
        (Rear, -6, [0, 6]),
        (Mid, -7, [3, 8]),
        (FenderFlares, -2, [0, 1]),
        (FenderFlares, -3, [0, 10]),
        (FenderFlares, -20, [0, 9]),
        (FenderFlares, -22, [0, 12]),
        (Rear, -22, [0, 1]),
    ];

    /// <summary>Creates an empty build, without the parts, colours and wheels of a model.</summary>
    public VehiclePreset() { }

    /// <summary>A stock build of a model.</summary>
    public VehiclePreset(int id)
        : this(id, true, 0) { }

    /// <summary>Creates a new build of a model with one of its body variants, with or without the model's stock parts.</summary>
    public VehiclePreset(int id, bool defaultAttachments, int variant)
    {
        modelId = id;
        InitOldGarbage();
        frontSuspensionType = DefaultFrontSuspension[id];
        rearSuspensionType = DefaultRearSuspension[id];
        ownedFrontSuspensions[(int)frontSuspensionType] = true;
        ownedRearSuspensions[(int)rearSuspensionType] = true;
        auxValues[AuxIndex.Variant] = variant;
        if (defaultAttachments)
            FitStock(variant);
        else
            auxValues[AuxIndex.MigrationStage] = StageOfNewBuild(id) ?? 0;
        convertedToExtensibleAttachmentSystem = true;
    }

    /// <summary>
    /// Returns the migration stage at which a new build of this model starts. Older builds are updated stage by stage, and
    /// the first stages add stock parts, which a new build doesn't need. Null if the stage depends on the build's stock
    /// parts.
    /// </summary>
    internal static int? StageOfNewBuild(int model) =>
        model switch
        {
            1 or 3 or 5 or 6 or 7 or 9 or 13 or 14 => 1,
            11 => 2,
            _ => null,
        };

    /// <summary>
    /// Marks a new build as converted to the latest format, so that the conversions for old saves don't add parts to it
    /// again. The stage may only rise: with a lower one, conversions would run again and take the player's parts.
    /// </summary>
    internal void RaiseMigrationStage()
    {
        ref int stage = ref auxValues[AuxIndex.MigrationStage];
        stage = Math.Max(stage, StageOfNewBuild(modelId) ?? 0);
    }

    void FitStock(int variant)
    {
        Log.Info($"creating vehile preset ID {modelId}");
        FitStockWheels();
        convertedToSeparateAttachmentSystem = true;
        for (int category = 0; category < defaultAttachmentsExt.GetLength(0); category++)
            if (defaultAttachmentsExt[category, modelId] is >= 0 and int part)
                Fit((AttachmentCategories)category, part);
        foreach (var (category, code, parts) in stockPartCodes)
            if (defaultAttachmentsExt[(int)category, modelId] == code)
                Fit(category, parts);
        if (StageOfNewBuild(modelId) is int stage)
            auxValues[AuxIndex.MigrationStage] = stage;
        AdjustStockParts(variant);

        NamedByModel();
        mainColor = defaultColors[modelId];
        secColor = defaultSecColors[modelId];
        terColor = defaultRimColors[modelId];
        wrapLayers = [];
        CopyFrontToRear();
        auxValues[AuxIndex.LightsColorSet] = 1;
    }

    /// <summary>Gives the build its model's name instead of the developers' internal name.</summary>
    public VehiclePreset NamedByModel()
    {
        vehicleName = names[modelId];
        return this;
    }

    void FitStockWheels()
    {
        installedRims = installedRearRims = Math.Clamp(defaultRim[modelId], 0, 200);
        installedTires = installedRearTires = Math.Clamp(defaultTire[modelId], 0, 200);
        int variant = defaultRimVariant[modelId];
        if (variant == -1)
            return;
        installedRim = installedRearRim = new(defaultRim[modelId], variant);
        frontTireMaterial = rearTireMaterial = defaultTireMat[modelId];
        // Front and rear share one list of owned variants, so that a variant bought for the stock rim fits both.
        List<int> owned = [variant];
        ownedRimsVar.Add(defaultRim[modelId], owned);
        ownedRearRimsVar.Add(defaultRim[modelId], owned);
        convertedRimsToVariantSystem = true;
    }

    /// <summary>Copies the front wheels, and the slider positions of the front wheels and suspension, to the rear.</summary>
    internal void CopyFrontToRear()
    {
        installedRearRims = installedRims;
        installedRearTires = installedTires;
        rimRearLevel = rimLevel;
        tireRearLevel = tireLevel;
        wheelWidthRearLevel = wheelWidthLevel;
        ownedRearRims = [.. ownedRims];
        ownedRearTires = [.. ownedTires];
        auxValues[AuxIndex.RearTyrePressure] = setupValues[SetupIndex.FrontTyrePressure];
        auxValues[AuxIndex.RearRideHeight] = setupValues[SetupIndex.FrontRideHeight];
        auxValues[AuxIndex.RearSpring] = setupValues[SetupIndex.FrontSpring];
        auxValues[AuxIndex.RearDamper] = setupValues[SetupIndex.FrontDamper];
        auxValues[AuxIndex.RearRebound] = setupValues[SetupIndex.FrontDamper];
        auxValues[AuxIndex.FrontRebound] = setupValues[SetupIndex.FrontDamper];
        auxValues[AuxIndex.RearSwayBar] = setupValues[SetupIndex.FrontSwayBar];
        auxValues[AuxIndex.RearTrackWidth] = setupValues[SetupIndex.FrontTrackWidth];
        auxValues[AuxIndex.RearCopiedFromFront] = 1;
    }

    /// <summary>
    /// Adds or removes stock parts that the table of stock parts (defaultAttachmentsExt) can't express: second parts of a
    /// category, and differences between a model's body variants.
    /// </summary>
    void AdjustStockParts(int variant)
    {
        switch (modelId)
        {
            case 0:
                Fit(FenderFlares, 0, 4);
                break;
            case 1:
                Fit(FenderFlares, 0, 2);
                break;
            case 2:
                Fit(Fascia, 4);
                Fit(Hoods, 0);
                Fit(FenderFlares, 0, 3);
                auxValues[AuxIndex.MigrationStage] = 3;
                break;
            case 11:
                Fit(Mid, 5);
                Fit(Top, 18);
                Fit(Beds, 0);
                Fit(FenderFlares, 0, 44);
                Fit(Exhaust, 0);
                Fit(Hoods, 0);
                Fit(Fascia, 0, 4);
                break;
            case 13 when variant == 1:
                Remove(Mid, 6);
                Fit(Mid, 4);
                break;
            case 13 when variant == 2:
                Remove(Tailgate, 0);
                Remove(Taillights, 0);
                Remove(Top, 10);
                Remove(Mid, 6);
                Remove(Rear, 6);
                Fit(Mid, 5);
                Fit(Rear, 0);
                Fit(Beds, 0);
                break;
            case 14:
                if (variant == 0)
                    Fit(Top, 10, 14);
                Fit(Fascia, 0, 1);
                Fit(FenderFlares, 0, 22);
                if (variant <= 2)
                {
                    Fit(Tailgate, 0, 1);
                    Fit(FenderFlares, 30);
                }
                else
                    Fit(Beds, 0);
                break;
            case 15:
                FitBeachRoach(true);
                auxValues[AuxIndex.MigrationStage] = 2;
                break;
            case 16:
                Fit(FenderFlares, 0, 3);
                Fit(Mid, 0, 4);
                break;
            case 17:
                Fit(FenderFlares, 0, 12);
                break;
            case 23:
                Fit(Rear, 1);
                Fit(FenderFlares, 0, 16);
                break;
            case 26 when variant == 6:
                Remove(Fascia, 0);
                Remove(Hoods, 0);
                Remove(FenderFlares, 0);
                Remove(Front, 0);
                Remove(Beds, 0);
                Fit(Fascia, 51);
                Fit(Hoods, 24);
                Fit(FenderFlares, 12);
                Fit(Front, 3);
                Fit(Tailgate, 0);
                Fit(Taillights, 0);
                break;
            case 26 when variant == 7:
                Remove(Beds, 0);
                break;
            case 27 when variant <= 1:
                Fit(FenderFlares, 5);
                break;
            case 27 when variant <= 4:
                Remove(Tailgate, 0);
                Remove(Top, 0);
                Remove(Exhaust, 0);
                Fit(Exhaust, 3);
                Fit(Beds, 0);
                Fit(FenderFlares, 5);
                break;
            case 30:
                Fit(Fascia, 0, 4, 5);
                Fit(FenderFlares, 45);
                if (variant != 6)
                    break;
                Remove(Beds, 0);
                Remove(Tailgate, 0);
                Fit(Top, 9);
                break;
        }
    }

    /// <summary>Adds or removes the body panels that only the first body variant of the Beach Roach (model 15) has.</summary>
    internal void FitBeachRoach(bool state)
    {
        Action<AttachmentCategories, int> set = (category, id) =>
            SetOwnedAndInstalled((int)category, id, state);
        set(Headlights, 0);
        set(Mid, 3);
        set(Hoods, 0);
        set(Tailgate, 0);
        set(Taillights, 0);
        set(FenderFlares, 0);
        set(FenderFlares, 2);
        set(Cages, 0);
        set(Cages, 1);
        set(Cages, 2);
        set(Exhaust, 1);
    }
}
