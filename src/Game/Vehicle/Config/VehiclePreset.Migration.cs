/*
 * Runs a stored build through a fixed sequence of steps that change it in place, with
 * HandleNewParts as the entry that calls the others. Steps that add model parts or repaint are
 * guarded by the migration stage in auxValues, which they raise after their work, so that they
 * don't run again over what the player has changed since. The remaining steps fill null, short or
 * unset values and mark fitted parts as owned, so they can run at every start. Later steps use
 * arrays, colours and wheel choices that earlier ones supply, so the order matters.
 */
using static Vostrane.Game.DefaultAttachmentData;
using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>Brings a stored build of any age up to the current format.</summary>
public partial class VehiclePreset
{
    internal static readonly SerializableColor olive = new(
        0.15686275f,
        0.16862746f,
        0.06666667f,
        0.29411766f
    );
    /// <summary>
    /// Must stay below olive: static fields are initialised in the order of the text, and this one
    /// copies olive and changes only a.
    /// </summary>
    static readonly SerializableColor glossyOlive = olive with { a = 0.3137255f };

    /// <summary>
    /// Updates an older build: fills what it lacks and adds the default parts that its model gained later. Owned builds pass
    /// through here at every start; one that is up to date stays as it is. A build of an unknown vehicle model is reported
    /// and kept untouched.
    /// </summary>
    public void HandleNewParts()
    {
        // The steps below use modelId as an index into the tables of stock parts, rims and
        // suspensions, so an unknown model has to stop here.
        if (!IsKnownModel)
        {
            Log.Error($"{this} is of a model that this game does not know; it is kept as it is");
            return;
        }
        try
        {
            ConvertBackToOldGarbage();
            ConvertPresetAttachmentsExtensible();
            Mend();
            // Has to run before AddPartsOfSecondStage, which lifts models 3, 5 and 6 to stage 2,
            // where their cases here no longer match. It also precedes FillRearWheels, so that the
            // front rims and tyres set here for models 3 and 6 reach the rear.
            AddPartsOfFirstStage();
            MendWheelIds();
            FillRearWheels();
            AddPartsOfSecondStage();
            // Creates the suspension arrays that FixSpecialModels and DefaultSuspensions index,
            // and sets the beadlockColor that FillColours copies, so it comes before all three.
            FillMissing();
            FixSpecialModels();
            DefaultSuspensions();
            FillColours();
            FillWheels();
            ConvertRims();
            FillDamage();
        }
        catch (Exception e)
        {
            // Nothing is rolled back: finished steps stay, and those after the failed one are
            // skipped. A part step that failed hasn't raised its stage yet, so the next call
            // repeats it.
            Log.Error($"{this} could not be brought fully up to date", e);
        }
    }

    void AddPartsOfFirstStage()
    {
        // A reference into auxValues, so that assigning to stage changes the stored build and not
        // a local copy.
        ref int stage = ref auxValues[AuxIndex.MigrationStage];
        int variant = auxValues[AuxIndex.Variant];
        switch (modelId)
        {
            case 13:
                if (stage < 1)
                {
                    FitDefaults(Top, -2, 0, 1);
                    stage = 1;
                }
                // Tests the stage again instead of using else: a build of variant 2 at stage 0 has
                // just become 1 above and goes on to 2 in the same call. Variant 0 matches neither
                // this block nor the next and stays at 1.
                if (stage <= 1 && variant == 2)
                {
                    Remove(Tailgate, 0);
                    Remove(Taillights, 0);
                    Remove(Top, 10);
                    Remove(Mid, 6);
                    Remove(Rear, 6);
                    Fit(Mid, 5);
                    Fit(Rear, 0);
                    Fit(Beds, 0);
                    stage = 2;
                }
                if (stage <= 1 && variant == 1)
                {
                    Remove(Mid, 6);
                    Fit(Mid, 4);
                    stage = 2;
                }
                break;
            case 1:
                if (stage < 1)
                {
                    mainColor = olive;
                    FitDefaults(Top, -2, 0, 1);
                    stage = 1;
                }
                // A new build of this model starts at stage 1, so it skips the repaint above but
                // still passes through here once.
                if (stage <= 1)
                {
                    Fit(FenderFlares, 0, 2);
                    stage = 2;
                }
                break;
            case 0 when stage <= 0:
                Fit(FenderFlares, 0, 4);
                stage = 1;
                break;
            case 5 when stage <= 0:
                mainColor = olive;
                stage = 1;
                break;
            // Here -1 means that no rim was chosen. A build that has one keeps its wheels and
            // stays at stage 0, which AddPartsOfSecondStage accepts just like 1.
            case 3 or 6 when stage <= 0 && installedRims == -1:
                installedRims = 0;
                installedTires = modelId == 6 ? 3 : 2;
                stage = 1;
                break;
            case 9 when stage <= 0:
                FitDefaults(Fascia, -3, 0, 10);
                stage = 1;
                break;
            case 7 when stage <= 0:
                FitDefaults(Top, -7, 3, 8);
                stage = 1;
                break;
            case 8 when stage <= 0:
                Fit(Mid, 5);
                Fit(Exhaust, 0);
                Fit(Hoods, 0);
                stage = 1;
                break;
            case 14 when stage <= 0 && variant == 0:
                // Without a code, only the table's numbers from 0 up are fitted. The default code
                // 0 never matches, since 0 is already taken as a part id.
                FitDefaults(Top);
                Fit(Top, 10, 14);
                Fit(Fascia, 0, 1);
                Fit(Tailgate, 0, 1);
                Fit(FenderFlares, 0, 22, 30);
                stage = 1;
                break;
            // New builds start at stage 2 and already have their parts from AdjustStockParts, so
            // only older ones come here.
            case 11 when stage <= 1:
                Fit(Mid, 5);
                if (variant == 4)
                    Fit(Top, 14, 17);
                else
                    Fit(Top, 18);
                Fit(Beds, 0);
                Fit(FenderFlares, 0, 44);
                Fit(Exhaust, 0);
                Fit(Hoods, 0);
                Fit(Fascia, 0, 4);
                stage = 2;
                break;
            case 23 when stage <= 0:
                Fit(FenderFlares, 0, 16);
                Fit(Rear, 1);
                stage = 1;
                break;
        }
    }

    /// <summary>Fits the model's stock parts, as listed in the table of stock parts.</summary>
    /// <param name="from">First category to fit; all later ones follow.</param>
    /// <param name="code">Negative number in the table that stands for several parts. Other negative numbers mean no part.</param>
    /// <param name="parts">Ids of the parts to fit where the table contains that number.</param>
    void FitDefaults(AttachmentCategories from, int code = 0, params ReadOnlySpan<int> parts)
    {
        for (int category = (int)from; category < defaultAttachmentsExt.GetLength(0); category++)
        {
            // With code -2 and parts 0 and 1, an entry of 5 fits part 5, an entry of -2 fits parts
            // 0 and 1, and an entry of -3 fits nothing.
            int part = defaultAttachmentsExt[category, modelId];
            if (part >= 0)
                Fit((AttachmentCategories)category, part);
            else if (part == code)
                Fit((AttachmentCategories)category, parts);
        }
    }

    void FillRearWheels()
    {
        // One value of -1 is enough to count the whole rear as not chosen; CopyFrontToRear then
        // replaces all five, along with the owned lists and the rear slider positions.
        bool chosen =
            installedRearRims != -1
            && installedRearTires != -1
            && rimRearLevel != -1
            && tireRearLevel != -1
            && wheelWidthRearLevel != -1;
        bool owned = ownedRearRims is { Length: >= 40 } && ownedRearTires is { Length: >= 40 };
        // CopyFrontToRear sets this mark to 1. Without it, even complete rear values are
        // overwritten by the front ones.
        if (!chosen || !owned || auxValues[AuxIndex.RearCopiedFromFront] != 1)
            CopyFrontToRear();
    }

    void AddPartsOfSecondStage()
    {
        ref int stage = ref auxValues[AuxIndex.MigrationStage];
        // Stands before the switch, so an older model 2 that reaches stage 2 below gets these
        // parts only at the next call. A new one starts at stage 3 and skips both.
        if (modelId == 2 && stage == 2)
        {
            Fit(Fascia, 4);
            Fit(Hoods, 0);
            Fit(FenderFlares, 0, 3);
            stage = 3;
            return;
        }
        if (stage > 1)
            return;
        switch (modelId)
        {
            case 3:
                mainColor = olive;
                Fit(Beds, 0);
                Fit(Front, 10);
                break;
            case 2:
                mainColor = olive;
                Fit(Fascia, 0);
                break;
            case 6:
                mainColor = glossyOlive;
                break;
            case 12:
                Fit(Fascia, 0);
                Fit(Hoods, 0);
                Fit(Mid, 4);
                break;
            case 4:
                // Copies two roll bars to the category of cages, which didn't exist when this vehicle was saved.
                Copy(Top, 13, 0);
                Copy(Front, 13, 2);
                // Only after the copy, which reads this part's flags. The part on the front is
                // copied but stays where it is.
                Remove(Top, 13);
                Fit(Fascia, 0);
                Fit(Hoods, 0);
                Fit(Taillights, 0);
                Fit(Mid, 4);
                break;
            case 5:
                Fit(Fascia, 0);
                Fit(FenderFlares, 0);
                Fit(Beds, 0);
                Fit(Mid, 3);
                Fit(Front, 13);
                break;
            case 16:
                Fit(Fascia, 0);
                Fit(FenderFlares, 0, 3);
                Fit(Beds, 0);
                Fit(Hoods, 0);
                Fit(Exhaust, 0);
                Fit(Mid, 4);
                break;
            case 10:
                Fit(Fascia, 0);
                Fit(FenderFlares, 0);
                Fit(Beds, 0);
                Fit(Hoods, 0);
                Fit(Mid, 5);
                break;
            default:
                // Leaves the stage alone for other models. If model 15 were raised to 2 here,
                // FixSpecialModels would skip its step for variant 0, which needs a stage of at
                // most 1.
                return;
        }
        stage = 2;

        // Carries over owned and fitted separately, so a roll bar that was owned but not fitted
        // becomes a cage that is owned but not fitted.
        void Copy(AttachmentCategories from, int id, int cage) =>
            SetPart((int)Cages, cage, Owns((int)from, id), Wears((int)from, id));
    }

    void FillMissing()
    {
        if (auxValues[AuxIndex.LightsColorSet] != 1)
        {
            lightsColor = new(1, 1, 1, 1);
            auxValues[AuxIndex.LightsColorSet] = 1;
        }
        // A NaN or infinity in either value resets both, to light dirt in opaque black.
        if (!float.IsFinite(dirtiness) || !float.IsFinite(dirtColor.a))
        {
            dirtiness = 0.1f;
            dirtColor = new(0, 0, 0, 1);
            Log.Error("dirty NaN");
        }
        // The front list decides for both axles. Id 0 becomes owned and fitted, so that the
        // installed ids point to an owned entry.
        if (ownedFrontBeadLock == null)
        {
            ownedFrontBeadLock = new bool[40];
            ownedRearBeadLock = new bool[40];
            ownedFrontBeadLock[0] = ownedRearBeadLock[0] = true;
            installedFrontBeadlock = installedRearBeadlock = 0;
            beadlockColor = new(0.5f, 0.5f, 0.5f, 0.3f);
        }
        if (frontSuspensionSetup == null || rearSuspensionSetup == null)
        {
            frontSuspensionSetup = new float[15];
            rearSuspensionSetup = new float[15];
        }
        // If one list is missing, both are made anew and the fitted suspensions go back to the
        // defaults too, because ownership of the old ones is lost.
        if (ownedFrontSuspensions == null || ownedRearSuspensions == null)
        {
            ownedFrontSuspensions = new bool[25];
            ownedRearSuspensions = new bool[25];
            TakeDefaultSuspensions();
        }
        // Any one of these three missing replaces all six lists and turns twin wheels off on both
        // axles.
        if (ownedDuallyBeadlocks == null || ownedRearDuallyRims == null || ownedDuallyRims == null)
        {
            ownedDuallyBeadlocks = new bool[40];
            ownedDuallyRims = new bool[100];
            ownedDuallyTires = new bool[40];
            ownedRearDuallyBeadlocks = new bool[40];
            ownedRearDuallyRims = new bool[100];
            ownedRearDuallyTires = new bool[40];
            frontDually = rearDually = false;
        }
        // One short list makes all four grow to 100 entries; Grow leaves longer ones as they are.
        if (
            ownedRims.Length < 50
            || ownedRearRims.Length < 50
            || ownedRearDuallyRims.Length < 50
            || ownedDuallyRims.Length < 50
        )
        {
            Grow(ref ownedRims, 100);
            Grow(ref ownedRearRims, 100);
            Grow(ref ownedRearDuallyRims, 100);
            Grow(ref ownedDuallyRims, 100);
        }
        foreach (WrapLayerInfo? layer in wrapLayers ?? [])
            layer?.FillMissing();
        hasPenetrationAndNormalFront = true;
        // 0 means not set. The limit is at least 6 but never below what the build already uses: 2
        // layers give 6, and 9 layers give 9.
        ref int limit = ref auxValues[AuxIndex.WrapLayerLimit];
        if (limit == 0)
            limit = Math.Max(6, wrapLayers?.Count ?? 0);
    }

    void FixSpecialModels()
    {
        ref int stage = ref auxValues[AuxIndex.MigrationStage];
        int variant = auxValues[AuxIndex.Variant];
        if (modelId == 15 && stage <= 1 && variant == 0)
        {
            FitBeachRoach(true);
            stage = 2;
        }
        // Needs exactly stage 2, where AdjustStockParts starts a new build of this model. That
        // method fits the panels whatever the variant, and this step takes them off variant 1.
        if (modelId == 15 && stage == 2 && variant == 1)
        {
            FitBeachRoach(false);
            stage = 3;
        }
        if (modelId == 19)
        {
            // Has no stage, so each call sets this value to 500 again on both axles.
            int swayBar = (int)SuspensionSetupCategories.SwayB;
            frontSuspensionSetup[swayBar] = rearSuspensionSetup[swayBar] = 500;
        }
    }

    void DefaultSuspensions()
    {
        bool missing =
            frontSuspensionType == SuspensionTypes.None
            || rearSuspensionType == SuspensionTypes.None;
        // One axle without a type resets both. Model 19 is left out and may keep None.
        if (missing && modelId != 19)
            TakeDefaultSuspensions();
        // Done on every call, so that the stock suspensions stay owned even when others are
        // fitted. The front has two sources, the table and StockFrontSuspension, and both are
        // marked.
        ownedFrontSuspensions[(int)DefaultFrontSuspension[modelId]] = true;
        ownedFrontSuspensions[(int)StockFrontSuspension(this)] = true;
        ownedRearSuspensions[(int)DefaultRearSuspension[modelId]] = true;
    }

    void TakeDefaultSuspensions()
    {
        FitAxles(StockFrontSuspension(this), DefaultRearSuspension[modelId]);
        // Reads the types back after FitAxles has run; both ownership arrays must exist by now.
        ownedFrontSuspensions[(int)frontSuspensionType] = true;
        ownedRearSuspensions[(int)rearSuspensionType] = true;
    }

    void FillColours()
    {
        if (!hasGlassColor)
        {
            glassColor = new(0, 0, 0, 0.49f);
            hasGlassColor = true;
        }
        if (!hasBedColor)
        {
            bedColor = new(0.4622641f, 0.4622641f, 0.4622641f, 0.1f);
            hasBedColor = true;
        }
        // This one flag covers six colours. Five of them are derived from the undercarriage's
        // neighbours or a fixed grey, so they must be set together, once, before the player
        // repaints them.
        if (!hasUndercarriageColor)
        {
            hasUndercarriageColor = true;
            undercarriageColor = beadlockColor;
            bumperColor1 = sideAccentColor = new(0.15f, 0.15f, 0.15f, 0.15f);
            bumperColor2 = cageColor = exhaustColor = secColor;
        }
    }

    /// <summary>Replaces an empty array by one that is large enough for every id.</summary>
    static void InitializeArray(ref bool[] array)
    {
        if (array is not { Length: > 0 })
            array = new bool[100];
    }

    void FillWheels()
    {
        InitializeArray(ref ownedRims);
        InitializeArray(ref ownedRearRims);
        InitializeArray(ref ownedTires);
        InitializeArray(ref ownedRearTires);
        InitializeArray(ref ownedFrontBeadLock);
        InitializeArray(ref ownedRearBeadLock);
        InitializeArray(ref ownedDuallyRims);
        InitializeArray(ref ownedDuallyTires);
        InitializeArray(ref ownedDuallyBeadlocks);
        InitializeArray(ref ownedRearDuallyRims);
        InitializeArray(ref ownedRearDuallyTires);
        InitializeArray(ref ownedRearDuallyBeadlocks);

        // The stock rim and tyre count as owned on both axles even if others are fitted, so the
        // player can go back to them.
        ownedRims[defaultRim[modelId]] = ownedRearRims[defaultRim[modelId]] = true;
        ownedTires[defaultTire[modelId]] = ownedRearTires[defaultTire[modelId]] = true;

        // Marks fitted parts as owned, since ready-made builds don't list them: nobody should pay for a part that his vehicle
        // already has.
        Own(ref ownedTires, installedTires);
        Own(ref ownedRearTires, installedRearTires);
        Own(ref ownedFrontBeadLock, installedFrontBeadlock);
        Own(ref ownedRearBeadLock, installedRearBeadlock);

        // Lengthens both setups before the slider for twin wheels is read below.
        GrowWheelSetup(ref rearWheelSetup);
        GrowWheelSetup(ref frontWheelSetup);

        // Twin wheels weren't sold separately in older versions, so the owner of a single wheel's parts gets them for the
        // twin wheel too.
        if (frontWheelSetup[WheelSetupSliders.Dually] > 0.99f)
        {
            OwnIfFitted(ref ownedDuallyRims, ownedRims, installedRims);
            OwnIfFitted(ref ownedDuallyTires, ownedTires, installedTires);
            OwnIfFitted(ref ownedDuallyBeadlocks, ownedFrontBeadLock, installedFrontBeadlock);
        }
        if (rearWheelSetup[WheelSetupSliders.Dually] > 0.99f)
        {
            OwnIfFitted(ref ownedRearDuallyRims, ownedRearRims, installedRearRims);
            OwnIfFitted(ref ownedRearDuallyTires, ownedRearTires, installedRearTires);
            OwnIfFitted(ref ownedRearDuallyBeadlocks, ownedRearBeadLock, installedRearBeadlock);
        }
    }

    static void GrowWheelSetup(ref float[] setup)
    {
        setup ??= new float[5];
        // A setup of 5 entries has no tyre width of its own and takes the wheel width. This must
        // come before the growth to 14, which hides the old length: 5 becomes 6 and then 14, while
        // 8 goes to 14 without the copy.
        if (setup.Length == 5)
        {
            Array.Resize(ref setup, 6);
            setup[WheelSetupSliders.TireWidth] = setup[WheelSetupSliders.WheelWidth];
        }
        if (setup.Length < 14)
            Array.Resize(ref setup, 14);
    }

    static void Own(ref bool[] owned, int fitted)
    {
        // Makes room for the id: 42 in a list of 40 gives 43 entries. The id must not be negative,
        // or the next line throws.
        Grow(ref owned, fitted + 1);
        owned[fitted] = true;
    }

    static void OwnIfFitted(ref bool[] dually, bool[] single, int fitted)
    {
        // The cast turns -1 into a huge number, so a negative id counts as not owned instead of
        // failing. The whole single-wheel list is then copied into a new array, and later
        // purchases for one don't show up in the other.
        if ((uint)fitted >= (uint)dually.Length || !dually[fitted])
            dually = [.. single];
    }

    void ConvertRims()
    {
        if (!convertedRimsToVariantSystem)
            ConvertRimSystemWithBoolArrays();
        // Done after the conversion and on every call, so that the fitted variant is owned for
        // single and twin wheels alike.
        Own(true, installedRim);
        Own(false, installedRearRim);

        void Own(bool front, KeyValuePair<int, int> rim)
        {
            foreach (bool dually in new[] { false, true })
                if (!OwnsRimVariant(front, rim.Key, rim.Value, dually))
                    AddRimOwnership(front, rim.Key, rim.Value, dually);
        }
    }

    void FillDamage()
    {
        // Only null is replaced, so damage that was saved stays.
        savedHits ??= new(25);
        savedWheelHealth ??= PerWheelHealthContainer.Intact(8);
    }

    static void Grow(ref bool[] array, int length)
    {
        // Never shortens. Array.Resize keeps the old entries, adds false ones and makes a new
        // array, hence the ref.
        if (array.Length < length)
            Array.Resize(ref array, length);
    }
}
