using static Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Creates the vehicles that a player can get new: stock ones from the dealership, and the two that the tutorial lends.
/// </summary>
public partial class GarageManager
{
    /// <summary>The number of forward gears for each model. Those with 4 or 5 can have an H-pattern shifter.</summary>
    static readonly int[] gearAmounts =
    [
        5,
        4,
        5,
        4,
        5,
        10,
        7,
        5,
        5,
        5,
        5,
        5,
        5,
        5,
        5,
        5,
        10,
        5,
        2,
        5,
        5,
        1,
        5,
        5,
        5,
        3,
        5,
        5,
        5,
        5,
        5,
        5,
        5,
    ];

    /// <summary>
    /// The vehicle that is lent to new players whose first drive is a race. <see cref="ftuePresetCrawl"/> is lent to those
    /// who begin with a crawl over rocks.
    /// </summary>
    public VehiclePreset? ftuePresetRace;
    public VehiclePreset? ftuePresetCrawl;

    /// <summary>
    /// Loads the two vehicles that a new player can borrow for the first drive of the tutorial: one for a race, one for a
    /// crawl.
    /// </summary>
    public void ReadLentVehicles()
    {
        if (Resources.Load<TextAsset>("Lent/LentRace0") is { } racer)
            DeserializeFtueRace(racer);
        if (Resources.Load<TextAsset>("Lent/LentCrawl0") is { } crawler)
            DeserializeFtueCrawl(crawler);
    }

    void DeserializeFtueRace(TextAsset textAss) =>
        ftuePresetRace = ReadAndMigrate(textAss)?.NamedByModel();

    void DeserializeFtueCrawl(TextAsset textAss) =>
        ftuePresetCrawl = ReadAndMigrate(textAss)?.NamedByModel();

    VehiclePreset? ReadAndMigrate(TextAsset asset)
    {
        VehiclePreset? preset = DeserializeJsonPreset(asset);
        if (preset == null)
            return null;
        preset.HandleNewParts();
        // An empty name shows the model's name until the player gives it one.
        preset.Rename("");
        return preset;
    }

    /// <summary>Puts a stock vehicle at the front of the garage and saves.</summary>
    public void AddStockVehicleToGarage(int vehicleIndex, int variant)
    {
        AddInFront(CreateStockVehicle(vehicleIndex, variant));
        NativeManager.SaveData(false, false);
    }

    /// <summary>Creates a stock vehicle as the shop sells it.</summary>
    public VehiclePreset CreateStockVehicle(int vehicleIndex, int variant)
    {
        var preset = new VehiclePreset(vehicleIndex, true, variant);
        ShiftingType shifting = ShiftingOfNewBuild(vehicleIndex);
        preset.HandleNewParts();
        preset.ShiftBy(shifting);
        preset.BeginNew();
        if (vehicleIndex == 11 && variant == 4)
        {
            preset.Remove(Top, 18);
            preset.Fit(Top, 14, 17);
            preset.FitAxles(
                DefaultAttachmentData.StockFrontSuspension(preset),
                preset.rearSuspensionType
            );
        }
        if (vehicleIndex == 14 && variant == 2)
            preset.Remove(Top, 10, 14);
        FitRearParts(preset);
        return preset;
    }

    static void FitRearParts(VehiclePreset preset)
    {
        if (preset.modelId >= DefaultAttachmentData.defaultRearAttachment.Length)
            return;
        switch (DefaultAttachmentData.defaultRearAttachment[preset.modelId])
        {
            case -3:
                preset.Fit(Rear, 0, 1);
                break;
            case -4:
                preset.Fit(Rear, 0, 1, 2);
                break;
            case -5:
                preset.Fit(Rear, 2, 13);
                break;
            case -6 when preset.auxValues[AuxIndex.Variant] is 0 or 1:
                preset.Fit(Rear, 0, 6);
                break;
        }
    }

    /// <summary>The gearbox mode that the player usually chooses, or the nearest one that the model allows.</summary>
    static ShiftingType ShiftingOfNewBuild(int model)
    {
        ShiftingType usual = SettingsDataManager.currentShiftingType.Value;
        return usual == ShiftingType.HPatternManual && gearAmounts[model] is not (4 or 5)
            ? ShiftingType.SequentialManual
            : usual;
    }
}
