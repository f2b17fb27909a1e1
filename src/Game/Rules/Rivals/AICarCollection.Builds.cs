using Models = Vostrane.Game.DefaultAttachmentData.ReadableVehicleNames;

namespace Vostrane.Game;

/// <summary>
/// Chooses the rivals' vehicles: mostly ready-made ones that come with the game, sometimes randomly generated ones.
/// </summary>
public partial class AICarCollection
{
    /// <summary>Memory in megabytes from which the rivals' vehicles have wraps.</summary>
    const int MemoryForWraps = 2800;

    /// <summary>Vehicle models that randomly generated rivals can have.</summary>
    Models[] AvailableAiCars =
    [
        Models.Taz,
        Models.Hopper,
        Models.Hauler,
        Models.Mammoth,
        Models.TwoFiddy,
        Models.BeachRoach,
        Models.Dominion,
        Models.Laborer,
        Models.Edge,
        Models.Mule,
        Models.Scout,
        Models.Yoter,
        Models.Foreman,
    ];

    /// <summary>Indices in <see cref="AvailableAiCars"/> of the models already used by the present rivals.</summary>
    List<int> usedCars = [];

    // Ready-made vehicles for rivals that come with the game, by type of mission and difficulty.
    TextAsset[] derbyPresetsEasy = Stored("DerbyEasy");
    TextAsset[] derbyPresetsMed = Stored("DerbyMed");
    TextAsset[] derbyPresetsHard = Stored("DerbyHard");
    TextAsset[] racePresetsEasy = Stored("RaceEasy");
    TextAsset[] racePresetsMed = Stored("RaceMed");
    TextAsset[] racePresetsHard = Stored("RaceHard");

    /// <summary>Names of the builds that the present rivals use, because each build may appear only once.</summary>
    List<string> SelectedDerbyPresets = [];
    List<string> SelectedRacePresets = [];

    static TextAsset[] Stored(string kind)
    {
        List<TextAsset> found = [];
        while (
            Resources.FileOf($"Rivals/{kind}{found.Count}", ".bytes") is not null
            && Resources.Load<TextAsset>($"Rivals/{kind}{found.Count}") is { } build
        )
            found.Add(build);
        return [.. found];
    }

    void ForgetBuilds(bool derby)
    {
        usedCars.Clear();
        (derby ? SelectedDerbyPresets : SelectedRacePresets).Clear();
    }

    /// <summary>Chooses a build for one rival, and starts to load its models on other threads.</summary>
    VehiclePreset ChooseBuild(int level, bool derby)
    {
        usedCars.Add(RandomExceptList(AvailableAiCars.Length, [.. usedCars]));
        VehiclePreset build = PrepAiPreset(level, derby);
        VehicleFactory.ReadAhead([build]);
        return build;
    }

    VehiclePreset PrepAiPreset(int level, bool derby)
    {
        VehiclePreset? preset = Chance.Game.Value > 0.3f ? TakeStored(level, derby) : null;
        preset ??= GeneratePreset(level);
        if (GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 < MemoryForWraps)
            preset.wrapLayers = [];
        if (GarageManager.Instance != null)
            BuildMigration.HandleNewParts(preset);
        preset.glassColor = new SerializableColor(0, 0, 0, 0.75f);
        return preset;
    }

    VehiclePreset? TakeStored(int level, bool derby)
    {
        TextAsset[] stored =
            level < 2 ? (derby ? derbyPresetsEasy : racePresetsEasy)
            : level < (derby ? 4 : 5) ? (derby ? derbyPresetsMed : racePresetsMed)
            : derby ? derbyPresetsHard
            : racePresetsHard;
        if (
            stored.Length == 0
            || GarageManager.DeserializeStaticJsonPreset(
                stored[Chance.Game.Range(0, stored.Length)]
            )
                is not { } build
        )
            return null;
        if (!derby)
            build.Upgrade(0, Math.Min(build.engineUpgradeLevel, level));
        List<string> taken = derby ? SelectedDerbyPresets : SelectedRacePresets;
        if (taken.Contains(build.vehicleName))
            return null;
        taken.Add(build.vehicleName);
        return build;
    }

    /// <summary>
    /// Generates a random vehicle for a rival. <c>level</c> is the upgrade level of its engine and suspension; its wheels
    /// depend on it too.
    /// </summary>
    VehiclePreset GeneratePreset(int level)
    {
        Chance luck = Chance.Game;
        int model = (int)AvailableAiCars[RandomExceptList(AvailableAiCars.Length, [.. usedCars])];
        VehiclePreset build = new(model, true, 0)
        {
            engineUpgradeLevel = level,
            suspensionUpgradeLevel = level,
            wheelUpgradeLevel = 2 * level,
            wheelWidthLevel = luck.Range(0, 2 * level),
            wheelWidthRearLevel = luck.Range(0, 2 * level),
            tireLevel = luck.Range(level, 2 * level),
            tireRearLevel = luck.Range(level, 2 * level),
            rimLevel = luck.Range(0, 2 * level),
            rimRearLevel = luck.Range(0, 2 * level),
            installedRims = Math.Clamp(luck.Range(0, 4 * level), 0, 20),
            installedRearRims = Math.Clamp(luck.Range(0, 4 * level), 0, 20),
        };
        int[] aux = build.auxValues;
        int[] setup = build.setupValues;
        int variants = DefaultAttachmentData.amountOfVariants[model];
        if (variants > 0)
            aux[AuxIndex.Variant] = luck.Range(0, variants);
        int[] tyres = LevelList.Current.RivalTyres;
        int front = tyres[luck.Range(0, tyres.Length)];
        int rear = luck.Range(0, tyres.Length + 5);
        build.FitTyres(front, rear < tyres.Length ? tyres[rear] : front);
        aux[AuxIndex.FrontLightPattern] = aux[AuxIndex.RoofLightPattern] = luck.Range(0, 8);
        setup[SetupIndex.FrontTyrePressure] = aux[AuxIndex.RearTyrePressure] = 0;
        aux[AuxIndex.FrontStretch] = luck.Range(0, 10);
        aux[AuxIndex.RearStretch] = luck.Range(0, 10);
        aux[AuxIndex.RearRideHeight] = setup[SetupIndex.FrontRideHeight] = luck.Range(0, 7);
        setup[SetupIndex.FrontTrackWidth] = luck.Range(0, 7);
        aux[AuxIndex.RearTrackWidth] = Math.Clamp(
            setup[SetupIndex.FrontTrackWidth] + luck.Range(-2, 2),
            0,
            7
        );
        return build;
    }

    /// <summary>Returns a random number from 0 to n - 1 that isn't in <c>x</c>, which must be sorted in ascending order.</summary>
    int RandomExceptList(int n, int[] x)
    {
        int number = Chance.Game.Range(0, Math.Max(1, n - x.Length));
        int i = 0;
        while (i < x.Length && number + i >= x[i])
            i++;
        return Math.Min(number + i, n - 1);
    }
}
