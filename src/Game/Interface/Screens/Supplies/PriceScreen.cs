namespace Vostrane.Game;

/// <summary>Window that asks the player to confirm a purchase, and shows the price.</summary>
sealed class PriceScreen : Screen
{
    readonly Text title;
    readonly Text price;

    /// <summary>Small print that the player should know before he pays; hidden if there is nothing.</summary>
    readonly Text note;

    public Button BuyButton { get; }

    public PriceScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        title = panel.AddText("", TextStyle.Heading);
        title.Wrap = true;
        price = panel.AddText("0", TextStyle.Title, Tone.Accent);
        note = panel.AddParagraph("");
        BuyButton = panel.AddAnswers(ui, root, "Buy", "check");
    }

    public void Ask(string what, string amount, Action buy, string remark = "")
    {
        (title.Content, price.Content, note.Content) = (what, amount, remark);
        note.Object.Active = remark != "";
        // A gift isn't bought.
        BuyButton.Label = Labels.T(amount == Labels.T("Free") ? "Ok" : "Buy");
        BuyButton.OnClick = buy;
    }

    /// <summary>Chooses the button that has the focus when the window opens: the one that buys, or Back.</summary>
    public void Select(bool buys)
    {
        foreach (Button answer in BuyButton.Object.Parent!.GetAllInChildren<Button>(true))
            answer.IsFirst = answer.IsBack != buys;
    }

    /// <summary>Shows the window with the most content it can have, to check the layout.</summary>
    public override IEnumerable<string> Looks()
    {
        string gold = Amounts.Amount(120, Currency.Gold);
        Ask(
            Labels.T("BuyVehicleQ", "BEACH ROACH"),
            gold,
            static () => { },
            Labels.T("GoldLeftForEngine", gold, 4, gold)
        );
        yield return "";
    }
}
