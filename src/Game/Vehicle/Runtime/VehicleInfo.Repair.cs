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

    /// <summary>What a vehicle gets that was put back on its wheels: all, or in a mission enough to drive on.</summary>
    public void RepairAfterReset()
    {
        if (GameStateManager.isMenu || carDamage == null)
            return;
        if (GameStateManager.IsFreeRoam() && SettingsDataManager.repairWhenReset.Value)
            RepairVehicle();
        else if (!GameStateManager.IsFreeRoam())
            carDamage!.PartialWheelRepair();
    }
}
