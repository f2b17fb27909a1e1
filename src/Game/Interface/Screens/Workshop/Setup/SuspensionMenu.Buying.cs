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

    /// <summary>Button that keeps the new axles and values; hidden while nothing is changed, or the axles aren't paid for.</summary>
    public Button InstallButton { get; private set; } = null!;

    /// <summary>Button that buys the next level of the suspension upgrade.</summary>
    UpgradeButton Upgrade = null!;

    bool IsOwned =>
        Build.ownedFrontSuspensions[(int)currentFrontSuspension]
        && Build.ownedRearSuspensions[(int)currentRearSuspension];

    bool IsChanged =>
        suspensionSetupMenuManager.IsChanged
        || currentFrontSuspension != presetFrontSuspension
        || currentRearSuspension != presetRearSuspension;

    protected override void Frame() =>
        InstallButton.Object.Active = currentSuspensionManager != null && IsOwned && IsChanged;

    void ShowWhatToPay()
    {
        bool owned = IsOwned;
        SuspensionOffer offer = Offer;
        Show(cashPriceText, Currency.Points, !offer.IsRare);
        Show(goldPriceText, Currency.Gold, offer.IsRare || AccountNews.HasExplainedGold);
        Show(rpPriceText, Currency.RareParts, offer.IsRare && AccountNews.KnowsRareParts);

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
        SuspensionOffer offer = Offer;
        Ui.Checkout.Sell(
            Labels.T("unlockSuspensionModal"),
            Order.ForSelected(new Goods.Axles(front, rear), currency, offer.PriceIn(currency)) with
            {
                Offer = offer,
            },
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
        if (!IsOwned)
            Ui.AskBeforeLoss(Labels.T("DidntBuySusp"), BackAction, "Leave");
        else if (!IsChanged)
            BackAction();
        else
            Ui.ShowSmallYesNoModalWithGetText("saveSuspensionSetup", SaveSetup, BackAction);
    }

    public void SaveSetup()
    {
        Keep();
        BackAction();
    }

    /// <summary>Installs the axles on show, which the player owns, with the values of the sliders.</summary>
    void Keep()
    {
        suspensionSetupMenuManager.Save();
        InstallAndSaveCurrentVehicleSuspension();
        DailyGoals.Current.Count(GoalInfo.GoalTypes.CustomizeSetup);
        Ui.UISM.Living()?.PlayUpgradeSound();
    }

    public void BackAction() => Ui.ShowMenuEnum(MenusEnum.CarModMenu);
}
