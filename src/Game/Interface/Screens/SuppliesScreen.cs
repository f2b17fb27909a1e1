using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Sells what is used up while driving, for gold.</summary>
sealed class SuppliesScreen : Screen
{
    const int Columns = 4;

    readonly GameObject cards;
    readonly List<ItemStoreEntry> bundles = [];

    public SuppliesScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(
            T("Supplies"),
            () =>
                ui.ShowMenuEnum(GameStateManager.isMenu ? MenusEnum.MainMenu : MenusEnum.PauseMenu)
        );
        page.AddParagraph(T("SuppliesBody"));
        cards = page.AddScroll();
        cards.Get<Column>()!.Gap = 20;
        root.AddBalances(ui);
        root.AddMenuKeys();
    }

    /// <summary>The account may sell other things than the last time.</summary>
    protected override void Open()
    {
        foreach (GameObject old in cards.Children.ToArray())
            GameObject.Destroy(old);
        bundles.Clear();
        foreach (CatalogItem[] sold in BackendLogin.Instance.consumableBundles.Chunk(Columns))
        {
            Row row = cards.AddRow("Bundles");
            (row.Gap, row.Across) = (20, Align.Stretch);
            foreach (CatalogItem bundle in sold)
                bundles.Add(ItemStoreEntry.Add(row.Object, bundle, Ui));
            for (int i = sold.Length; i < Columns; i++)
                if (i == sold.Length && Banner.Instance.IsVideoLoaded)
                    AddAdvert(row.Object);
                else
                    row.Object.AddSpace();
        }
        Refresh();
    }

    public override void Refresh()
    {
        foreach (ItemStoreEntry bundle in bundles)
            bundle.Refresh();
    }

    void AddAdvert(GameObject parent)
    {
        GameObject card = parent.AddSupplies(Sprite.Icon("play"), null, T("Advert"), out Text line);
        line.Content = T("AdvertLine");
        card.AddParagraph(T("AdvertUse"));
        card.AddSpace();
        card.AddButton(Amounts.Points(Banner.UsualReward), Ui.RunOutcome.ShowRewardedVideo);
    }
}
