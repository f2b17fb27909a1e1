/*
 * Builds four dialogs about money and hands the widgets that change later to whoever runs the
 * purchase: Checkout, Dealership, or a modal component on the dialog's own root. AddAnswers ends
 * each dialog with a way back and a main button, which it returns so that the caller can attach
 * the real action. AddMissing is the shared body of the two dialogs for too small a balance, whose
 * main button leads to the missions.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Windows that ask for money, or say that there is too little.</summary>
static class PurchaseScreens
{
    public static void Price(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog("", "", Room.Large);
        ui.Checkout.CurrencyModalTitle = panel.AddText("", TextStyle.Heading);
        ui.Checkout.CurrencyModalTitle.Wrap = true;
        ui.Checkout.CurrencyModalPointPriceText = panel.AddText("0", TextStyle.Title, Tone.Accent);
        ui.Checkout.CurrencyModalBuyButton = AddAnswers(panel, ui, root, "Buy", "check");
    }

    public static void Sell(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("SellTitle"), T("SellBody"), Room.Large);
        ui.Dealership.SellModalPriceText = panel.AddText("0", TextStyle.Title, Tone.Accent);
        // AddAnswers has already given the button a handler that leaves the dialog, so the sale is
        // added with += beside it.
        AddAnswers(panel, ui, root, "Sell", "check").Clicked += ui.Dealership.SellVehicle;
    }

    public static void NotEnoughMoney(GameObject root, UIManager ui) =>
        root.Add<NotEnoughMoneyModal>().Missing = AddMissing(
            root,
            ui,
            "NotEnoughPoints",
            panel => AddAdvert(panel, ui, root)
        );

    /// <summary>Points for watching an advert, while there is one.</summary>
    static void AddAdvert(GameObject panel, UIManager ui, GameObject root)
    {
        Button advert = panel.AddButton(
            T("WatchAdvert", Amounts.Points(Banner.UsualReward)),
            () =>
            {
                // The dialog is left before the video starts.
                ui.Leave(root);
                ui.RunOutcome.ShowRewardedVideo();
            },
            icon: "play"
        );
        // Availability is read again whenever the dialog is shown, because a video can finish
        // loading after the dialog was built.
        root.Add<WhenShown>().Act = () => advert.Object.Active = Banner.Instance.IsVideoLoaded;
    }

    public static void NotEnoughGold(GameObject root, UIManager ui) =>
        root.Add<NotEnoughGoldModal>().Missing = AddMissing(root, ui, "NotEnoughGold");

    /// <summary>
    /// The id serves for both texts: "NotEnoughGold" is the key of the title and
    /// "NotEnoughGoldBody" that of the body, so a new id needs both labels. The returned text is
    /// where the modal writes the missing amount.
    /// </summary>
    static Text AddMissing(
        GameObject root,
        UIManager ui,
        string id,
        Action<GameObject>? addMore = null
    )
    {
        GameObject panel = root.AddDialog(T(id), T(id + "Body"), Room.Large);
        Text missing = panel.AddFact(T("Missing"), "0");
        (missing.Style, missing.Tone) = (TextStyle.Title, Tone.Accent);
        // Runs before AddAnswers, so that additions such as the advert button stand above the row
        // of answers.
        addMore?.Invoke(panel);
        // The way to the missions depends on the menu below the dialog. The daily race and the
        // vehicle shop are tested first, because they have their own way out and would otherwise
        // fall under the general isMenu case. On a drive none of the three cases applies, and no
        // menu is opened.
        AddAnswers(panel, ui, root, "Missions", "flag").OnClick = () =>
        {
            // The event's vehicle has to leave the yard first.
            if (ui.currentMenu == (int)MenusEnum.DailyRace)
                ui.DailyVisit.LeaveDailyRaceFor(MenusEnum.MainMenuMissionSelect);
            else if (ui.currentMenu == (int)MenusEnum.VehicleShop)
                ui.Dealership.ReturnFromVehicleShop(MenusEnum.MainMenuMissionSelect);
            else if (GameStateManager.isMenu)
                ui.ShowMenuEnum(MenusEnum.MainMenuMissionSelect);
        };
        return missing;
    }

    static Button AddAnswers(
        GameObject panel,
        UIManager ui,
        GameObject root,
        string id,
        string icon
    )
    {
        Row row = panel.AddRow("Buttons");
        row.Object.AddSpace();
        Button back = row.Object.AddButton(T("KeyBack"), () => ui.Leave(root)).Wide(Room.Small);
        back.IsBack = true;
        Button yes = row
            .Object.AddButton(T(id), () => ui.Leave(root), ButtonKind.Main, icon)
            .Wide(Room.Small);
        yes.IsFirst = true;
        return yes;
    }
}
