/*
 * Brings one stored build up to date in place: HandleNewParts runs a fixed chain of steps on the
 * same VehiclePreset, and each step fills only a certain kind of gap. Parts that a model gained
 * later are governed by a stage number in the build's auxValues, which the two AddPartsOf methods
 * and FixSpecialModels read and raise, so an addition isn't repeated at the next start. Most other
 * gaps are recognised by null or short arrays, by -1, or by flags stored with the build. Later
 * steps index arrays that earlier ones create, so the order of the chain matters.
 */
using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Updates stored builds of any age to the current format.</summary>
public static partial class BuildMigration
{
    /// <summary>
    /// In steps of 1/255 the four values are 40, 43, 17 and 75.
    /// </summary>
    static readonly SerializableColor olive = new(
        0.15686275f,
        0.16862746f,
        0.06666667f,
        0.29411766f
    );
    /// <summary>
    /// Differs from olive only in its last value, which is 80/255 instead of 75/255.
    /// </summary>
    static readonly SerializableColor glossyOlive = olive with { a = 0.3137255f };

    /// <summary>
    /// Updates an older build: fills what it lacks and adds the default parts that its model gained later. Owned builds
    /// pass through here at every start; one that is up to date stays as it is. A build that can't be read as a vehicle
    /// is reported and kept untouched.
    /// </summary>
    public static void HandleNewParts(VehiclePreset preset)
    {
        // The tables of default parts, rims, tyres and suspensions are indexed with modelId, so an
        // unknown model has to stop here, before anything in the build changes.
        if (!preset.IsKnownModel)
        {
            Log.Error($"{preset} is of a model that this game does not know; it is kept as it is");
            return;
        }
        try
        {
            // Keep this order. The first stage may set the front rims and tyres that
            // FillRearWheels then judges and copies. FillMissing creates the suspension arrays
            // that FixSpecialModels and DefaultSuspensions write to, and the beadlock colour that
            // FillColours copies to the undercarriage. FillWheels marks the default rims and tyres
            // before ConvertRims handles the rim variants.
            preset.ConvertBackToOldGarbage();
            ConvertPresetAttachmentsExtensible(preset);
            preset.Mend();
            AddPartsOfFirstStage(preset);
            preset.MendWheelIds();
            FillRearWheels(preset);
            AddPartsOfSecondStage(preset);
            FillMissing(preset);
            FixSpecialModels(preset);
            DefaultSuspensions(preset);
            FillColours(preset);
            FillWheels(preset);
            ConvertRims(preset);
            FillDamage(preset);
        }
        catch (Exception e)
        {
            // The steps change the build directly and nothing is rolled back: what was done before
            // the exception stays, and the remaining steps are skipped until the next call.
            Log.Error($"{preset} could not be brought fully up to date", e);
        }
    }

    /// <summary>
    /// Gives a build the parts that its model gained in the first round of additions. Every branch
    /// that runs also raises the stage, so a part that the player removes afterwards isn't fitted
    /// again at the next start. A new addition needs a higher stage number than the ones its model
    /// already uses.
    /// </summary>
    static void AddPartsOfFirstStage(VehiclePreset p)
    {
        // A reference into the array, so that assigning to stage stores the new number in the
        // build itself.
        ref int stage = ref p.auxValues[AuxIndex.MigrationStage];
        int variant = p.auxValues[AuxIndex.Variant];
        switch (p.modelId)
        {
            case 13:
                // The blocks build on each other within one call. Variant 2 at stage 0 first gets
                // the defaults and stage 1, then passes the next test, swaps parts and ends at 2.
                // Variant 0 matches neither later block and stays at 1.
                if (stage < 1)
                {
                    FitDefaults(p, Top, -2, 0, 1);
                    stage = 1;
                }
                if (stage <= 1 && variant == 2)
                {
                    p.Remove(Tailgate, 0);
                    p.Remove(Taillights, 0);
                    p.Remove(Top, 10);
                    p.Remove(Mid, 6);
                    p.Remove(Rear, 6);
                    p.Fit(Mid, 5);
                    p.Fit(Rear, 0);
                    p.Fit(Beds, 0);
                    stage = 2;
                }
                if (stage <= 1 && variant == 1)
                {
                    p.Remove(Mid, 6);
                    p.Fit(Mid, 4);
                    stage = 2;
                }
                break;
            case 1:
                if (stage < 1)
                {
                    p.mainColor = olive;
                    FitDefaults(p, Top, -2, 0, 1);
                    stage = 1;
                }
                // Tests for 1 as well as 0, because the block above has just raised a new arrival
                // to 1; a build saved at stage 1 gets only these flares.
                if (stage <= 1)
                {
                    p.Fit(FenderFlares, 0, 2);
                    stage = 2;
                }
                break;
            case 0 when stage <= 0:
                p.Fit(FenderFlares, 0, 4);
                stage = 1;
                break;
            case 5 when stage <= 0:
                p.mainColor = olive;
                stage = 1;
                break;
            // Here -1 means that no front rims are set. A build that has rims keeps them, and its
            // stage stays 0 until the second round.
            case 3 or 6 when stage <= 0 && p.installedRims == -1:
                p.installedRims = 0;
                p.installedTires = p.modelId == 6 ? 3 : 2;
                stage = 1;
                break;
            case 9 when stage <= 0:
                FitDefaults(p, Fascia, -3, 0, 10);
                stage = 1;
                break;
            case 7 when stage <= 0:
                FitDefaults(p, Top, -7, 3, 8);
                stage = 1;
                break;
            case 8 when stage <= 0:
                p.Fit(Mid, 5);
                p.Fit(Exhaust, 0);
                p.Fit(Hoods, 0);
                stage = 1;
                break;
            case 14 when stage <= 0 && variant == 0:
                // Without a code, only the table's entries of 0 or more are fitted; the lines
                // below add what this model needs beyond them.
                FitDefaults(p, Top);
                p.Fit(Top, 10, 14);
                p.Fit(Fascia, 0, 1);
                p.Fit(Tailgate, 0, 1);
                p.Fit(FenderFlares, 0, 22, 30);
                stage = 1;
                break;
            case 11 when stage <= 1:
                p.Fit(Mid, 5);
                if (variant == 4)
                    p.Fit(Top, 14, 17);
                else
                    p.Fit(Top, 18);
                p.Fit(Beds, 0);
                p.Fit(FenderFlares, 0, 44);
                p.Fit(Exhaust, 0);
                p.Fit(Hoods, 0);
                p.Fit(Fascia, 0, 4);
                stage = 2;
                break;
            case 23 when stage <= 0:
                p.Fit(FenderFlares, 0, 16);
                p.Fit(Rear, 1);
                stage = 1;
                break;
        }
    }

    /// <summary>
    /// Fits the model's stock parts in all categories from the given one on. Negative numbers in the table of stock parts
    /// mean that the model has no such part, except for the number <c>code</c>: where the table holds it, <c>parts</c> are
    /// fitted.
    /// </summary>
    static void FitDefaults(
        VehiclePreset p,
        AttachmentCategories from,
        int code = 0,
        params ReadOnlySpan<int> parts
    )
    {
        // The table's first index is the category and its second the model. With the arguments
        // Top, -2, 0, 1, an entry of 4 fits part 4, an entry of -2 fits parts 0 and 1, and an
        // entry of -1 fits nothing. The default code 0 never matches, since 0 already counts as a
        // part number in the first test.
        for (int category = (int)from; category < defaultAttachmentsExt.GetLength(0); category++)
        {
            int part = defaultAttachmentsExt[category, p.modelId];
            if (part >= 0)
                p.Fit((AttachmentCategories)category, part);
            else if (part == code)
                p.Fit((AttachmentCategories)category, parts);
        }
    }

    /// <summary>
    /// Makes the rear wheels follow the front ones unless the build has a complete rear set of its
    /// own.
    /// </summary>
    static void FillRearWheels(VehiclePreset p)
    {
        // A single -1 among the five rear values makes the whole set count as not chosen.
        bool chosen =
            p.installedRearRims != -1
            && p.installedRearTires != -1
            && p.rimRearLevel != -1
            && p.tireRearLevel != -1
            && p.wheelWidthRearLevel != -1;
        bool owned = p.ownedRearRims is { Length: >= 40 } && p.ownedRearTires is { Length: >= 40 };
        // Even a complete rear set is overwritten as long as the build lacks the mark that the
        // copy has taken place.
        if (!chosen || !owned || p.auxValues[AuxIndex.RearCopiedFromFront] != 1)
            p.CopyFrontToRear();
    }

    /// <summary>
    /// Second round of additions, for builds that the first round has left at stage 0 or 1. Model
    /// 5, for example, goes from 0 to 1 there and from 1 to 2 here, in the same call.
    /// </summary>
    static void AddPartsOfSecondStage(VehiclePreset p)
    {
        ref int stage = ref p.auxValues[AuxIndex.MigrationStage];
        // Stands before the switch, so only a build that arrives with stage 2 takes this step. One
        // that arrives with 0 leaves with 2 and takes it at the next call.
        if (p.modelId == 2 && stage == 2)
        {
            p.Fit(Fascia, 4);
            p.Fit(Hoods, 0);
            p.Fit(FenderFlares, 0, 3);
            stage = 3;
            return;
        }
        if (stage > 1)
            return;
        switch (p.modelId)
        {
            case 3:
                p.mainColor = olive;
                p.Fit(Beds, 0);
                p.Fit(Front, 10);
                break;
            case 2:
                p.mainColor = olive;
                p.Fit(Fascia, 0);
                break;
            case 6:
                p.mainColor = glossyOlive;
                break;
            case 12:
                p.Fit(Fascia, 0);
                p.Fit(Hoods, 0);
                p.Fit(Mid, 4);
                break;
            case 4:
                // This vehicle was saved before the category Cages existed. Copy its two roll bars, which are parts 13 of Top
                // and Front, to that category.
                Copy(Top, 13, 0);
                Copy(Front, 13, 2);
                // Has to follow the copying, which reads whether this part is owned and worn.
                p.Remove(Top, 13);
                p.Fit(Fascia, 0);
                p.Fit(Hoods, 0);
                p.Fit(Taillights, 0);
                p.Fit(Mid, 4);
                break;
            case 5:
                p.Fit(Fascia, 0);
                p.Fit(FenderFlares, 0);
                p.Fit(Beds, 0);
                p.Fit(Mid, 3);
                p.Fit(Front, 13);
                break;
            case 16:
                p.Fit(Fascia, 0);
                p.Fit(FenderFlares, 0, 3);
                p.Fit(Beds, 0);
                p.Fit(Hoods, 0);
                p.Fit(Exhaust, 0);
                p.Fit(Mid, 4);
                break;
            case 10:
                p.Fit(Fascia, 0);
                p.Fit(FenderFlares, 0);
                p.Fit(Beds, 0);
                p.Fit(Hoods, 0);
                p.Fit(Mid, 5);
                break;
            default:
                // Returns instead of breaking, to leave the stage alone: model 15 still has to be
                // at 1 or below when FixSpecialModels tests it.
                return;
        }
        stage = 2;

        // Carries over ownership and wearing separately, so a roll bar that is owned but taken off
        // stays off.
        void Copy(AttachmentCategories from, int id, int cage) =>
            p.SetPart((int)Cages, cage, p.Owns((int)from, id), p.Wears((int)from, id));
    }

    static void FillMissing(VehiclePreset p)
    {
        if (p.auxValues[AuxIndex.LightsColorSet] != 1)
        {
            p.lightsColor = new(1, 1, 1, 1);
            p.auxValues[AuxIndex.LightsColorSet] = 1;
        }
        // NaN passes through any further arithmetic, so both the amount and the colour of the dirt
        // are reset when either number is unusable.
        if (!float.IsFinite(p.dirtiness) || !float.IsFinite(p.dirtColor.a))
        {
            p.dirtiness = 0.1f;
            p.dirtColor = new(0, 0, 0, 1);
            Log.Error("dirty NaN");
        }
        if (p.ownedFrontBeadLock == null)
        {
            p.ownedFrontBeadLock = new bool[40];
            p.ownedRearBeadLock = new bool[40];
            p.ownedFrontBeadLock[0] = p.ownedRearBeadLock[0] = true;
            p.installedFrontBeadlock = p.installedRearBeadlock = 0;
            p.beadlockColor = new(0.5f, 0.5f, 0.5f, 0.3f);
        }
        // Both axles get fresh arrays of zeros even if only one is missing.
        if (p.frontSuspensionSetup == null || p.rearSuspensionSetup == null)
        {
            p.frontSuspensionSetup = new float[15];
            p.rearSuspensionSetup = new float[15];
        }
        // The arrays must exist before the call, which marks the default types in them.
        if (p.ownedFrontSuspensions == null || p.ownedRearSuspensions == null)
        {
            p.ownedFrontSuspensions = new bool[25];
            p.ownedRearSuspensions = new bool[25];
            TakeDefaultSuspensions(p);
        }
        if (
            p.ownedDuallyBeadlocks == null
            || p.ownedRearDuallyRims == null
            || p.ownedDuallyRims == null
        )
        {
            p.ownedDuallyBeadlocks = new bool[40];
            p.ownedDuallyRims = new bool[100];
            p.ownedDuallyTires = new bool[40];
            p.ownedRearDuallyBeadlocks = new bool[40];
            p.ownedRearDuallyRims = new bool[100];
            p.ownedRearDuallyTires = new bool[40];
            p.frontDually = p.rearDually = false;
        }
        // Reads the lengths of the twin-wheel arrays, so it has to come after the block that
        // creates them. One short array is enough to enlarge all four; a list of 40 keeps its
        // entries and gains 60 that are false.
        if (
            p.ownedRims.Length < 50
            || p.ownedRearRims.Length < 50
            || p.ownedRearDuallyRims.Length < 50
            || p.ownedDuallyRims.Length < 50
        )
        {
            Grow(ref p.ownedRims, 100);
            Grow(ref p.ownedRearRims, 100);
            Grow(ref p.ownedRearDuallyRims, 100);
            Grow(ref p.ownedDuallyRims, 100);
        }
        // Layers that already have an id keep it; a missing list and empty entries are passed
        // over.
        foreach (WrapLayerInfo? layer in p.wrapLayers ?? [])
            if (layer != null && string.IsNullOrEmpty(layer.layerGuid))
                layer.layerGuid = Guid.NewGuid().ToString();
        ref int limit = ref p.auxValues[AuxIndex.WrapLayerLimit];
        // A build never gets a limit below the layers it already carries: 2 layers give 6, 9
        // layers give 9.
        if (limit == 0)
            limit = Math.Max(6, p.wrapLayers?.Count ?? 0);
    }

    static void FixSpecialModels(VehiclePreset p)
    {
        ref int stage = ref p.auxValues[AuxIndex.MigrationStage];
        int variant = p.auxValues[AuxIndex.Variant];
        if (p.modelId == 15 && stage <= 1 && variant == 0)
        {
            p.FitBeachRoach(true);
            stage = 2;
        }
        if (p.modelId == 15 && stage == 2 && variant == 1)
        {
            p.FitBeachRoach(false);
            stage = 3;
        }
        // Not tied to a stage, so both values return to 500 at every call.
        if (p.modelId == 19)
        {
            int swayBar = (int)SuspensionSetupCategories.SwayB;
            p.frontSuspensionSetup[swayBar] = p.rearSuspensionSetup[swayBar] = 500;
        }
    }

    static void DefaultSuspensions(VehiclePreset p)
    {
        bool missing =
            p.frontSuspensionType == SuspensionTypes.None
            || p.rearSuspensionType == SuspensionTypes.None;
        // One missing type replaces the suspension of both axles. Model 19 is left out and keeps
        // the type None here.
        if (missing && p.modelId != 19)
            TakeDefaultSuspensions(p);
        // The front type from the table and the one that StockFrontSuspension returns for this
        // build can differ, so both are marked as owned, whatever is fitted now.
        p.ownedFrontSuspensions[(int)DefaultFrontSuspension[p.modelId]] = true;
        p.ownedFrontSuspensions[(int)StockFrontSuspension(p)] = true;
        p.ownedRearSuspensions[(int)DefaultRearSuspension[p.modelId]] = true;
    }

    static void TakeDefaultSuspensions(VehiclePreset p)
    {
        p.FitAxles(StockFrontSuspension(p), DefaultRearSuspension[p.modelId]);
        // Reads the types back from the build after FitAxles, so ownership matches what is really
        // fitted.
        p.ownedFrontSuspensions[(int)p.frontSuspensionType] = true;
        p.ownedRearSuspensions[(int)p.rearSuspensionType] = true;
    }

    static void FillColours(VehiclePreset p)
    {
        // The flags tell a colour that was never stored from one that the player chose, which must
        // not be overwritten.
        if (!p.hasGlassColor)
        {
            p.glassColor = new(0, 0, 0, 0.49f);
            p.hasGlassColor = true;
        }
        if (!p.hasBedColor)
        {
            p.bedColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
            p.hasBedColor = true;
        }
        if (!p.hasUndercarriageColor)
        {
            p.hasUndercarriageColor = true;
            p.undercarriageColor = p.beadlockColor;
            p.bumperColor1 = p.sideAccentColor = new(0.15f, 0.15f, 0.15f, 0.15f);
            p.bumperColor2 = p.cageColor = p.exhaustColor = p.secColor;
        }
    }

    /// <summary>Replaces an empty array by one that is large enough for every id.</summary>
    static void InitializeArray(ref bool[] array)
    {
        // The pattern treats null like an empty array. A shorter array that has entries is left as
        // it is, even if it has fewer than 100.
        if (array is not { Length: > 0 })
            array = new bool[100];
    }

    static void FillWheels(VehiclePreset p)
    {
        InitializeArray(ref p.ownedRims);
        InitializeArray(ref p.ownedRearRims);
        InitializeArray(ref p.ownedTires);
        InitializeArray(ref p.ownedRearTires);
        InitializeArray(ref p.ownedFrontBeadLock);
        InitializeArray(ref p.ownedRearBeadLock);
        InitializeArray(ref p.ownedDuallyRims);
        InitializeArray(ref p.ownedDuallyTires);
        InitializeArray(ref p.ownedDuallyBeadlocks);
        InitializeArray(ref p.ownedRearDuallyRims);
        InitializeArray(ref p.ownedRearDuallyTires);
        InitializeArray(ref p.ownedRearDuallyBeadlocks);

        p.ownedRims[defaultRim[p.modelId]] = p.ownedRearRims[defaultRim[p.modelId]] = true;
        p.ownedTires[defaultTire[p.modelId]] = p.ownedRearTires[defaultTire[p.modelId]] = true;

        // Marks fitted parts as owned, since ready-made builds don't list them: nobody should pay for a part that his vehicle
        // already has.
        Own(ref p.ownedTires, p.installedTires);
        Own(ref p.ownedRearTires, p.installedRearTires);
        Own(ref p.ownedFrontBeadLock, p.installedFrontBeadlock);
        Own(ref p.ownedRearBeadLock, p.installedRearBeadlock);

        // Comes before the tests for twin wheels, which would fail on a missing array.
        GrowWheelSetup(ref p.rearWheelSetup);
        GrowWheelSetup(ref p.frontWheelSetup);

        // Twin wheels weren't sold separately in older versions, so the owner of a single wheel's parts gets them for the
        // twin wheel too.
        if (p.frontWheelSetup[WheelSetupSliders.Dually] > 0.99f)
        {
            OwnIfFitted(ref p.ownedDuallyRims, p.ownedRims, p.installedRims);
            OwnIfFitted(ref p.ownedDuallyTires, p.ownedTires, p.installedTires);
            OwnIfFitted(ref p.ownedDuallyBeadlocks, p.ownedFrontBeadLock, p.installedFrontBeadlock);
        }
        if (p.rearWheelSetup[WheelSetupSliders.Dually] > 0.99f)
        {
            OwnIfFitted(ref p.ownedRearDuallyRims, p.ownedRearRims, p.installedRearRims);
            OwnIfFitted(ref p.ownedRearDuallyTires, p.ownedRearTires, p.installedRearTires);
            OwnIfFitted(
                ref p.ownedRearDuallyBeadlocks,
                p.ownedRearBeadLock,
                p.installedRearBeadlock
            );
        }
    }

    /// <summary>
    /// Lengthens a wheel set-up to 14 values. Null becomes 5 zeros, then 6, then 14. The step from
    /// 5 to 6 has to come first, because only there does the tyre take over the wheel's width;
    /// growing straight to 14 would leave a tyre width of 0.
    /// </summary>
    static void GrowWheelSetup(ref float[] setup)
    {
        setup ??= new float[5];
        if (setup.Length == 5)
        {
            Array.Resize(ref setup, 6);
            setup[WheelSetupSliders.TireWidth] = setup[WheelSetupSliders.WheelWidth];
        }
        if (setup.Length < 14)
            Array.Resize(ref setup, 14);
    }

    /// <summary>
    /// Marks a fitted part as owned and enlarges the list if needed: part 45 in a list of 40 makes
    /// it 46 long. The number must not be negative.
    /// </summary>
    static void Own(ref bool[] owned, int fitted)
    {
        Grow(ref owned, fitted + 1);
        owned[fitted] = true;
    }

    static void OwnIfFitted(ref bool[] dually, bool[] single, int fitted)
    {
        // The cast turns a negative number into a huge one, so a single comparison catches both
        // ends of the range. If the twin list lacks the fitted part, the whole list is replaced by
        // a copy of the single wheel's list, and later purchases for one don't show up in the
        // other.
        if ((uint)fitted >= (uint)dually.Length || !dually[fitted])
            dually = [.. single];
    }

    static void ConvertRims(VehiclePreset p)
    {
        if (!p.convertedRimsToVariantSystem)
            ConvertRimSystemWithBoolArrays(p);
        Own(true, p.installedRim);
        Own(false, p.installedRearRim);

        // Registers the fitted rim for single and twin wheels alike. The check beforehand avoids
        // adding a variant twice, since this runs at every call.
        void Own(bool front, KeyValuePair<int, int> rim)
        {
            foreach (bool dually in new[] { false, true })
                if (!p.OwnsRimVariant(front, rim.Key, rim.Value, dually))
                    p.AddRimOwnership(front, rim.Key, rim.Value, dually);
        }
    }

    static void FillDamage(VehiclePreset p)
    {
        p.savedHits ??= new(25);
        p.savedWheelHealth ??= PerWheelHealthContainer.Intact(8);
        // The build's own flag ends the work early once all its layers have been handled; it is
        // set last, after the loop.
        if (p.hasPenetrationAndNormalFront)
            return;
        // Each layer has a flag too, so a layer that already stores these values keeps them.
        foreach (WrapLayerInfo? layer in p.wrapLayers ?? [])
            if (layer is { hasPenetrationAndNormalFront: false })
            {
                layer.penetrationDepth = layer.normalFrontMult = 1;
                layer.hasPenetrationAndNormalFront = true;
            }
        p.hasPenetrationAndNormalFront = true;
    }

    /// <summary>
    /// Never shortens an array. Existing entries stay, new ones are false, and the reference puts
    /// the enlarged array back into the caller's field.
    /// </summary>
    static void Grow(ref bool[] array, int length)
    {
        if (array.Length < length)
            Array.Resize(ref array, length);
    }
}
