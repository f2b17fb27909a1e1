namespace Vostrane.Game;

public sealed partial class VehicleHealth
{
    /// <summary>Whether the vehicle has dents, parts that came off, or worn springs, dampers or wheels.</summary>
    public bool NeedsRepair =>
        vehicle.vehiclePreset?.savedHits is { Count: > 0 }
        || vehicle.carDamage != null
            && (
                vehicle.carDamage!.DetachedAttachments.Exists(static part =>
                    part != null && part.detached
                ) || vehicle.carDamage.componentHealthPercentages.Any(static h => h < 0.99f)
            );

    public void RepairVehicle() => Repair(true, true);

    /// <summary>Repairs wheels, springs and steering.</summary>
    public void RepairMechanical() => Repair(false, true);

    void Repair(bool body, bool wheels)
    {
        if (vehicle.carDamage == null)
            return;
        ShowRepair();
        if (body)
        {
            vehicle.carDamage!.ResetAttachments();
            vehicle.carDamage.EraseSavedHits();
        }
        if (wheels)
            vehicle.carDamage!.RepairWheels(true);
    }

    /// <summary>Plays the repair effect, if anything needed repair.</summary>
    void ShowRepair()
    {
        if (NeedsRepair && vehicle.Get<SoundController>() is { } sound)
            sound.PlayRepair();
    }

    /// <summary>
    /// Repairs a vehicle that was put back on its wheels or returned to the start. In free roam, it is repaired completely if
    /// the player has chosen this in the settings. Otherwise it is repaired only at the start and in missions, and just
    /// enough to drive on.
    /// </summary>
    public void RepairAfterReset(bool atStart)
    {
        // Derby vehicles are not repaired.
        if (
            GameStateManager.isMenu
            || vehicle.carDamage == null
            || !atStart && PlayerVehicle.Run is { IsDerby: true }
        )
            return;
        if (Session.IsFreeRoam() && SettingsDataManager.repairWhenReset.Value)
            RepairVehicle();
        else if (atStart || !Session.IsFreeRoam())
        {
            if (vehicle.carDamage!.wheelHealthPercentage <= 0)
                ShowRepair();
            vehicle.carDamage.PartialWheelRepair();
        }
    }
}
