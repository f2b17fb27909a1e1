using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Handles the entry of the selected vehicle in the truck show: warnings, price, payment and confirmation.</summary>
public sealed class ShowEntrance(UIManager ui)
{
    static GarageManager Garage => GarageManager.Instance;

    /// <summary>The number of missions after which a player sees what an entry costs, although he can't pay for it yet.</summary>
    const int MissionsBeforeShow = 5;

    /// <summary>
    /// Whether the truck show is offered to the player: after his first few missions, or earlier if he has the gold to enter a
    /// vehicle.
    /// </summary>
    static bool IsOfUse =>
        NativeManager.playerData3.Progress.missionsCompleted >= MissionsBeforeShow
        || MoneyManager.Instance is { } wallet && wallet.Gold >= TruckShow.EntryPrice;

    /// <summary>Whether the selected vehicle can be entered today.</summary>
    public static bool IsOpen => TakesEntries && Hindrance == "";

    static bool TakesEntries =>
        BackendLogin.Instance is { LoggedIn: true } account
        && account.TitleData.Show.CarShowSubmissionsOpen()
        && Garage.garageData.ownedVehicles is { Count: > 0 };

    /// <summary>
    /// Tells why the selected vehicle can't be entered, although the show takes entries; empty if it can, or if there are no
    /// entries now.
    /// </summary>
    public static string Hindrance =>
        !TakesEntries ? ""
        : !IsOfUse ? Labels.T("ShowNotYet", MissionsBeforeShow)
        // Copies of winners can't win again.
        : Garage.GetActiveVehiclePreset().auxValues[AuxIndex.FromCarShow] == 1
            ? Labels.T("ShowNoCopies")
        : "";

    public void PrepForCarShowSubmission()
    {
        if (TruckShow.Now != TruckShow.Phase.Entering)
        {
            ui.ShowSmallInfoModalWithGetText("TruckShowSubmissionsClosed");
            return;
        }
        BlockScreen();
        TruckShow.CountEntries(
            (count, hasOwn) =>
            {
                UnblockScreen();
                if (count >= BackendLogin.Instance.TitleData.Show.carShowMaxParticipants)
                    ui.ShowSmallInfoModalWithGetText("MaxSubmissionsReached");
                else if (ui.Checkout.CanPay(TruckShow.EntryPrice, Currency.Gold))
                    AskAboutDamage(TruckShow.EntryPrice, hasOwn);
            },
            Fail
        );
    }

    void AskAboutDamage(int price, bool replaces)
    {
        if (Garage.IsCurrentCarVisuallyDamaged() || VehicleCare.NeedsRepair)
            Ask("CarIsDamagedAskToRepair", () => AskAboutUpgrades(price, replaces));
        else
            AskAboutUpgrades(price, replaces);
    }

    void AskAboutUpgrades(int price, bool replaces)
    {
        if (IsMostlyUpgraded)
            AskToEnter(price, replaces);
        else
            Ask("CarNotFullyUpgradedWarning", () => AskToEnter(price, replaces));
    }

    void Ask(string textId, Action goOn) =>
        ui.ShowSmallYesNoModalWithGetText(textId, goOn, null, "EnterAnyway");

    /// <summary>Whether the vehicle is well upgraded: engine and suspension are at most one level below their highest.</summary>
    static bool IsMostlyUpgraded =>
        LevelsLeft(UpgradeOffer.Engine) <= 1 && LevelsLeft(UpgradeOffer.Suspension) <= 1;

    static int LevelsLeft(int upgrade)
    {
        UpgradeOffer next = UpgradeOffer.For(Garage.GetActiveVehiclePreset(), upgrade);
        return next.Highest - next.Level;
    }

    /// <summary>Asks the player whether to enter the selected vehicle in the truck show.</summary>
    /// <param name="price">Price of a place in the show, in gold.</param>
    /// <param name="replaces">Whether the player has entered another vehicle this week, which this one would replace.</param>
    void AskToEnter(int price, bool replaces) =>
        ui.AskBeforeLoss(
            Labels.T("SubmitToCarShow", price, VehicleNames.Selected)
                + (replaces ? " " + Labels.T("ReplacesEntry") : ""),
            () => Enter(price),
            "EnterShow"
        );

    /// <summary>Buys a place in the truck show for the selected vehicle, at the given price in gold.</summary>
    void Enter(int price) =>
        ui.Checkout.Buy(
            Order.ForSelected(new Goods.ShowPlace(), Currency.Gold, price) with
            {
                Report = ("TruckShow", VehicleNames.Selected),
            },
            TellDone
        );

    /// <summary>
    /// Tells the player that his vehicle was entered. If he came from the truck show's menu, the show then opens, with his
    /// vehicle first.
    /// </summary>
    void TellDone() =>
        ui.ShowSmallInfoModalWithGetText(
            "UploadSuccess",
            () =>
            {
                if (ui.currentMenu == (int)MenusEnum.CarShowMode)
                    ui.ShowVisit.Look(CarShowMode.CurrentLatest);
            }
        );

    void Fail()
    {
        UnblockScreen();
        ui.ShowSmallInfoModalWithGetText("ErrorUploadingCarShow");
    }
}
