using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The day's event: what there is to win on the left, its vehicle in the middle, what that can do on the right.</summary>
static class DailyScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        TouchpadUiFinder.AddTo(root);
        GameObject page = root.AddPage(T("DailyEvent"), ui.DisableDailyRaceMenu);
        Row halves = page.AddRow("Halves").Growing();
        halves.Across = Align.Stretch;
        AddEvent(halves.Object, ui);
        halves.Object.AddSpace();
        AddVehicle(halves.Object, ui);
        root.AddBalances(ui);
        root.AddMenuKeys();
    }

    static void AddEvent(GameObject parent, UIManager ui)
    {
        Column left = parent.AddColumn("Event").Wide(Room.Medium);
        left.Along = Align.End;
        GameObject info = left.Object.AddPanel();
        ui.DailyRaceInfoParent = info;
        MissionPanel panel = new(info);
        info.Add<WhenShown>().Act = () => ui.Get<MissionSelectionManager>()!.Daily = panel;
        ui.Get<MissionSelectionManager>()!.Daily = panel;
        info.AddParagraph(T("DailyVehicleIsThere"));
        GameObject foot = left.Object.AddPanel();
        ui.DailyVehicleTimer = foot.AddFact(T("NextEvent"), "");
        ui.DailyVehicleTimer.Style = TextStyle.Heading;
        ui.DailyPlayButton = foot.AddButton("", ui.StartDailyRace, ButtonKind.Main, "play");
        ui.DailyPlayButton.IsFirst = true;
    }

    static void AddVehicle(GameObject parent, UIManager ui)
    {
        Column right = parent.AddColumn("Vehicle").Wide(Room.Medium);
        right.Along = Align.End;
        GameObject facts = right.Object.AddPanel();
        ui.DailyVehicleIndex = facts.AddText("", TextStyle.Title);
        VehicleStatsPanel.Add(facts, ui);
        facts.AddDivider();
        ui.DailyVehicleUsualPrice = facts.AddFact(T("UsualPrice"), "");
        ui.DailyVehicleTodaysPrice = facts.AddFact(T("TodaysPrice"), "");
        ui.DailyVehicleTodaysPrice.Tone = Tone.Good;
        GameObject offer = right.Object.AddPanel(T("BuyThisVehicleNow"));
        ui.DailyVehicleOffer = offer;
        Row prices = offer.AddRow("Prices");
        ui.DailyVehicleBuyNow = prices
            .Object.AddButton("", ui.AttemptPurchaseDailyVehicle, ButtonKind.Main)
            .Growing();
        ui.DailyVehicleBuyNowGold = prices
            .Object.AddButton("", ui.AttemptPurchaseDailyVehicleForGold)
            .Growing();
    }

    /// <summary>The main menu's way to it: the level's picture, what kind of event it is, or when the next one comes.</summary>
    public static void AddButton(GameObject parent, UIManager ui)
    {
        Button card = parent.AddCard(
            LoadingScreen.Picture("Interface/LevelForest"),
            " ",
            " ",
            ui.SetUpDailyRaceMenu
        );
        ui.DailyButton = card.Wide(Room.Medium);
        Text[] words = [.. card.Object.GetAllInChildren<Text>(true)];
        (ui.DailyButtonText, ui.DailyButtonLine) = (words[0], words[1]);
        ui.DailyButtonLevel = card.GetInChildren<Picture>(true);
        ui.DailyButtonImage = card.Object.AddIcon("flag", Tone.Accent);
        ui.DailyButtonImage.Area.Pin(1, 0, right: -20, down: 18);
        parent.Add<WhenShown>().Act = ui.PrepareDailyButton;
    }

    /// <summary>With the longest contents, for pictures of the screens.</summary>
    public static void ShowSample(UIManager ui)
    {
        if (ui.DailyButton != null)
        {
            ui.DailyButton!.Object.Active = true;
            ui.DailyButtonText!.Content = $"{T("AvailableIn")} 23:59:59";
            ui.DailyButtonLine!.Content = $"{T("2Desert")} - Bogtrotter";
        }
        if (ui.currentMenu != (int)MenusEnum.DailyRace)
            return;
        ui.Get<MissionSelectionManager>()!.Daily!.ShowSample(false);
        ui.DailyVehicleTimer!.Content = "23:59:59";
        ui.DailyVehicleIndex!.Content = "Bogtrotter";
        ui.DailyPlayButton!.Label = T("startMission");
        ui.DailyVehicleUsualPrice!.Content = "<s>" + UIManager.Points(1_234_567);
        ui.DailyVehicleTodaysPrice!.Content = UIManager.Points(740_740);
        ui.DailyVehicleBuyNow!.Label = ui.DailyVehicleTodaysPrice.Content;
        ui.DailyVehicleBuyNowGold!.Label = $"1 234 {CurrencySprites.gold}";
    }

    /// <summary>Told once, to whoever comes here for the first time.</summary>
    public static void Explain(GameObject root, UIManager ui)
    {
        GameObject panel = root.AddDialog(T("DailyEvent"), T("DailyEventInfo"));
        panel.AddOk(ui, root);
    }
}
