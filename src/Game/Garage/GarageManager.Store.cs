using System.Collections;

namespace Vostrane.Game;

/// <summary>Adds vehicles to the garage, and gives information about those in it.</summary>
public partial class GarageManager
{
    /// <summary>
    /// Model numbers of the vehicles that fill the yard when the game runs without a save or for development. They include
    /// every kind of vehicle, such as trucks and buggies.
    /// </summary>
    static readonly int[] tryOutModels = [5, 0, 1, 7, 11, 15, 16, 18, 19, 24, 25, 30];

    int OwnedCount => garageData.ownedVehicles?.Count ?? 0;

    public VehiclePreset? GetOwnedVehiclePreset(int id)
    {
        if (id < OwnedCount)
            return garageData.ownedVehicles![id];
        Log.Error($"Asked for preset {id} but garageData only has {OwnedCount}");
        return null;
    }

    /// <summary>
    /// Starts a garage without vehicles: a new player gets the tutorial; runs without a save or for development get a yard
    /// full of trucks.
    /// </summary>
    void BeginWithoutVehicles()
    {
        if (NativeManager.isUnsaved || DevelopmentKeys.Allowed)
            FillEmptyGarage();
        else if (Session.Current is { ftueActive: false } game)
        {
            if (garageData.garageAuxValues is { Length: > 10 } values)
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.Data,
                    $"GarageData has no vehicles, initing ftue, gd ver={values[10]}, gd veh = {OwnedCount}"
                );
            game.InitFtue();
        }
    }

    void FillEmptyGarage()
    {
        foreach (int model in tryOutModels)
        {
            VehiclePreset build = CreateStockVehicle(model, 0);
            // Buggies get a flag on a pole, so that other players see them behind a hill.
            if (model is 15 or 18 or 24)
                build.Fit(DefaultAttachmentData.AttachmentCategories.Mid, 9);
            garageData.AddLast(build);
        }
        Select(0);
        NativeManager.SaveData(false, false);
    }

    public void SetVehicleFirst(int id)
    {
        if (GetOwnedVehiclePreset(id) is not { } build)
            return;
        garageData.Remove(build);
        garageData.Add(build);
        Select(0);
        NativeManager.SaveData(false, false);
    }

    /// <summary>Puts a build at the front of the garage. The selected vehicle stays selected, though its index changes.</summary>
    void AddInFront(VehiclePreset build)
    {
        int selectedNow = OwnedCount > 0 ? activeGarageId + 1 : 0;
        garageData.Add(build);
        Select(selectedNow);
    }

    /// <summary>Adds a finished build at the front of the garage.</summary>
    public void AddCustomVehicleToGarage(VehiclePreset veh)
    {
        veh.RaiseMigrationStage();
        veh.BeginNew();
        veh.NoteSource();
        veh.ShiftBy(ShiftingOfNewBuild(veh.modelId));
        AddInFront(veh);
        NativeManager.SaveData(false, false);
    }

    /// <summary>
    /// Adds a build that may arrive at any moment, such as a gift: waits for the garage to be ready, then makes the yard show
    /// it.
    /// </summary>
    public void AddCustomVehicleToGarageWithWait(VehiclePreset veh) =>
        StartRoutine(AddAndShow(veh));

    /// <summary>Raised when the garage has grown by a vehicle that the player didn't buy, so that the yard can show it.</summary>
    public static event Action? Grown;

    IEnumerator AddAndShow(VehiclePreset veh)
    {
        while (!initialized)
            yield return null;
        AddCustomVehicleToGarage(veh);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.GetQdMod,
            $"Added vehicle {veh.vehicleName}"
        );
        Grown?.Invoke();
    }

    /// <summary>
    /// Returns the mean health, 0 to 1, of the springs, dampers and hubs at all wheels of an owned vehicle. <c>carid</c> is
    /// its index in the garage.
    /// </summary>
    float GetWheelHitpoints(int carid)
    {
        float sum = 0;
        int parts = 0;
        foreach (
            PerWheelHealthContainer? wheel in GetOwnedVehiclePreset(carid)?.savedWheelHealth ?? []
        )
        {
            if (wheel is not { } health || health.springHealth < 0)
                continue;
            sum += health.springHealth + health.damperHealth + health.hubHealth;
            parts += 3;
        }
        return parts == 0 ? 0 : sum / parts;
    }

    bool IsCarVisuallyDamaged(int carId) =>
        GetOwnedVehiclePreset(carId)?.savedHits is { Count: > 0 };

    bool IsCarMechanicallyDamaged(int carId) => GetWheelHitpoints(carId) <= 0.99f;

    public bool IsCurrentCarVisuallyDamaged() => IsCarVisuallyDamaged(activeGarageId);

    public bool IsCurrentCarMechanicallyDamaged() => IsCarMechanicallyDamaged(activeGarageId);
}
