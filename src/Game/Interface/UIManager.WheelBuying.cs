/*
 * Prices the wheels being tried on and makes them the vehicle's. CalcRimAndTirePrice adds up what
 * the player doesn't own yet and decides between the buy buttons and the install button. Buying
 * goes from AttemptBuyWheels through a question and the order to FinishRimAndTirePurchase, which
 * ends in InstallRimAndTire, the step that writes the choice into the build. Twin wheels must
 * first be unlocked for an axle with gold, through TryUnlockDually. The tried-on state lives in
 * CurrentWheelManager, the dually flags, the sliders and the upgrader's temporary tyre materials,
 * apart from the build until installed.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>What tried-on wheels cost, and how they become the vehicle's.</summary>
public partial class UIManager
{
    /// <summary>Gold for twin wheels on one axle.</summary>
    const int DuallyPrice = 150;

    // Prices of those pieces that the player doesn't own yet.
    public int tempPrice;
    /// <summary>
    /// Converted from tempPrice in CalcRimAndTirePrice, so the two must be set together.
    /// </summary>
    int tempGPrice;

    public Button BuyWheelsButton = null!;
    public Button BuyWheelsGoldButton = null!;
    public Button InstallWheelsButton = null!;

    /// <summary>The axles with what they wear, twin wheels once more, since each wheel is paid for.</summary>
    IEnumerable<(bool Front, bool Dually, WheelSet Wheels)> ChosenWheels()
    {
        // Gives two entries without twin wheels, three with them on one axle and four on both.
        yield return (true, false, CurrentWheelManager!.Front);
        yield return (false, false, CurrentWheelManager.Rear);
        if (frontDually)
            yield return (true, true, CurrentWheelManager.Front);
        if (rearDually)
            yield return (false, true, CurrentWheelManager.Rear);
    }

    /// <summary>
    /// Ownership is kept apart by axle and by single or twin, so a rim owned in front still costs
    /// at the rear. Owned pieces add nothing, and 0 means that all are owned.
    /// </summary>
    int PriceOfMissing(VehiclePreset build, bool front, bool dually, WheelSet wheels)
    {
        WheelParts parts = wheels.Selected;
        int price = 0;
        if (!build.OwnsRimVariant(front, parts.Rim, parts.Variant, dually))
        {
            // Half the list price, and half as much again if paintable: 1000 gives 500, or 750.
            float rim = GarageManager.Instance.RimInfoContainer.rimInfos[parts.Rim].rimPrice * 0.5f;
            price += Maths.Round(wheels.HasPaintableMat ? 1.5f * rim : rim);
        }
        if (!build.OwnedTires(front, dually)[parts.Tire])
            price += Maths.Round(CurrentWheelManager!.tirePrices[parts.Tire] * 0.5f);
        // Beadlocks cost their full list price, unlike rims and tyres, which are halved.
        if (!build.OwnedBeadlocks(front, dually)[parts.Bead])
            price += CurrentWheelManager!.beadlockPrices[parts.Bead];
        return price;
    }

    /// <summary>Shows price, names and grip of what is tried on, and with setSliders also its sizes.</summary>
    public void CalcRimAndTirePrice(bool setSliders)
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        WheelManager wheels = CurrentWheelManager!;
        WheelSet edited = EditedWheels;
        // The argument is true for the front axle.
        if (setSliders)
            wheelSetupMenuManager!.SetSlidersToCurrents(!rearWheelsSelected);
        // Covers both axles, although the names and counts below are those of the edited one.
        tempPrice = ChosenWheels().Sum(c => PriceOfMissing(build, c.Front, c.Dually, c.Wheels));
        tempGPrice = MoneyManager.ConvertPtsToGoldForBuy(tempPrice, true);
        rimLister.PaintImage.Active = edited.HasPaintableMat;
        TireIndexText.Content = Place(
            "tyre_" + WheelCatalogue.TyreNames[edited.Selected.Tire],
            edited.Selected.Tire,
            wheels.TirePrefabs.Length
        );
        BeadIndexText.Content = Place(
            "beadlock_" + WheelCatalogue.BeadlockNames[edited.Selected.Bead],
            edited.Selected.Bead,
            wheels.BeadlockPrefabs.Length
        );
        // With fewer than two materials there is nothing to choose.
        TireTextureSelectorParent.Active = edited.NumberOfMats >= 2;
        TireTextureText.Content = Place("Sidewall", TireTexture, edited.NumberOfMats);
        // Buying is offered while something is missing. At 0 the install button takes over,
        // provided that anything differs from the build.
        BuyWheelsButton.Object.Active = BuyWheelsGoldButton.Object.Active = tempPrice > 0;
        BuyWheelsButton.Label = Amount(tempPrice, Currency.Points);
        BuyWheelsGoldButton.Label = Amount(tempGPrice, Currency.Gold);
        InstallWheelsButton.Object.Active = tempPrice == 0 && WheelsDiffer;
        int unlocked = rearWheelsSelected
            ? AuxIndex.RearDuallyUnlocked
            : AuxIndex.FrontDuallyUnlocked;
        ResetWheelToPresetButton.Object.Active = HasDefaultPreset(out _);
        // The value 1 means that twin wheels are unlocked on the edited axle.
        DuallyUnlockButton.Object.Active = build.auxValues[unlocked] != 1;
        tireStatsManager.Refresh(rearWheelsSelected);

        // Counts from 1 for the player: index 2 of 8 reads 3/8. An empty list still reads 1/1 for
        // index 0.
        static string Place(string id, int index, int count) =>
            $"{T(id)}  {index + 1}/{Math.Max(1, count)}";
    }

    /// <summary>What is tried on isn't what the build has.</summary>
    bool WheelsDiffer =>
        !IsConfigurationMatching()
        || !IsFrontWheelSetupValid()
        || !IsRearWheelSetupValid()
        || !NotChangedWheelTexture()
        || wheelSetupMenuManager!.AnythingChanged();

    /// <summary>
    /// Compares the chosen parts of both axles with the fitted ones; sizes and sidewalls are left
    /// to the other tests of WheelsDiffer.
    /// </summary>
    bool IsConfigurationMatching()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        return CurrentWheelManager!.Front.Selected == WheelManager.FittedFront(build)
            && CurrentWheelManager.Rear.Selected == WheelManager.FittedRear(build);
    }

    bool IsFrontWheelSetupValid() => IsSetupValid(true, frontDually);

    public bool IsRearWheelSetupValid() => IsSetupValid(false, rearDually);

    /// <summary>Twin wheels are in the build just if they are chosen, and then owned.</summary>
    bool IsSetupValid(bool front, bool dually)
    {
        // The setup stores the twin wheel switch as a number, with 1 for on, so it is compared
        // with 0.99 rather than for equality. If twins are tried on but the build has 0, this is
        // false and WheelsDiffer becomes true.
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        float[] setup = front ? build.frontWheelSetup : build.rearWheelSetup;
        if (!dually)
            return setup[WheelSetupSliders.Dually] < 0.99f;
        WheelSet wheels = front ? CurrentWheelManager!.Front : CurrentWheelManager!.Rear;
        return setup[WheelSetupSliders.Dually] > 0.99f
            && PriceOfMissing(build, front, true, wheels) == 0;
    }

    /// <summary>
    /// True means unchanged. The tried-on sidewalls are held by the upgrader until
    /// InstallRimAndTire copies them into the build.
    /// </summary>
    bool NotChangedWheelTexture()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        CarUpgrader upgrader = startGame!.carUpgrader!;
        return upgrader.tempFrontTireMat == build.frontTireMaterial
            && upgrader.tempRearTireMat == build.rearTireMaterial;
    }

    public void AttemptBuyRimAndTire() => AttemptBuyWheels(Currency.Points);

    public void AttemptBuyRimAndTireGold() => AttemptBuyWheels(Currency.Gold);

    void AttemptBuyWheels(Currency currency)
    {
        // Brings both price fields up to date before one is read.
        CalcRimAndTirePrice(true);
        int price = currency == Currency.Points ? tempPrice : tempGPrice;
        // The price is fixed before the question, while the list of wheels is built when the
        // player agrees, so the choice must stay the same while the question is open. The order
        // names all chosen wheels, also those already owned and not charged for.
        if (CanPay(price, currency))
            AskPrice(
                T("BuyWheelsQ"),
                Amount(price, currency),
                () =>
                    Buy(
                        Order.ForSelected(
                            new Goods.Wheels([
                                .. ChosenWheels()
                                    .Select(static c => new Goods.Wheel(
                                        c.Front,
                                        c.Dually,
                                        c.Wheels.Selected
                                    )),
                            ]),
                            currency,
                            price
                        ) with
                        {
                            Report = ("Cosmetics", $"Vehicle{ModelInView}_Wheels"),
                        },
                        FinishRimAndTirePurchase
                    )
            );
    }

    /// <summary>All pieces are the player's: they are installed.</summary>
    void FinishRimAndTirePurchase()
    {
        // Both reports name the front wheel's parts alone.
        WheelParts shown = CurrentWheelManager!.Front.Selected;
        Analytics.DesignEvent($"Purchase:Wheel:Vehicle{ModelInView}:{shown.Rim}:{shown.Tire}");
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"Whl: Vehicle{ModelInView}:{shown.Rim}:{shown.Tire}"
        );
        InstallRimAndTire();
    }

    /// <summary>Writes what is tried on into the build.</summary>
    public void InstallRimAndTire()
    {
        // Doesn't check ownership itself: it is reached after a purchase, and the install button
        // shows only at price 0.
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        GameStateManager game = GameStateManager.Instance;
        // In daily race mode the chosen parts aren't written into the build, but the steps after
        // this block still run.
        if (!game.dailyRaceMode)
        {
            (WheelParts front, WheelParts rear) = (
                CurrentWheelManager!.Front.Selected,
                CurrentWheelManager.Rear.Selected
            );
            build.installedRim = new(front.Rim, front.Variant);
            build.installedRearRim = new(rear.Rim, rear.Variant);
            (build.installedTires, build.installedRearTires) = (front.Tire, rear.Tire);
            (build.installedFrontBeadlock, build.installedRearBeadlock) = (front.Bead, rear.Bead);
            // Once copied, the materials match and NotChangedWheelTexture is true again.
            CarUpgrader upgrader = startGame!.carUpgrader!;
            (build.frontTireMaterial, build.rearTireMaterial) = (
                upgrader.tempFrontTireMat,
                upgrader.tempRearTireMat
            );
        }
        if (UISM != null)
            UISM!.PlayUpgradeSound();
        // The sizes are saved apart from the parts above, and the flag is cleared after that.
        wheelSetupMenuManager!.Save();
        wheelSetupMenuManager.changed = false;
        game.sessionWheelsCustomized++;
        game.RefreshGoals();
        StartRoutine(WaitForRimInit(0, true));
        // Comes after the build is written, so that the vehicle takes over the new parts.
        startGame!.selectedVehicleInfo!.SendPresetRefresh();
    }

    /// <summary>Asks whether twin wheels shall be possible on the edited axle.</summary>
    public void TryUnlockDually()
    {
        // Kept for the answer, which then concerns the axle that was asked about even if the other
        // one is selected by then.
        bool rear = rearWheelsSelected;
        // The bool becomes part of the text id: unlockDualliesModalTrue for the rear,
        // unlockDualliesModalFalse for the front.
        ShowSmallYesNoModalWithGetText(
            "unlockDualliesModal" + rear,
            () => ConfirmUnlockingDuallies(rear),
            null,
            "Buy"
        );
    }

    void ConfirmUnlockingDuallies(bool rear)
    {
        // An index into the build's auxValues. The order asks for the value 1, which
        // CalcRimAndTirePrice takes as unlocked.
        int right = rear ? AuxIndex.RearDuallyUnlocked : AuxIndex.FrontDuallyUnlocked;
        if (CanPay(DuallyPrice, Currency.Gold))
            Buy(
                Order.ForSelected(new Goods.Right(right, 1), Currency.Gold, DuallyPrice),
                () => UnlockDuallies(rear)
            );
    }

    void UnlockDuallies(bool rear)
    {
        // Runs after the purchase. The sliders belong to the selected axle, so twins are tried on
        // just if that is still the unlocked one.
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"unlocking dually, rear = {rear} veh id = {build.modelId} name = {build.vehicleName} "
        );
        // They are tried on at once.
        if (rear == rearWheelsSelected)
            wheelSetupMenuManager!.SetValueById(WheelSetupSliders.Dually, 1);
        // Needed whichever axle is selected: twin wheels tried on add to the price, and the unlock
        // button has to be judged again.
        CalcRimAndTirePrice(true);
    }
}
