/*
 * Builds a card for one upgrade in a list and keeps it in step with the active vehicle. Add
 * creates the button with its icon, name, level bar and price, and leaves the level and price
 * texts empty. SetUpButton fills them from the current UpgradeOffer, so it has to run after Add
 * and again whenever the level, the vehicle or the balance changes. A click sells nothing itself
 * but opens the workshop's purchase window for the same id.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Offers the next level of the engine, the suspension, the wheels or the winch.</summary>
public sealed class UpgradeButton : BaseComponent
{
    /// <summary>Names of the upgrades' icons, indexed by the upgrade's id: 0 engine, 1 suspension, 2 wheels, 3 winch.</summary>
    public static readonly string[] Icons = ["engine", "suspension", "tyre", "winch"];

    /// <summary>Text ids of the upgrades' names.</summary>
    public static readonly string[] Names = ["Eng_Lvl", "Susp_Lvl", "Whl_Lvl", "Winch"];

    /// <summary>
    /// Index from 0 to 3 into Icons and Names, set in Add; the click handler captures the same id.
    /// </summary>
    int upgradeID;
    Text upgradeLevelText = null!;
    Text pointPriceText = null!;
    Slider levelBar = null!;
    public Button thisButton { get; private set; } = null!;

    internal static UpgradeButton Add(GameObject list, int id, UIManager ui)
    {
        Button button = list.AddButton(
            "",
            () => ui.Workshop.AttemptBuyUpgrade(id),
            ButtonKind.Card
        );
        button.Object.Name = T(Names[id]);
        button.Area.Least = new Vector2(0, 78);
        UpgradeButton made = button.Object.Add<UpgradeButton>();
        (made.upgradeID, made.thisButton) = (id, button);
        Row line = button.Object.AddRow("Line");
        (line.Padding, line.Gap) = (new Vector2(18, 0), 16);
        line.Get<RectArea>()!.Fill();
        line.Object.AddIcon(Icons[id], Tone.Quiet);
        Column middle = line.Object.AddColumn("Names").Growing();
        middle.Gap = 6;
        Row names = middle.Object.AddRow("Name");
        // The text id is the name's id plus "Buy", so the engine's card reads "Eng_LvlBuy".
        names.Object.AddText(T(Names[id] + "Buy"), TextStyle.Strong).Growing();
        made.upgradeLevelText = names.Object.AddText("", TextStyle.Small, Tone.Quiet);
        Row below = middle.Object.AddRow("Level");
        made.levelBar = below.Object.AddBar(0).Growing();
        made.pointPriceText = below.Object.AddText("", TextStyle.Small);
        return made;
    }

    /// <summary>Shows the vehicle's present level of this upgrade, and the price of the next one.</summary>
    public void SetUpButton()
    {
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        UpgradeOffer offer = UpgradeOffer.For(build, upgradeID);
        build.Upgrade(upgradeID, offer.Level);
        upgradeLevelText.Content = T("LevelOf", offer.Level, offer.Highest);
        // An upgrade without levels shows a full bar, which also avoids dividing by zero. The cast
        // keeps the fraction: level 3 of 6 gives 0.5, where integer division would give 0.
        levelBar.Value = offer.Highest == 0 ? 1 : (float)offer.Level / offer.Highest;
        pointPriceText.Object.Active = !offer.IsHighest;
        string gold = Amounts.Amount(offer.Gold, Currency.Gold);
        // Green as in the dealership: the player can pay it.
        pointPriceText.Tone = IsPayable(offer) ? Tone.Good : Tone.Normal;
        // The first match wins: a gift hides all prices, and a rare level is never priced in
        // points.
        pointPriceText.Content =
            offer.IsGift ? T("Free")
            : offer.IsRare && AccountNews.KnowsRareParts
                ? T("PriceOr", gold, Amounts.Amount(offer.RareParts, Currency.RareParts))
            : offer.IsRare ? gold
            : AccountNews.HasExplainedGold
                ? T("PriceOr", Amounts.Amount(offer.Points, Currency.Points), gold)
            : Amounts.Amount(offer.Points, Currency.Points);
    }

    /// <summary>
    /// One way to pay is enough. Points count only for levels that aren't rare, and gold only once
    /// it has been explained to the player.
    /// </summary>
    static bool IsPayable(UpgradeOffer offer) =>
        offer.IsGift
        || !offer.IsRare && Amounts.IsPayable(offer.Points, Currency.Points)
        || AccountNews.HasExplainedGold && Amounts.IsPayable(offer.Gold, Currency.Gold);
}
