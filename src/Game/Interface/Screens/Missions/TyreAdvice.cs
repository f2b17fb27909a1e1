using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Says that other tyres hold better in a mission, with a button that fits them to all wheels of the player's vehicle. If
/// he doesn't own them, the button names their price and buys them.
/// </summary>
sealed class TyreAdvice
{
    readonly UIManager ui;
    readonly Text words;
    readonly Button fit;
    TyreChange? change;

    /// <summary>Button that starts the mission.</summary>
    Button? start;

    public TyreAdvice(GameObject panel, UIManager ui)
    {
        this.ui = ui;
        words = panel.AddParagraph("");
        fit = panel.AddButton("", Fit, icon: "tyre");
        Hide();
    }

    /// <summary>
    /// Connects the advice with the button that starts the mission: the up key leads from there to the tyres, and the focus
    /// returns when they are fitted.
    /// </summary>
    public void PlaceAbove(Button start)
    {
        this.start = start;
        start.Above = fit.Object;
    }

    public bool IsShown => words.Object.Active;

    public void Hide() => words.Object.Active = fit.Object.Active = false;

    /// <summary>
    /// Shows the advice if other tyres than those of the player's vehicle save time in the mission, or hides it.
    /// </summary>
    public void Show(MissionOffer offer)
    {
        Hide();
        LevelTraits level = LevelList.Of(LevelList.BuildIndexOf(offer.Level));
        if (
            // The day's event is driven with a vehicle of its own.
            offer.UsualReward
                is not null
            || level.IsSnowy && !offer.WantsSnowTyres
            || PlayerVehicle.Current.Living()?.vehiclePreset is not { } build
        )
            return;
        // Nobody can change the tyres of a vehicle that he was only lent, and tracks have none.
        bool isFree = PauseScreen.DrivesOwn && PlayerVehicle.Driver is not { tankSteer: true };
        change = isFree ? TyreChange.For(build, level) : null;
        words.Object.Active = change != null || level.IsSnowy && TyreChange.SlidesOnIce(build);
        words.Content = T(level.IsSnowy ? "TyresForIce" : "TyresOnlyForIce");
        fit.Object.Active = change != null;
        if (change == null)
            return;
        string name = T("tyre_" + WheelCatalogue.TyreNames[change.Tyre]);
        fit.Label =
            change.Points > 0
                ? T("BuyTyres", name, Amounts.Points(change.Points))
                : T("FitTyres", name);
    }

    void Fit()
    {
        if (change is not { } wanted || PlayerVehicle.Current is not { } vehicle)
            return;
        if (wanted.Points == 0)
            Finish();
        // The button has named tyres and price, so there is nothing left to ask.
        else if (ui.Checkout.CanPay(wanted.Points, Currency.Points))
            ui.Checkout.Buy(
                Order.ForSelected(
                    new Goods.Wheels([.. wanted.Wheels]),
                    Currency.Points,
                    wanted.Points
                ) with
                {
                    Report = ("Cosmetics", $"Vehicle{Workshop.ModelInView}_Wheels"),
                },
                Finish
            );

        void Finish()
        {
            wanted.Fit(vehicle);
            ui.UISM.Living()?.PlayUpgradeSound();
            DailyGoals.Current.Count(GoalInfo.GoalTypes.CustomizeWheels);
            Hide();
            if (Input.KeysWereLast)
                start.Living()?.Focus();
        }
    }

    /// <summary>Shows the advice with a usual price, to check the layout.</summary>
    public void ShowSample()
    {
        words.Object.Active = fit.Object.Active = true;
        words.Content = T("TyresForIce");
        fit.Label = T("BuyTyres", T("tyre_Studded"), Amounts.Points(1500));
    }
}
