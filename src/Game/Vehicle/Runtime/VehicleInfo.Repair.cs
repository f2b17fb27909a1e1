namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>A vehicle that has never been driven counts as worn in the store's books; here only harm that one can see or feel does.</summary>
    public bool NeedsRepair =>
        vehiclePreset?.savedHits is { Count: > 0 }
        || carDamage != null
            && (
                carDamage!.DetachedAttachments.Exists(static part => part != null && part.detached)
                || carDamage.componentHealthPercentages.Any(static h => h < 0.99f)
            );

    public void RepairVehicle() => Repair(true, true);

    /// <summary>Parts, panels and glass.</summary>
    public void RepairVisualsOnly() => Repair(true, false);

    /// <summary>Wheels, springs and steering.</summary>
    public void RepairMechanical() => Repair(false, true);

    void Repair(bool body, bool wheels)
    {
        if (carDamage == null)
            return;
        ShowRepair();
        if (body)
        {
            carDamage!.ResetAttachments();
            carDamage.EraseSavedHits();
        }
        if (wheels)
            carDamage!.RepairWheels(true);
    }

    /// <summary>One sees and hears that something is mended, if there was something.</summary>
    void ShowRepair()
    {
        if (NeedsRepair && Get<SoundController>() is { } sound)
            sound.PlayRepair();
    }

    /// <summary>
    /// What a vehicle gets that was put back on its wheels: all, if the player wants that. Otherwise enough to drive on, in a
    /// mission and at the start place.
    /// </summary>
    public void RepairAfterReset(bool atStart)
    {
        if (GameStateManager.isMenu || carDamage == null)
            return;
        if (Session.IsFreeRoam() && SettingsDataManager.repairWhenReset.Value)
            RepairVehicle();
        else if (atStart || !Session.IsFreeRoam())
        {
            if (carDamage!.wheelHealthPercentage <= 0)
                ShowRepair();
            carDamage.PartialWheelRepair();
        }
    }

    /// <summary>Whoever puts the vehicle elsewhere says so here, so that what hangs on it comes along.</summary>
    public void Moved()
    {
        foreach (Attachment part in carDamage.Living()?.DetachedAttachments ?? [])
            if (part != null)
                part.FollowVehicle();
    }
}
