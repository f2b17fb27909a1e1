using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Asks whether the vehicle in view shall be sold.</summary>
sealed class SellScreen : Screen
{
    readonly Text price;

    public SellScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("SellTitle"), T("SellBody"), Room.Large);
        price = panel.AddText("0", TextStyle.Title, Tone.Accent);
        panel.AddAnswers(ui, root, "Sell", "check").Clicked += ui.Dealership.SellVehicle;
    }

    public void Offer(int points) => price.Content = Amounts.Amount(points, Currency.Points);
}
