using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Shows a vehicle's name and the price that the player would get for it, and asks whether he wants to sell it.</summary>
sealed class SellScreen : Screen
{
    readonly Text vehicle;
    readonly Text price;
    readonly Button sell;

    public SellScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("SellTitle"), T("SellBody"), Room.Large);
        vehicle = panel.AddText(" ", TextStyle.Heading);
        price = panel.AddText("0", TextStyle.Title, Tone.Accent);
        sell = panel.AddAnswers(ui, root, "Sell", "check");
    }

    public void Offer(string name, int points, Action onSell)
    {
        (vehicle.Content, price.Content) = (name, Amounts.Amount(points, Currency.Points));
        sell.OnClick = onSell;
    }
}
