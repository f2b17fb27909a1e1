using System.Collections;
using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// A panel at the edge of the screen that lists what was in a crate or a purchased offer, and closes by itself. Driving keys
/// keep working.
/// </summary>
sealed class CrateRewardModal : Screen
{
    // The row that shows the points received; hidden if there are none. GoldParent and PartsParent are the rows for gold and
    // rare parts.
    GameObject PointsParent = null!;
    GameObject GoldParent = null!;
    GameObject PartsParent = null!;
    Text ptsAmount = null!;
    Text goldAmount = null!;
    Text rpAmount = null!;
    Text messageText = null!;

    /// <summary>Parent of the lines that list the items received, one for each kind.</summary>
    public GameObject Items = null!;

    /// <summary>Seconds that the window stays open.</summary>
    const float Reading = 7;

    public CrateRewardModal(GameObject root, UIManager ui)
        : base(root, ui)
    {
        CanvasGroup group = root.Add<CanvasGroup>();
        (group.TakesKeys, group.BlocksTouches) = (false, false);
        GameObject window = root.AddPanel();
        window.Get<RectArea>()!.Pin(0, 0.45f, right: 24).Wide(Room.Medium);
        window.Add<Appear>().From = new Vector2(-60, 0);
        messageText = window.AddText("", TextStyle.Heading);
        (PointsParent, ptsAmount) = AddLine(window, CurrencySprites.points);
        (GoldParent, goldAmount) = AddLine(window, CurrencySprites.gold);
        (PartsParent, rpAmount) = AddLine(window, CurrencySprites.rareParts);
        Items = window.AddColumn("Items").Object;
    }

    /// <summary>Shows the screen with its longest contents, to check that they fit.</summary>
    public override IEnumerable<string> Looks()
    {
        PrepRewardModal(
            new(Crate.Rarity.Halloween, 12_000, 24, 4)
            {
                Names = ["LocatorPrecise", "WinchAnchor"],
                Amounts = [12, 2],
            }
        );
        PartsParent.Active = true;
        yield return "";
        PrepSpecialOfferRewardModal(12_000, 24, [12, 12, 12, 12, 12, 12, 12]);
        yield return "Offer";
    }

    static (GameObject Line, Text Amount) AddLine(GameObject window, string sprite)
    {
        Row line = window.AddRow("Line");
        line.Object.AddText(sprite, TextStyle.Heading);
        return (line.Object, line.Object.AddText("", TextStyle.Heading));
    }

    protected override void Open() => StartRoutine(GoAfterReading());

    IEnumerator GoAfterReading()
    {
        // The panel also makes room for any menu that the player opens meanwhile.
        (int menu, double end) = (Ui.currentMenu, Clock.RealTime + Reading);
        yield return Wait.Until(() => Clock.RealTime > end || Ui.currentMenu != menu);
        Ui.Leave(Root);
    }

    public void PrepRewardModal(CrateContents contents)
    {
        Crate.Rarity rarity = contents.Rarity;
        PointsParent.Active = true;
        GoldParent.Active = rarity >= Crate.Rarity.Uncommon;
        PartsParent.Active = rarity >= Crate.Rarity.Rare && AccountNews.KnowsRareParts;
        float factor = MoneyManager.Instance is { } wallet ? wallet.mult : 1;
        ptsAmount.Content =
            factor > 1.01f
                ? $"{Grouped(contents.Points)} x {factor.ToString("#.##", CultureInfo.InvariantCulture)} = {Grouped(Maths.Round(factor * contents.Points))}"
                : Grouped(contents.Points);
        goldAmount.Content = Grouped(contents.Gold);
        rpAmount.Content = Grouped(contents.Parts);
        ShowItems(contents.Names, contents.Amounts);
        messageText.Content = T("crateFound", T($"{rarity}"));
        messageText.Colour = Color.Lerp(Crate.ColourOf(rarity), Color.White, 0.25f);
        Log.Info($"showing modal for rarity: {rarity}");
    }

    /// <summary>Shows the contents of a purchased offer: points, gold, and the number of each kind of consumable.</summary>
    public void PrepSpecialOfferRewardModal(int ptsReward, int goldReward, int[] consumablesInOffer)
    {
        PartsParent.Active = false;
        GoldParent.Active = goldReward != 0;
        PointsParent.Active = ptsReward != 0;
        ptsAmount.Content = Grouped(ptsReward);
        goldAmount.Content = Grouped(goldReward);
        ShowItems(PremiumConsumable.packageNames, consumablesInOffer);
        (messageText.Content, messageText.Colour) = (T("offerPurchased"), null);
    }

    static string Grouped(int amount) =>
        amount.ToString("### ###", CultureInfo.InvariantCulture).Trim();

    void ShowItems(IReadOnlyList<string> names, IReadOnlyList<int> amounts)
    {
        foreach (GameObject old in Items.Children.ToArray())
            GameObject.Destroy(old);
        for (int i = 0; names.Count == amounts.Count && i < names.Count; i++)
            if (amounts[i] > 0)
            {
                Items.AddFact(T("Item" + names[i]), $"+{amounts[i]}");
                if (UseOf(names[i], amounts[i]) is { } use)
                    Items.AddText(use, TextStyle.Small, Tone.Quiet).Wrap = true;
            }
    }

    /// <summary>
    /// Says what a thing is good for if the player has no others of its kind and so may not know it; otherwise null.
    /// </summary>
    static string? UseOf(string name, int amount)
    {
        var kind = (PremiumConsumable.ConsumableType)PremiumConsumable.GetConsumableId(name);
        return Enum.IsDefined(kind) && AccountShop.GetConsumable(kind) <= amount
            ? ConsumableInfo.UseOf(kind)
            : null;
    }
}
