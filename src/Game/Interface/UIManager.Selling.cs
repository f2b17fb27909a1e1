/*
 * Sells or renames one vehicle, which BuildToSell picks: the one on show among the player's own in
 * the dealership, or else the active one of the yard. AttemptSellVehicle shows the price, and
 * SellVehicle does the sale, pays out and rebuilds whichever view is open. StartRenamingCar asks
 * for a name and FinishRenamingCar stores it, saves and refreshes plates and lists. The choice
 * depends on the current menu and the yard's shopCarIndex, so it is worked out anew at each use.
 */
using static Vostrane.Game.MenuGarageCarSpawner;

namespace Vostrane.Game;

/// <summary>Sells and names the player's vehicles, in the yard and among his own in the dealership.</summary>
public partial class UIManager
{
    public Text SellModalPriceText = null!;

    /// <summary>
    /// The dealership's menu alone isn't enough, as it also lists vehicles on sale, which aren't
    /// the player's.
    /// </summary>
    bool IsInShowroom =>
        currentMenu == (int)MenusEnum.VehicleShop && ShownList == ShopMode.OwnedShowroom;

    VehiclePreset BuildToSell =>
        IsInShowroom
            ? GarageManager.Instance.garageData.ownedVehicles![Yard!.shopCarIndex]
            : GarageManager.Instance.GetActiveVehiclePreset();

    /// <summary>
    /// The price needs the build and the vehicle that stands for it, so both are picked by the same
    /// test.
    /// </summary>
    int SalePriceNow =>
        Resale.PriceOf(
            BuildToSell,
            IsInShowroom ? ShopVehicle : startGame.Living()?.selectedVehicleInfo
        );

    public void AttemptSellVehicle()
    {
        // The last vehicle can't be sold: the player must keep one. SellVehicle checks this again
        // before it acts.
        if (GarageManager.Instance.garageData.ownedVehicles!.Count < 2)
        {
            ShowSmallInfoModalWithGetText("cantSellLast");
            return;
        }
        Modal(ModalsEnum.SellVehicle);
        SellModalPriceText.Content = Amount(SalePriceNow, Currency.Points);
        ShowModalEnum(ModalsEnum.SellVehicle);
    }

    public void SellVehicle()
    {
        GarageManager garage = GarageManager.Instance;
        List<VehiclePreset> owned = garage.garageData.ownedVehicles!;
        // Nothing is sold without a yard, with fewer than two vehicles, or while the screen is
        // darkening.
        if (Yard is not { } yard || owned.Count < 2 || darkening)
            return;
        HideModalEnum(ModalsEnum.SellVehicle);
        // Build and price are taken before the sale. Afterwards the same index would point to
        // another vehicle, or past the end of the list.
        VehiclePreset build = BuildToSell;
        int price = SalePriceNow;
        Purchase.Sell(build, price);
        GameEventLogger.LogEvent(GameEventLogger.eventType.MoneyEarn, $"sellCar:{price}");
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.VehSell,
            $"Sold veh {build.modelId} called {build.vehicleName} with levels {build.engineUpgradeLevel}"
        );
        if (UISM != null)
            UISM!.PlayKaching();
        RefreshPointsBalance();
        garage.activeGarageId = 0;
        PrepPointsAcquired(price);
        // The count was at least 2 on entry, so 1 here means that the sale has shortened this same
        // list; the last vehicle then goes straight to the yard. With more left the dealership
        // stays open: selling index 3 shows 2 next, and selling 0 gives Max(0, -1) = 0.
        if (!IsInShowroom)
            StartRoutine(RebuildYard(yard, 0, () => ShowModalEnum(ModalsEnum.InfoModal)));
        else if (owned.Count == 1)
        {
            yard.shopCarIndex = 0;
            ShowroomSetFirst();
        }
        else
        {
            // The list has closed up: the neighbour before takes the place, or the new first.
            ShowInShop(true, false, Math.Max(0, yard.shopCarIndex - 1));
            dealershipLister.Living()?.Spawn(yard);
        }
    }

    /// <summary>Makes the vehicle on show the first of the yard, and goes there.</summary>
    public void ShowroomSetFirst()
    {
        if (Yard is not { } yard)
            return;
        // The move to the front uses shopCarIndex, and garageIndex is then set to 0 to follow the
        // vehicle to its new place.
        GarageManager.Instance.SetVehicleFirst(yard.shopCarIndex);
        yard.garageIndex = 0;
        fromShopToGarage = true;
        ReturnFromVehicleShop();
    }

    /// <summary>Asks what the vehicle in view shall be called. Those on sale keep their names.</summary>
    public void StartRenamingCar()
    {
        if (currentMenu == (int)MenusEnum.VehicleShop && !IsInShowroom)
            return;
        // Needs a value because the lambda below captures it before the out argument is assigned.
        // By the time the player answers, it holds the real field.
        InputField? field = null;
        string present = BuildToSell.vehicleName;
        // The tour goes on whether or not he likes the name.
        Action? keep = GameStateManager.Instance.ftueActive
            ? () => FinishRenamingCar(present)
            : null;
        ShowSmallYesNoModalWithTextField(
            TextManager.GetText("NameTruck"),
            out field,
            () => FinishRenamingCar(field!.Content),
            keep,
            present,
            MyValidateInput
        );
        field!.MaxLength = LongestName;
    }

    /// <summary>More doesn't fit on a number plate.</summary>
    const int LongestName = 14;

    /// <summary>
    /// Turns typed letters into capitals. The invariant form makes 'i' an 'I' under Turkish
    /// settings too. The text and position go unused.
    /// </summary>
    static char MyValidateInput(string text, int charIndex, char addedChar) =>
        char.ToUpperInvariant(addedChar);

    /// <summary>
    /// In the tour this also runs on a "no", with the present name, so that the next message still
    /// comes.
    /// </summary>
    void FinishRenamingCar(string text)
    {
        VehiclePreset build = BuildToSell;
        build.vehicleName = MultiplayerManager.SanitizeString(text.Trim());
        NativeManager.SaveData(false, false);
        // The dealership has its own plate and lists to refresh and stops here, so the analytics
        // event and the tour's step below belong to the yard.
        if (IsInShowroom)
        {
            ShopVehicle.Living()?.SetPlate();
            RefreshNewCarShopMenu(true);
            dealershipLister.Living()?.Spawn(Yard!);
            return;
        }
        RefreshCarSelectionMenu();
        // ElementAtOrDefault gives null for an index outside the list, so a vehicle that isn't
        // spawned is skipped; its name is saved already.
        if (
            Yard is { } yard
            && startGame.Living()?.cars.ElementAtOrDefault(yard.garageIndex) is { } car
            && car != null
        )
            car.Get<VehicleInfo>()!.SetPlate();
        // Keeping the model's default name doesn't count as renaming.
        if (build.vehicleName != DefaultAttachmentData.names[build.modelId])
            Analytics.DesignEvent($"Rename:Vehicle{build.modelId}:{build.vehicleName}");
        if (GameStateManager.Instance is { ftueActive: true, ftueStage: 3 })
            ShowCharMessageLocalized(
                "ftueStage3Title3",
                "ftueStage3Body3",
                FtueContinueStage3AfterRename
            );
    }
}
