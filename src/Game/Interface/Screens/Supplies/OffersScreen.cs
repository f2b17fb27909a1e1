using Vostrane.Backend;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Shows the starter packs, or today's offers, on some visits to the menu. Only a game with a store opens it.</summary>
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
            panel.AddOfferClock();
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
