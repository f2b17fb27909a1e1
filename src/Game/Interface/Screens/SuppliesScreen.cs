using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The mechanic's shelf, which sells consumables for gold. If the game has a store for real money, its pages are shown here too.</summary>
sealed class SuppliesScreen : Screen
{
    const int Columns = 4;

    static readonly Setting<bool> wasOpened = new("knowsSupplies", false);

    /// <summary>Whether the player has seen what this page sells.</summary>
    public static bool IsKnown => wasOpened.Value;

    /// <summary>The menu from which the player came, and to which he returns.</summary>
    MenusEnum origin = MenusEnum.MainMenu;

    readonly GameObject cards;

    /// <summary>
    /// Tabs for the supplies sold for gold and for the two pages of the store for real money; null if the game has no store.
    /// </summary>
    readonly Tabs? pages;

    /// <summary>Line that says when today's offers change; null if the game has no store.</summary>
    readonly GameObject? newOffers;
    readonly List<ItemStoreEntry> bundles = [];

    /// <summary>
    /// Buttons that open a message to support: one about failed purchases, and one about purchases that couldn't be restored.
    /// Each is stored together with the log that its message will contain.
    /// </summary>
    readonly List<(Button Write, StoreDiary Diary)> letters = [];

    public SuppliesScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("Supplies"), () => ui.ShowMenuEnum(origin));
        if (StoreService.Current != null)
        {
            page.AddSale(Banner.Instance.StoreSale, "StoreSale");
            pages = page.AddTabs(T("Supplies"), T("StoreOffers"), T("StoreMoney"));
            pages.Changed += _ => Open();
            newOffers = page.AddOfferChange();
        }
        else
            page.AddParagraph(T("SuppliesBody"));
        cards = page.AddScroll();
        if (StoreService.Current is { } store)
            AddHelp(page, store);
        root.AddBalances(ui);
        root.AddMenuKeys(steps: pages == null ? "" : "KeyNextPage");
    }

    /// <summary>
    /// Adds buttons for a player who has paid but not received the goods: to restore purchases, and to write to support.
    /// </summary>
    void AddHelp(GameObject page, StoreService store)
    {
        Row row = page.AddRow("Help");
        row.Object.AddButton(T("RestorePurchases"), store.RestorePurchases, icon: "restart");
        AddLetter("PurchaseTrouble", store.Purchases);
        AddLetter("RestoreTrouble", store.Restores);

        // Adds a button that opens a message to support. It is shown when a purchase, or restoring one, has failed, and
        // disappears once the player has used it.
        void AddLetter(string textId, StoreDiary diary)
        {
            letters.Add((row.Object.AddButton(T(textId), Write, icon: "warning"), diary));

            void Write()
            {
                Ui.Support.ReportPurchase(diary.Lines);
                diary.Close();
                Refresh();
            }
        }
    }

    /// <summary>Updates the page, because the account service's catalogue may have changed since the last time.</summary>
    protected override void Open()
    {
        if (
            (MenusEnum)Ui.currentMenu
            is MenusEnum.MainMenu
                or MenusEnum.PauseMenu
                or MenusEnum.CarModMenu
        )
            origin = (MenusEnum)Ui.currentMenu;
        foreach (GameObject old in cards.Children.ToArray())
            GameObject.Destroy(old);
        bundles.Clear();
        if (newOffers != null)
            newOffers!.Active = pages is { Value: 1 };
        if (pages is { Value: > 0 })
            AddForMoney(pages.Value == 1 ? StoreShelf.Specials : StoreShelf.Money);
        else
            AddSupplies();
        Refresh();
        wasOpened.Value |= !isUnattended;
        Ui.AccountNews.ExplainGold();
    }

    void AddForMoney(IEnumerable<CatalogItem> items)
    {
        cards.Get<Column>()!.Gap = 20;
        foreach (CatalogItem[] sold in items.Chunk(Columns))
        {
            Row row = AddCardRow();
            foreach (CatalogItem item in sold)
                row.Object.AddForSale(item, Ui);
            for (int i = sold.Length; i < Columns; i++)
                row.Object.AddSpace();
        }
    }

    Row AddCardRow()
    {
        Row row = cards.AddRow("Cards");
        (row.Gap, row.Across) = (20, Align.Stretch);
        return row;
    }

    void AddSupplies()
    {
        cards.Get<Column>()!.Gap = 8;
        foreach (CatalogItem bundle in BackendLogin.Instance.Shop.consumableBundles)
            bundles.Add(ItemStoreEntry.Add(cards, bundle, Ui));
        if (Banner.Instance.IsVideoLoaded)
            AddAdvert(AddCardRow().Object);
    }

    public override void Refresh()
    {
        foreach (ItemStoreEntry bundle in bundles)
            bundle.Refresh();
        foreach ((Button write, StoreDiary diary) in letters)
            write.Object.Active = diary.HasTrouble && Links.Has("Support");
    }

    void AddAdvert(GameObject parent)
    {
        GameObject card = parent.AddSupplies(Sprite.Icon("play"), T("Advert"), out Text line);
        line.Content = T("AdvertLine");
        card.AddParagraph(T("AdvertUse"));
        card.AddSpace();
        card.AddButton(Amounts.Points(Banner.UsualReward), Ui.RunOutcome.ShowRewardedVideo);
    }
}
