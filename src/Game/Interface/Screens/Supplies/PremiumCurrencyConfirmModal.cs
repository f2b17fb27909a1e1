using static Vostrane.Game.Labels;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Asks the player to confirm the purchase of a bundle of consumables for gold.</summary>
sealed class PremiumCurrencyConfirmModal : Screen
{
    readonly ConsumableInfo thing;
    readonly Text itemName;
    readonly Text priceText;

    public Button ConfirmButton { get; }

    public PremiumCurrencyConfirmModal(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("buyItem"), "", Room.Medium);
        thing = ConsumableInfo.Add(panel);
        itemName = panel.AddText("", TextStyle.Heading);
        priceText = panel.AddText("", TextStyle.Title, Tone.Accent);
        Row answers = panel.AddRow("Buttons");
        answers.Object.AddSpace();
        Button back = answers.Object.AddButton(T("KeyBack"), () => ui.Leave(root));
        back.Clicked += () => ui.ShowInfo(T("NothingBought"));
        // As in every question about a price, a key pressed twice doesn't buy.
        (back.IsBack, back.IsFirst) = (true, true);
        ConfirmButton = answers.Object.AddButton(T("Buy"), null, ButtonKind.Main, "cart");
    }

    public void Ask(ConsumableType type, int amount, int price, Action buy)
    {
        thing.Refresh(type, amount);
        itemName.Content = NameOf(type);
        priceText.Content = $"{price} {CurrencySprites.gold}";
        ConfirmButton.OnClick = buy;
    }

    /// <summary>Shows the screen with its longest contents, to check that they fit.</summary>
    public override IEnumerable<string> Looks()
    {
        Ask(ConsumableType.LocatorPrecise, 5, 50, static () => { });
        yield return "";
    }
}
