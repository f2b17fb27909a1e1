using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Sells what is used up while driving, for gold.</summary>
static class SuppliesScreen
{
    const int Columns = 4;

    static readonly PremiumConsumable.ConsumableType sample = PremiumConsumable
        .ConsumableType
        .LocatorPrecise;

    public static void Build(GameObject root, UIManager ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("Supplies"), () => ui.ShowMenuEnum(MenusEnum.MainMenu));
        page.AddParagraph(T("SuppliesBody"));
        GameObject cards = page.AddScroll();
        cards.Get<Column>()!.Gap = 20;
        root.Add<WhenShown>().Act = () => Fill(cards);
        root.AddBalances(ui);
        root.AddMenuKeys();
    }

    static void Fill(GameObject cards)
    {
        foreach (GameObject old in cards.Children.ToArray())
            GameObject.Destroy(old);
        foreach (CatalogItem[] bundles in BackendLogin.Instance.consumableBundles.Chunk(Columns))
        {
            Row row = cards.AddRow("Bundles");
            (row.Gap, row.Across) = (20, Align.Stretch);
            foreach (CatalogItem bundle in bundles)
                AddCard(row.Object, bundle);
            for (int i = bundles.Length; i < Columns; i++)
                if (i == bundles.Length && Banner.Instance.IsVideoLoaded)
                    AddAdvert(row.Object);
                else
                    row.Object.AddSpace();
        }
    }

    static GameObject AddPanel(
        GameObject parent,
        Sprite sprite,
        Color? colour,
        string name,
        out Text line
    )
    {
        GameObject card = parent.AddPanel().Growing();
        Row head = card.AddRow("Head");
        head.Gap = 20;
        head.Object.AddPicture(sprite, Tone.Accent).Square(Room.Tiny).Colour = colour;
        Column words = head.Object.AddColumn("Words").Growing();
        words.Gap = 4;
        words.Object.AddText(name, TextStyle.Heading).Wrap = true;
        line = words.Object.AddText("", TextStyle.Small, Tone.Quiet);
        return card;
    }

    static void AddAdvert(GameObject parent)
    {
        GameObject card = AddPanel(parent, Sprite.Icon("play"), null, T("Advert"), out Text line);
        line.Content = T("AdvertLine");
        card.AddParagraph(T("AdvertUse"));
        card.AddSpace();
        card.AddButton(
            Amounts.Points(Banner.UsualReward),
            UIManager.Instance!.RunOutcome.ShowRewardedVideo
        );
    }

    static void AddCard(GameObject parent, CatalogItem bundle)
    {
        var kind = (PremiumConsumable.ConsumableType)
            PremiumConsumable.GetConsumableId(bundle.Items[0]);
        GameObject card = AddPanel(
            parent,
            PremiumConsumable.PictureOf(kind),
            PremiumConsumable.colors[(int)kind],
            PremiumConsumable.NameOf(kind),
            out Text held
        );
        held.Content = T("YouHave", 0);
        ItemStoreEntry entry = card.Add<ItemStoreEntry>();
        entry.Held = held;
        entry.Take(bundle);
        card.AddParagraph(T($"item_{entry.myType}Use"));
        card.AddSpace();
        card.AddButton(
            T("BuyFor", entry.amountInBundle, $"{entry.goldPrice} {CurrencySprites.gold}"),
            entry.PurchaseMyItem,
            ButtonKind.Main
        );
    }

    /// <summary>With the longest contents, for pictures of the screens.</summary>
    public static void ShowSample(GameObject modal)
    {
        modal
            .GetInChildren<PremiumCurrencyConfirmModal>(true)
            ?.Refresh(sample, 5, 50, static () => { });
        modal.GetInChildren<PremiumInfoModal>(true)?.Refresh(sample, 5);
    }

    public static void Confirm(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("buyItem"), "", Room.Medium);
        PremiumCurrencyConfirmModal modal = panel.Add<PremiumCurrencyConfirmModal>();
        modal.Consumable = AddThing(panel);
        modal.ItemName = panel.AddText("", TextStyle.Heading);
        modal.PriceText = panel.AddText("", TextStyle.Title, Tone.Accent);
        Row answers = panel.AddRow("Buttons");
        answers.Object.AddSpace();
        Button back = answers.Object.AddButton(T("KeyBack"), () => ui.Leave(root));
        back.IsBack = true;
        modal.ConfirmButton = answers.Object.AddButton(T("Buy"), null, ButtonKind.Main, "cart");
        modal.ConfirmButton.IsFirst = true;
    }

    public static void Bought(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("ItemBought"), "", Room.Medium);
        PremiumInfoModal modal = panel.Add<PremiumInfoModal>();
        modal.Consumable = AddThing(panel);
        modal.ItemName = panel.AddText("", TextStyle.Heading);
        modal.Use = panel.AddParagraph("");
        panel.AddOk(ui, root);
    }

    static ConsumableInfo AddThing(GameObject panel)
    {
        Row row = panel.AddRow("Thing");
        row.Gap = 20;
        ConsumableInfo info = row.Object.Add<ConsumableInfo>();
        info.itemImage = row.Object.AddIcon("supplies").Square(Room.Tiny);
        info.itemAmountText = row.Object.AddText("", TextStyle.BigFigure);
        return info;
    }
}
