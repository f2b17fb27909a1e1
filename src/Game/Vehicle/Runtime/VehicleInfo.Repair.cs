namespace Vostrane.Game;

public partial class VehicleInfo
{
    public void RepairVehicle()
    {
        RepairVisualsOnly();
        RepairMechanical();
    }

    /// <summary>Parts, panels and glass.</summary>
    public void RepairVisualsOnly()
    {
        if (carDamage == null)
            return;
        carDamage!.ResetAttachments();
        carDamage.EraseSavedHits();
    }

    /// <summary>Wheels, springs and steering.</summary>
    public void RepairMechanical()
    {
        if (carDamage != null)
            carDamage!.RepairWheels(true);
    }

    /// <summary>
    /// What a vehicle gets that was put back on its wheels: all, if the player wants that. Otherwise enough to drive on, in a
    /// mission and at the start place.
    /// </summary>
    public void RepairAfterReset(bool atStart)
    {
        if (GameStateManager.isMenu || carDamage == null)
            return;
        if (GameStateManager.IsFreeRoam() && SettingsDataManager.repairWhenReset.Value)
            RepairVehicle();
        else if (atStart || !GameStateManager.IsFreeRoam())
            carDamage!.PartialWheelRepair();
    }

    /// <summary>Whoever puts the vehicle elsewhere says so here, so that what hangs on it comes along.</summary>
    public void Moved()
    {
        foreach (Attachment part in carDamage.Living()?.DetachedAttachments ?? [])
            if (part != null)
                part.FollowVehicle();
    }
}
