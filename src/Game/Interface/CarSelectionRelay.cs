/*
 * Shows the care buttons for the active vehicle in the garage and passes each press on to the UI
 * manager, or drops it if there is none. RefreshWashRepair decides from the vehicle's dirt, its
 * need for repair and the player's stock which buttons appear, and then updates the distances left
 * for wax and hydrocoat. The press methods don't refresh by themselves, so RefreshWashRepair has
 * to run again after a change.
 */
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>The garage menu's buttons that care for the vehicle in focus, and how far it is still protected.</summary>
public sealed class CarSelectionRelay : UiRelayGeneric
{
    public Button RepairButton = null!;
    public Button WashButton = null!;
    public Button WaxButton = null!;
    public Button HydroCoatButton = null!;
    public GameObject? VehicleWaxParent;
    public GameObject? VehicleHydrocoatParent;
    public Text VehicleWaxAmountText = null!;
    public Text VehicleHydrocoatAmountText = null!;

    /// <summary>Into the workshop, from which the way back leads here.</summary>
    public void GoToGarage()
    {
        if (Ui is not { } ui)
            return;
        ui.ShowMenuEnum(UIManager.MenusEnum.CarModMenu);
        ui.SetLastMenu((int)UIManager.MenusEnum.CarSelectionMenu);
        ui.PutCurrentVehicleInGarage();
    }

    public void Rename() => Ui.Living()?.StartRenamingCar();

    public void AttemptSellVehicle() => Ui.Living()?.AttemptSellVehicle();

    public void AttemptClean() => Ui.Living()?.AttemptClean();

    public void Repair() => Ui.Living()?.RepairVehicle();

    public void WaxVehicle() => Ui.Living()?.WaxVehicle();

    public void HydroCoatVehicle() => Ui.Living()?.HydroCoatVehicle();

    public void RefreshWashRepair()
    {
        if (Ui is not { } ui)
            return;
        // Dirt up to 0.01 counts as clean. Washing needs a dirty vehicle and both coatings a clean
        // one, so the wash button never appears together with theirs.
        bool isClean = GarageManager.Instance.GetActiveVehiclePreset().dirtiness <= 0.01f;
        WashButton.Object.Active = !isClean && !ui.washing;
        RepairButton.Object.Active = ui.NeedsRepair;
        // The UI manager keeps the same number that the label shows.
        ui.waxToApply = Offer(WaxButton, "Wax", ConsumableType.Wax, isClean);
        ui.hydroCoatToApply = Offer(
            HydroCoatButton,
            "HydroCoat",
            ConsumableType.HydroCoat,
            isClean
        );
        RefreshCarWaxHydroText();
    }

    /// <summary>Says how much a press applies. Dirt has to come off first.</summary>
    static int Offer(Button button, string id, ConsumableType kind, bool isClean)
    {
        // The stock is capped at MostUnits. With none held, the label ends in x0, the button is
        // hidden and 0 is returned. On a dirty vehicle the button is hidden too, but the capped
        // stock is still returned.
        int held = BackendLogin.GetConsumable(kind);
        int units = Math.Min(held, UIManager.MostUnits);
        button.Label = $"{Labels.T(id)} x{units}";
        button.Object.Active = isClean && held > 0;
        return units;
    }

    void RefreshCarWaxHydroText()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        ShowDistanceLeft(VehicleWaxParent, VehicleWaxAmountText, build.WaxKmsLeft);
        ShowDistanceLeft(
            VehicleHydrocoatParent,
            VehicleHydrocoatAmountText,
            build.HydroCoatKmsLeft
        );
    }
}
