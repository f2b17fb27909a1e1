using static Vostrane.Game.UIManager;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>The part of the suspension menu that buys and installs the previewed axles.</summary>
sealed partial class SuspensionMenu
{
    /// <summary>
    /// The price of the suspension types that are on show for both axles. Types that the vehicle owns already cost nothing.
    /// </summary>
    public SuspensionOffer Offer =>
        SuspensionOffer.For(Build, currentFrontSuspension, currentRearSuspension);

    // Buttons that buy the shown axles for points, gold and rare parts, and show the price. A button is hidden if the axles
    // aren't sold for its currency, or are owned already.
    public Button cashPriceText { get; private set; } = null!;
    Button goldPriceText = null!;
    public Button rpPriceText { get; private set; } = null!;

    /// <summary>Button that installs axles which the vehicle owns already.</summary>
    public Button InstallButton { get; private set; } = null!;

    /// <summary>Button that buys the next level of the suspension upgrade.</summary>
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
        SuspensionOffer offer = Offer;
        Show(cashPriceText, Currency.Points, !offer.IsRare);
        Show(goldPriceText, Currency.Gold, offer.IsRare || AccountNews.HasExplainedGold);
        Show(rpPriceText, Currency.RareParts, offer.IsRare);

        void Show(Button buy, Currency currency, bool isSold)
        {
            buy.Label = Amounts.Amount(offer.PriceIn(currency), currency);
            buy.Object.Active = isSold && !owned;
        }
    }

    /// <summary>
    /// Asks the player to confirm that he buys the suspension on show with the given currency. If he has too little of it,
    /// tells him how much is missing.
    /// </summary>
    public void AttemptBuySuspension(Currency currency)
    {
        (SuspensionTypes front, SuspensionTypes rear) = (
            currentFrontSuspension,
            currentRearSuspension
        );
        Ui.Checkout.Sell(
            Labels.T("unlockSuspensionModal"),
            Order.ForSelected(new Goods.Axles(front, rear), currency, Offer.PriceIn(currency)),
            () =>
            {
                // The account service answers with a delay, so the axles that were paid for are selected again, whatever is
                // on show by then.
                ChooseSuspensions(front, rear);
                InstallAndSaveCurrentVehicleSuspension();
            }
        );
    }

    /// <summary>Installs the suspension types on show, which the player owns, and saves the vehicle.</summary>
    void InstallAndSaveCurrentVehicleSuspension()
    {
        VehiclePreset build = Build;
        (presetFrontSuspension, presetRearSuspension) = (
            currentFrontSuspension,
            currentRearSuspension
        );
        build.FitAxles(currentFrontSuspension, currentRearSuspension);
        NativeManager.SaveData(false, false);
        RefreshSetup();
    }

    /// <summary>Leaves the menu, after asking what shall happen to unpaid changes.</summary>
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
