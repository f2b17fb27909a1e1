namespace Vostrane.Game;

/// <summary>Window that asks the player to confirm a purchase, and shows the price.</summary>
sealed class PriceScreen : Screen
{
    readonly Text title;
    readonly Text price;

    /// <summary>Small print that the player should know before he pays; hidden if there is nothing.</summary>
    readonly Text note;

    readonly Button back;

    /// <summary>Whether the player is offered a gift, which isn't bought.</summary>
    bool isGift;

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
        back = BuyButton.Object.Parent!.GetAllInChildren<Button>(true).First(b => b != BuyButton);
        back.Clicked += TellNothingBought;
    }

    /// <summary>
    /// Asks a new question. Back has the focus whatever the currency, so that the same keys always buy, and the second half of a
    /// double press never does. Only a gift may be taken that way, and the first truck, without which nobody can go on.
    /// </summary>
    public void Ask(string what, string amount, Action buy, string remark = "")
    {
        (title.Content, price.Content, note.Content) = (what, amount, remark);
        note.Object.Active = remark != "";
        isGift = amount == Labels.T("Free");
        BuyButton.Label = Labels.T(isGift ? "Ok" : "Buy");
        BuyButton.OnClick = buy;
        BuyButton.IsFirst =
            isGift || GarageManager.Instance.garageData.ownedVehicles is not { Count: > 0 };
        back.IsFirst = !BuyButton.IsFirst;
    }

    /// <summary>Tells a player who went back that he hasn't bought anything: he may have pressed the wrong button.</summary>
    void TellNothingBought()
    {
        if (!isGift)
            Ui.ShowInfo(Labels.T("NothingBought"));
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
