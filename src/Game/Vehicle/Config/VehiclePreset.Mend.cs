using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

/// <summary>Repairs a build that was damaged in its file, or that another player's game has sent with errors.</summary>
public partial class VehiclePreset
{
    /// <summary>The most wrap layers that another player's vehicle may have.</summary>
    const int MostWraps = 100;

    /// <summary>
    /// Limits for wheels of another player's vehicle: tyre size in inches, and distance in metres by which an axle may be
    /// moved.
    /// </summary>
    const float LargestWheel = 100;
    const float WidestAxle = 3;

    /// <summary>Greatest value of any other setting of another player's springs and dampers.</summary>
    const float StiffestSpring = 1_000_000;

    /// <summary>The most bolt-on parts that another player's vehicle may have.</summary>
    const int MostParts = 80;

    /// <summary>Whether the build's vehicle model exists in this version of the game.</summary>
    public bool IsKnownModel => (uint)modelId < (uint)names.Length;

    /// <summary>
    /// Extends arrays that are too short and replaces invalid numbers. Values that don't exist in old builds stay missing,
    /// because the later steps of <see cref="HandleNewParts"/> recognise an old build by them.
    /// </summary>
    internal void Mend()
    {
        List<string> mended = [];
        vehicleName ??= "";
        sourcePresetName ??= "";
        ugcId ??= "";
        ownedRims ??= [];
        ownedTires ??= [];
        if (auxValues is not { Length: >= 40 })
            Array.Resize(ref auxValues, 40);
        if (setupValues is not { Length: >= 39 })
            setupValues =
            [
                .. setupValues ?? [],
                .. defaultSetupValues.AsSpan((setupValues?.Length ?? 0)..),
            ];
        if (
            auxValues[AuxIndex.Variant] < 0
            || auxValues[AuxIndex.Variant] >= Math.Max(1, amountOfVariants[modelId])
        )
        {
            mended.Add($"body version {auxValues[AuxIndex.Variant]}");
            auxValues[AuxIndex.Variant] = 0;
        }
        MendParts(mended);

        if (!Enum.IsDefined(frontSuspensionType) || !Enum.IsDefined(rearSuspensionType))
        {
            mended.Add("suspension type");
            frontSuspensionType = rearSuspensionType = SuspensionTypes.None;
        }
        if (!Enum.IsDefined(gearShiftingType))
            gearShiftingType = GarageManager.ShiftingType.SimpleAuto;
        Lengthen(ref ownedFrontSuspensions, 25);
        Lengthen(ref ownedRearSuspensions, 25);
        Lengthen(ref frontSuspensionSetup, 15);
        Lengthen(ref rearSuspensionSetup, 15);
        if (savedWheelHealth is { Length: < 8 })
            savedWheelHealth =
            [
                .. savedWheelHealth,
                .. PerWheelHealthContainer.Intact(8 - savedWheelHealth.Length),
            ];
        MendNumbers(mended);
        if (mended.Count > 0)
            Log.Error($"{this} was damaged and has been repaired: {string.Join(", ", mended)}");
    }

    void MendParts(List<string> mended)
    {
        if (!HasPartGrids)
        {
            mended.Add("parts (now stock)");
            TakePartsOf(new VehiclePreset(modelId, true, auxValues[AuxIndex.Variant]));
            convertedOldGarbage = false;
        }
        Enlarge(ref ownedAttachmentsExtensible);
        Enlarge(ref installedAttachmentsExtensible);
    }

    static void Enlarge(ref bool[,] parts)
    {
        if (parts.GetLength(0) >= Rows && parts.GetLength(1) >= Ids)
            return;
        var larger = new bool[
            Math.Max(Rows, parts.GetLength(0)),
            Math.Max(Ids, parts.GetLength(1))
        ];
        for (int row = 0; row < parts.GetLength(0); row++)
        for (int id = 0; id < parts.GetLength(1); id++)
            larger[row, id] = parts[row, id];
        parts = larger;
    }

    static void Lengthen<T>(ref T[] array, int length)
    {
        if (array != null && array.Length < length)
            Array.Resize(ref array, length);
    }

    /// <summary>
    /// Replaces unknown front wheels by the model's stock ones, and unknown rear wheels by the front's.
    /// </summary>
    internal void MendWheelIds()
    {
        if ((uint)installedRims >= Ids)
            installedRims = defaultRim[modelId];
        if ((uint)installedTires >= Ids)
            installedTires = defaultTire[modelId];
        if ((uint)installedRearRims >= Ids)
            installedRearRims = -1;
        if ((uint)installedRearTires >= Ids)
            installedRearTires = -1;
        if ((uint)installedFrontBeadlock >= Ids)
            installedFrontBeadlock = 0;
        if ((uint)installedRearBeadlock >= Ids)
            installedRearBeadlock = 0;
    }

    void MendNumbers(List<string> mended)
    {
        int before = mended.Count;
        var fresh = new VehiclePreset();
        Mend(ref mainColor, defaultColors[modelId]);
        Mend(ref secColor, defaultSecColors[modelId]);
        Mend(ref terColor, defaultRimColors[modelId]);
        Mend(ref lightsColor, fresh.lightsColor);
        Mend(ref beadlockColor, fresh.beadlockColor);
        Mend(ref glassColor, fresh.glassColor);
        Mend(ref bedColor, fresh.bedColor);
        Mend(ref undercarriageColor, fresh.undercarriageColor);
        Mend(ref exhaustColor, fresh.exhaustColor);
        Mend(ref cageColor, fresh.cageColor);
        Mend(ref bumperColor1, fresh.bumperColor1);
        Mend(ref bumperColor2, fresh.bumperColor2);
        Mend(ref sideAccentColor, fresh.sideAccentColor);
        MendNumber(ref health, 1);
        MendNumber(ref WaxKmsLeft, 0);
        MendNumber(ref HydroCoatKmsLeft, 0);
        MendNumber(ref kilometrage, 0);
        MendNumber(ref frontCompressionAtRest, 0);
        MendNumber(ref rearCompressionAtRest, 0);
        MendNumber(ref rakeAngleAtRest, 0);
        if (mended.Count > before)
            mended.RemoveRange(before + 1, mended.Count - before - 1);

        // If one of the values isn't a valid number, clear them all: they will be worked out again from the slider positions.
        if (!AllFinite(frontSuspensionSetup) || !AllFinite(rearSuspensionSetup))
        {
            mended.Add("suspension values");
            frontSuspensionSetup = new float[15];
            rearSuspensionSetup = new float[15];
            hasNewSuspensionValues = false;
        }
        if (!AllFinite(frontWheelSetup) || !AllFinite(rearWheelSetup))
        {
            mended.Add("wheel values");
            frontWheelSetup = new float[14];
            rearWheelSetup = new float[14];
            hasNewWheelValues = false;
        }
        for (int i = 0; i < (savedWheelHealth?.Length ?? 0); i++)
        {
            ref var wheel = ref savedWheelHealth![i];
            if (!float.IsFinite(wheel.springHealth + wheel.damperHealth + wheel.hubHealth))
                wheel = new(1, 1, 1);
        }
        if (savedHits?.RemoveAll(hit => !hit.IsFinite) > 0)
            mended.Add("dents");
        foreach (WrapLayerInfo? layer in wrapLayers ?? [])
            if (layer?.MendNumbers() == true)
                mended.Add("a wrap layer");

        void Mend(ref SerializableColor color, SerializableColor usual)
        {
            if (color.IsFinite)
                return;
            color = usual;
            mended.Add("colours or counters");
        }

        void MendNumber(ref float number, float usual)
        {
            if (float.IsFinite(number))
                return;
            number = usual;
            mended.Add("colours or counters");
        }
    }

    /// <summary>Corrects invalid values in another player's build, and shortens whatever is too long.</summary>
    internal void Tame()
    {
        if (wrapLayers?.Count > MostWraps)
            wrapLayers.RemoveRange(MostWraps, wrapLayers.Count - MostWraps);
        if (savedHits?.Count > MostHits)
            savedHits.RemoveRange(MostHits, savedHits.Count - MostHits);
        HandleNewParts();
        foreach (WrapLayerInfo? layer in wrapLayers ?? [])
            layer?.Tame();
        foreach ((int category, int id) in WornParts.Skip(MostParts).ToArray())
            SetPart(category, id, Owns(category, id), false);
        TameLooks();
        TameSliders();
        foreach (float[] wheels in (float[][])[frontWheelSetup, rearWheelSetup])
            for (int i = 0; i < wheels.Length; i++)
                wheels[i] = Math.Clamp(wheels[i], 0, LargestWheel);
        foreach (float[] springs in (float[][])[frontSuspensionSetup, rearSuspensionSetup])
            for (int i = 0; i < springs.Length; i++)
            {
                float most = (SuspensionSetupCategories)i
                    is SuspensionSetupCategories.TrackW
                        or SuspensionSetupCategories.Stretch
                    ? WidestAxle
                    : StiffestSpring;
                springs[i] = Math.Clamp(springs[i], -most, most);
            }
    }

    void TameLooks()
    {
        (dirtiness, health) = (Maths.Clamp01(dirtiness), Maths.Clamp01(health));
        (mainColor, secColor, terColor) = (mainColor.Tamed, secColor.Tamed, terColor.Tamed);
        (dirtColor, lightsColor, glassColor) = (
            dirtColor.Tamed,
            lightsColor.Tamed,
            glassColor.Tamed
        );
        (beadlockColor, bedColor, cageColor) = (
            beadlockColor.Tamed,
            bedColor.Tamed,
            cageColor.Tamed
        );
        (undercarriageColor, exhaustColor) = (undercarriageColor.Tamed, exhaustColor.Tamed);
        (bumperColor1, bumperColor2) = (bumperColor1.Tamed, bumperColor2.Tamed);
        sideAccentColor = sideAccentColor.Tamed;
    }

    /// <summary>Limits the positions of the tuning sliders: with others, engine and winch would have any power.</summary>
    void TameSliders()
    {
        const int most = 10;
        tireLevel = Math.Clamp(tireLevel, -most, most);
        for (int i = 0; i < setupValues.Length; i++)
            setupValues[i] = Math.Clamp(setupValues[i], -most, most);
        foreach (
            int slider in (ReadOnlySpan<int>)
                [AuxIndex.EngineDetune, AuxIndex.WinchSpeed, AuxIndex.FuelMixture]
        )
            auxValues[slider] = Math.Clamp(auxValues[slider], -most, most);
    }

    static bool AllFinite(float[]? values) =>
        values == null || Array.TrueForAll(values, float.IsFinite);
}
