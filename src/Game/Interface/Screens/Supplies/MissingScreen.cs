using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Says how many points, or how much gold, are missing for a purchase, and leads to where they are earned.</summary>
sealed class MissingScreen : Screen
{
    readonly Currency currency;
    readonly Text missing;

    /// <summary>Text that says where the currency is earned.</summary>
    readonly Text sources;

    /// <summary>Button that makes the goods the player's savings goal; hidden for goods without a name.</summary>
    readonly Button save;

    /// <summary>
    /// Button that pays points for watching an advert; visible only while an advert is loaded. Null in the window about gold.
    /// </summary>
    readonly Button? advert;

    /// <summary>Button that leads to where the currency is earned; hidden as long as the player has no vehicle to drive there.</summary>
    readonly Button missions;

    /// <summary>Buttons that sell packs of gold and points for real money; none if the game has no store.</summary>
    readonly GameObject offers;

    public MissingScreen(GameObject root, UIManager ui, Currency currency)
        : base(root, ui)
    {
        this.currency = currency;
        string id = currency == Currency.Gold ? "NotEnoughGold" : "NotEnoughPoints";
        GameObject panel = root.AddDialog(T(id), T("NotEnoughPointsBody"), Room.Large);
        sources = panel.Find("Body")!.Get<Text>()!;
        missing = panel.AddFact(T("Missing"), "0");
        (missing.Style, missing.Tone) = (TextStyle.Title, Tone.Accent);
        if (currency == Currency.Points)
            advert = panel.AddButton(
                T("WatchAdvert", Amounts.Points(Banner.UsualReward)),
                () =>
                {
                    ui.Leave(root);
                    ui.RunOutcome.ShowRewardedVideo();
                },
                icon: "play"
            );
        save = panel.AddButton(T("SaveForThis"), null, icon: "star");
        offers = panel.AddColumn("Offers").Object;
        // Races pay the most gold.
        MissionKind source = currency == Currency.Gold ? MissionKind.Race : MissionKind.Run;
        missions = panel.AddAnswers(ui, root, source.Tab, "flag");
        missions.OnClick = () => ui.Checkout.GoToMissions(source);
    }

    public override void Refresh()
    {
        if (advert != null)
            advert!.Object.Active = Banner.Instance.IsVideoLoaded;
    }

    /// <summary>Fills the window.</summary>
    /// <param name="amount">What is missing.</param>
    /// <param name="goal">The goods. Without a name, the player can't save for them.</param>
    public void Tell(int amount, SavingsGoal goal)
    {
        save.Object.Active = goal.Name != "";
        missions.Object.Active = Session.Current is not { ftueActive: true, ftueStage: < 4 };
        save.OnClick = () =>
        {
            SavingsGoal.Choose(
                goal,
                Ui is { currentMenu: (int)UIManager.MenusEnum.VehicleShop, Yard: { } yard }
                    ? ((int)yard.currentMode, yard.shopCarIndex)
                    : null
            );
            Ui.Leave(Root);
            Ui.ShowInfo(T("SavingsChosen", goal.Name), false);
        };
        missing.Content = Amounts.Amount(amount, currency);
        if (currency == Currency.Gold)
            sources.Content = GoldSources.Tell(Ui, currency);
        else if (AccountNews.HasExplainedGold)
        {
            missing.Content = T(
                "PriceOr",
                missing.Content,
                Amounts.Amount(Payment.GoldFor(amount), Currency.Gold)
            );
            sources.Content = $"{T("GoldCounted")} {T("NotEnoughPointsBody")}";
        }
        foreach (GameObject old in offers.Children.ToArray())
            GameObject.Destroy(old);
        foreach (CatalogItem item in StoreShelf.For(currency, amount))
            offers.AddButton(StoreCard.LineOf(item), () => StoreCard.Buy(item), icon: "cart");
        offers.Active = offers.Children.Count > 0;
    }
}
