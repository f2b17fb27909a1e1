using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// A window with starter packs or today's offers for real money. It opens by itself at some visits to the main menu, if the
/// game is connected to a store.
/// </summary>
sealed class OffersScreen : Screen
{
    readonly bool showsStarterPacks;
    readonly GameObject cards;

    public OffersScreen(GameObject root, UIManager ui, bool showsStarterPacks)
        : base(root, ui)
    {
        this.showsStarterPacks = showsStarterPacks;
        GameObject panel = root.AddDialog(
            T(showsStarterPacks ? "StarterPacks" : "StoreOffers"),
            "",
            Room.Huge
        );
        Row row = panel.AddRow("Offers");
        (row.Gap, row.Across) = (20, Align.Stretch);
        cards = row.Object;
        if (!showsStarterPacks)
            panel.AddOfferChange();
        panel.AddOk(ui, root);
    }

    protected override void Open()
    {
        foreach (GameObject old in cards.Children.ToArray())
            GameObject.Destroy(old);
        foreach (
            CatalogItem item in showsStarterPacks ? StoreShelf.StarterPacks : StoreShelf.Offers
        )
            cards.AddForSale(item, Ui);
    }
}
