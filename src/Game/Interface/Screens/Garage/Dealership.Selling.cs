using static Vostrane.Game.MenuGarageCarSpawner;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Selling and renaming the player's vehicles, in the yard and in the dealership's list of them.</summary>
public sealed partial class Dealership
{
    bool IsInShowroom =>
        ui.currentMenu == (int)MenusEnum.VehicleShop && ShownList == ShopMode.OwnedShowroom;

    VehiclePreset BuildToSell =>
        IsInShowroom
            ? GarageManager.Instance.garageData.ownedVehicles![ui.Yard!.shopCarIndex]
            : GarageManager.Instance.GetActiveVehiclePreset();

    /// <summary>Asks whether to sell the vehicle in view. Does nothing while the screen is dark between two vehicles.</summary>
    public void AttemptSellVehicle()
    {
        if (ui.darkening)
            return;
        if (GarageManager.Instance.garageData.ownedVehicles!.Count < 2)
        {
            ui.ShowSmallInfoModalWithGetText("cantSellLast");
            return;
        }
        VehiclePreset build = BuildToSell;
        int price = Resale.PriceOf(
            build,
            // Some parts have no entry in the price table, but the loaded vehicle knows what they cost. If the vehicle isn't
            // loaded, the part prices saved with it are used.
            IsInShowroom ? ShopVehicle : VehicleOf(build)
        );
        ui.ScreenOf<SellScreen>(ModalsEnum.SellVehicle)
            .Offer(VehicleNames.Of(build), price, () => SellVehicle(build, price));
        ui.ShowModalEnum(ModalsEnum.SellVehicle);
    }

    /// <summary>
    /// The player's vehicle object if it belongs to this build. Just after a switch, it may still belong to the previous one.
    /// </summary>
    static VehicleInfo? VehicleOf(VehiclePreset build) =>
        PlayerVehicle.Current is { } vehicle && vehicle != null && vehicle.vehiclePreset == build
            ? vehicle
            : null;

    void SellVehicle(VehiclePreset build, int price)
    {
        GarageManager garage = GarageManager.Instance;
        List<VehiclePreset> owned = garage.garageData.ownedVehicles!;
        if (ui.Yard is not { } yard || owned.Count < 2 || ui.darkening)
            return;
        ui.HideModalEnum(ModalsEnum.SellVehicle);
        Purchase.Sell(build, price);
        GameEventLogger.LogEvent(GameEventLogger.eventType.MoneyEarn, $"sellCar:{price}");
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.VehSell,
            $"Sold veh {build.modelId} called {build.vehicleName} with levels {build.engineUpgradeLevel}"
        );
        if (ui.UISM != null)
            ui.UISM!.PlayKaching();
        ui.RefreshPointsBalance();
        garage.Select(0);
        ui.Checkout.PrepPointsAcquired(price);
        if (!IsInShowroom)
            ui.StartRoutine(
                ui.YardWalk.RebuildYard(yard, 0, () => ui.ShowModalEnum(ModalsEnum.InfoModal))
            );
        else if (owned.Count == 1)
        {
            yard.SelectInShop(0);
            ShowroomSetFirst();
        }
        else
        {
            // The sold vehicle is gone from the list of the player's vehicles. The one before it in the list is shown next
            // or, if the first one was sold, the new first one.
            ShowInShop(true, false, Math.Max(0, yard.shopCarIndex - 1));
            Shown?.ShowList();
        }
    }

    /// <summary>
    /// Moves the player's vehicle that is on show to the first place in his yard, and leaves the dealership for the yard.
    /// </summary>
    public void ShowroomSetFirst()
    {
        if (ui.Yard is not { } yard)
            return;
        GarageManager.Instance.SetVehicleFirst(yard.shopCarIndex);
        fromShopToGarage = true;
        ReturnFromVehicleShop();
    }

    /// <summary>
    /// Asks for a new name for the vehicle in view. One that is still for sale can't be renamed: its buyer is asked for a name
    /// right after the purchase.
    /// </summary>
    public void StartRenamingCar()
    {
        bool isForSale = ui.currentMenu == (int)MenusEnum.VehicleShop && !IsInShowroom;
        if (ui.darkening || isForSale)
            return;
        InputField? field = null;
        string present = BuildToSell.vehicleName;
        // In the tutorial, cancelling keeps the present name and goes on with the next step.
        Action? keep = Session.Current.ftueActive ? () => FinishRenamingCar(present) : null;
        ui.ShowSmallYesNoModalWithTextField(
            TextManager.GetText("NameTruck"),
            out field,
            () => FinishRenamingCar(field!.Content),
            keep,
            present,
            MyValidateInput
        );
        field!.MaxLength = LongestName;
    }

    /// <summary>The most letters in a vehicle's name, as more don't fit on a number plate.</summary>
    const int LongestName = 14;

    static char MyValidateInput(string text, int charIndex, char addedChar) =>
        char.ToUpperInvariant(addedChar);

    void FinishRenamingCar(string text)
    {
        string name = RoomWords.SanitizeString(text.Trim());
        VehiclePreset build = BuildToSell;
        build.Rename(name);
        NativeManager.SaveData(false, false);
        if (IsInShowroom)
        {
            ShopVehicle.Living()?.Paint.SetPlate();
            RefreshNewCarShopMenu();
            Shown?.ShowList();
            return;
        }
        ui.YardWalk.RefreshCarSelectionMenu();
        if (
            ui.Yard is { } yard
            && VehicleSpawner.Current!.cars.ElementAtOrDefault(yard.garageIndex) is { } car
            && car != null
        )
            car.Get<VehicleInfo>()!.Paint.SetPlate();
        if (build.vehicleName != DefaultAttachmentData.names[build.modelId])
            Analytics.DesignEvent($"Rename:Vehicle{build.modelId}:{build.vehicleName}");
        if (Session.Current is not { ftueActive: true, ftueStage: 3 })
            return;
        if (ui.Lesson.skippingTutorial)
            ui.Lesson.EndSkipped();
        else
            ui.Lesson.FtueContinueStage3AfterRename();
    }
}
