using static Vostrane.Game.UIManager;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>Paying for the axles that are shown, and installing them.</summary>
sealed partial class SuspensionMenu
{
    /// <summary>Something shown can be had for gold or rare parts only.</summary>
    bool goldRpOnly;

    // Buttons that name their price; those that don't apply are away.
    public Button cashPriceText { get; private set; } = null!;
    Button goldPriceText = null!;
    public Button rpPriceText { get; private set; } = null!;

    /// <summary>Fits axles that are paid for already.</summary>
    public Button InstallButton { get; private set; } = null!;

    /// <summary>The way to the next level of the suspension.</summary>
    UpgradeButton Upgrade = null!;

    bool IsSoldOnly => goldPriceText.Object.Active;

    void ShowWhatToPay()
    {
        VehiclePreset build = Build;
        bool owned =
            build.ownedFrontSuspensions[(int)currentFrontSuspension]
            && build.ownedRearSuspensions[(int)currentRearSuspension];
        bool installed =
            currentFrontSuspension == presetFrontSuspension
            && currentRearSuspension == presetRearSuspension;
        InstallButton.Object.Active = owned && !installed;
        if (!owned)
        {
            EvaluateSuspensionPrices(out _, out _, out _);
            return;
        }
        foreach (Button price in new[] { cashPriceText, goldPriceText, rpPriceText })
            price.Object.Active = false;
    }

    /// <summary>What the shown types cost that the vehicle doesn't own: in points, gold and rare parts.</summary>
    public void EvaluateSuspensionPrices(out int c, out int g, out int rp)
    {
        VehiclePreset build = Build;
        goldRpOnly = false;
        c =
            Price(build.ownedFrontSuspensions, currentFrontSuspension)
            + Price(build.ownedRearSuspensions, currentRearSuspension);
        g = MoneyManager.ConvertPtsToGoldForBuy(c, false);
        rp = MoneyManager.ConvertGoldToRpForBuy(g);
        cashPriceText.Label = Amounts.Amount(c, Currency.Points);
        goldPriceText.Label = Amounts.Amount(g, Currency.Gold);
        rpPriceText.Label = Amounts.Amount(rp, Currency.RareParts);
        cashPriceText.Object.Active = !goldRpOnly;
        goldPriceText.Object.Active = true;
        rpPriceText.Object.Active = goldRpOnly;
    }

    int Price(bool[] owned, SuspensionTypes type)
    {
        if (owned[(int)type])
            return 0;
        int price = VehiclePriceSerializer.EvaluateSuspensionPrice(type, out bool rare);
        goldRpOnly |= rare;
        return price;
    }

    /// <summary>Asks whether to pay in a currency; with too little of it, says what is missing.</summary>
    public void AttemptBuySuspension(Currency currency)
    {
        EvaluateSuspensionPrices(out int c, out int g, out int rp);
        int price = currency switch
        {
            Currency.Points => c,
            Currency.Gold => g,
            _ => rp,
        };
        if (!Ui.Checkout.CanPay(price, currency))
            return;
        (SuspensionTypes front, SuspensionTypes rear) = (
            currentFrontSuspension,
            currentRearSuspension
        );
        Ui.Checkout.AskPrice(
            Labels.T("unlockSuspensionModal"),
            Amounts.Amount(price, currency),
            () =>
                Ui.Checkout.Buy(
                    Order.ForSelected(new Goods.Axles(front, rear), currency, price),
                    () =>
                    {
                        // The account answers later: what was paid for is installed, whatever shows by then.
                        ChooseSuspensions(front, rear);
                        InstallAndSaveCurrentVehicleSuspension();
                    }
                )
        );
    }

    /// <summary>Fits the shown types, which the vehicle owns.</summary>
    void InstallAndSaveCurrentVehicleSuspension()
    {
        VehiclePreset build = Build;
        presetFrontSuspension = build.frontSuspensionType = currentFrontSuspension;
        presetRearSuspension = build.rearSuspensionType = currentRearSuspension;
        NativeManager.SaveData(false, false);
        RefreshSetup();
    }

    /// <summary>Leaves, after asking what shall become of what is shown.</summary>
    public void BackButton()
    {
        if (IsSoldOnly)
            Ui.ShowSmallYesNoModalWithGetText("DidntBuySusp", BackAction, null, "Leave");
        else if (!suspensionSetupMenuManager.IsChanged)
            BackFromMenu();
        else
            Ui.ShowSmallYesNoModalWithGetText("saveSuspensionSetup", SaveSetup, BackAction);
    }

    public void SaveSetup()
    {
        suspensionSetupMenuManager.Save();
        BackFromMenu();
    }

    void BackFromMenu()
    {
        if (IsSoldOnly || InstallButton.Object.Active)
            Ui.ShowSmallYesNoModalWithGetText("suspNotSaved", BackAction, null, "Leave");
        else
            BackAction();
    }

    public void BackAction() => Ui.ShowMenuEnum(MenusEnum.CarModMenu);
}
