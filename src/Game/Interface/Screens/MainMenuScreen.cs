using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The main menu, with the player's yard in the background.</summary>
sealed class MainMenuScreen : Screen
{
    readonly GameObject side;
    readonly Text vehicle;

    /// <summary>The part that the player saves for and how far he is. A truck has a card of its own.</summary>
    readonly Text savings;

    /// <summary>Card with the truck that the player saves for; it leads to the dealership.</summary>
    readonly Button dream;
    readonly Picture dreamPicture;
    readonly Text dreamLine;

    /// <summary>Button that leads to what the player has saved for, as soon as he can pay for it.</summary>
    readonly Button wish;

    /// <summary>Button that opens the day's goals; hidden until a new player knows the game or has reached one.</summary>
    readonly GameObject goalsCard;

    /// <summary>How many of the day's goals are reached.</summary>
    readonly Text goals;
    readonly DailyCard daily;

    /// <summary>Warning that only this machine can open the player's account; a click leads to the account page.</summary>
    readonly GameObject onlyMachine;

    public MainMenuScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        TouchpadUiFinder.AddTo(root);
        side = root.AddSide();
        side.AddText("VOSTRANE", TextStyle.Display).Object.Name = "Title";
        vehicle = side.AddText("", TextStyle.Body, Tone.Accent);
        side.AddGap();
        Add("Drive", "play", () => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu), ButtonKind.Main);
        Add("Missions", "flag", () => ui.ShowMenuEnum(MenusEnum.MainMenuMissionSelect));
        Add("Multiplayer", "people", ui.Lobby.PrepMultiplayer).Object.Add<MultiplayerButton>();
        Add("Garage", "garage", ui.YardWalk.EnterGarage);
        Add("Dealership", "cart", () => ui.ShowMenuEnum(MenusEnum.VehicleShopCategories));
        Add("TruckShow", "trophy", ui.ShowVisit.Enter);
        UpdateButtonEnabler account = root.Add<UpdateButtonEnabler>();
        account.GoldButton = Add(
            "Supplies",
            "supplies",
            () => ui.ShowMenuEnum(MenusEnum.CashShopMenu)
        );
        Add("Settings", "settings", () => ui.ShowMenuEnum(MenusEnum.SettingsMenu));
        Button aids = Add(
            "DrivingAids",
            "wheel",
            () => ui.ShowMenuEnum(MenusEnum.DrivingAssistanceMenu)
        );
        if (ui.showcaseNewFeatures)
            PointAt(aids);
        // No entry must move away from the mouse when the player can pay.
        GameObject saving = side.AddItemPlace();
        wish = saving.AddItem(T("SavingsBuy"), "star", GoToWish);
        savings = saving.AddText("", TextStyle.Small, Tone.Quiet);
        savings.Wrap = true;
        // The game's community pages are in English, so only English players see the links.
        if (ui.languageManager!.languageIndex == (int)LanguageManager.languages.en)
        {
            AddPage("Facebook");
            AddPage("FacebookGroup");
        }
        account.UpdateButton = Add("updateAvailable", "star", account.OpenGamePage);
        Row last = side.AddRow("Last");
        last.Object.AddItem(T("Quit"), "leave", ui.AskToQuit).Growing();
        LightmapToggler? light = null;
        Button time = last.Object.AddButton(
            "",
            () => light!.ToggleLightmap(),
            ButtonKind.Plain,
            "lights"
        );
        time.Explanation = T("DayOrNight");
        light = time.Object.Add<LightmapToggler>();
        onlyMachine = last
            .Object.AddButton("", ExplainOnlyMachine, ButtonKind.Plain, "people")
            .Object;
        last.Object.AddButton(
            "",
            () => ui.ShowMenuEnum(MenusEnum.InstructionsMenu),
            ButtonKind.Plain,
            "info"
        );
        // Below the balances, which are for it, and above the player's own truck.
        Row next = root.AddRow("Next");
        next.Get<RectArea>()!.Pin(1, 0, right: -56, down: 148);
        dream = next
            .Object.AddCard(Sprites.At("Interface/Vehicles/8"), T("NextTruck"), " ", GoToWish)
            .Fitting()
            .Wide(Room.Medium);
        dreamPicture = dream.GetInChildren<Picture>(true)!;
        dreamLine = dream.Object.GetAllInChildren<Text>(true).Last();
        Row today = root.AddRow("Today");
        today.Get<RectArea>()!.Pin(1, 1, right: -56, down: -72);
        Button card = today
            .Object.AddCard(
                Sprites.At("Interface/LoadingDesert"),
                T("DailyGoals"),
                " ",
                () => ui.ShowModalEnum(ModalsEnum.DailyGoals)
            )
            .Wide(Room.Medium);
        goalsCard = card.Object;
        goals = card.Object.GetAllInChildren<Text>(true).Last();
        daily = new DailyCard(today.Object, ui);
        // The menu on the left lies at heights between these cards, so the keys would lead there.
        card.Above = daily.DailyButton.Above = dream.Object;
        root.AddBalances(ui);
        ToolTip.Add(root);
        root.AddMenuKeys(false);
    }

    /// <summary>The number of finished missions after which a player is shown the day's goals.</summary>
    const int KnowsGame = 2;

    Button Add(string id, string icon, Action act, ButtonKind kind = ButtonKind.Item) =>
        side.AddItem(T(id), icon, act, kind);

    /// <summary>The picture of the truck that the player saves for; null if he saves for none.</summary>
    Sprite? PictureOfDream() =>
        SavingsGoal.Truck is var (list, place)
        && Ui.Yard is { } yard
        && yard.ListOf((MenuGarageCarSpawner.ShopMode)list).ElementAtOrDefault(place) is { } truck
            ? Sprites.At($"Interface/Vehicles/{truck.preset?.Name ?? $"{truck.stockId}"}")
            : null;

    void GoToWish()
    {
        if (SavingsGoal.Truck is var (list, place))
            Ui.Dealership.SetupVehicleShop(list, place);
        else
            Ui.YardWalk.EnterWorkshop();
    }

    void ExplainOnlyMachine() =>
        Ui.ShowSmallInfoModal(
            T("AccountOneMachine"),
            () => Ui.ShowModalEnum(ModalsEnum.AccountsModal)
        );

    /// <summary>
    /// Adds a button to the main menu that opens one of the game's web pages. Does nothing if that page has no address.
    /// </summary>
    void AddPage(string id)
    {
        if (Links.Has(id))
            Add(id, "people", () => Links.Open(id));
    }

    /// <summary>Puts a pulsing arrow beside a button, to show a new feature to the player after an update.</summary>
    static void PointAt(Button line)
    {
        Picture arrow = line.Object.AddIcon("left", Tone.Accent);
        arrow.Area.IgnoreLayout = true;
        arrow.Area.Pin(1, 0.5f, 44, 44, -16);
        arrow.Object.Add<ScalePulse>();
    }

    protected override void Closed() => SavingsGoal.NoteRead(AccountNews.HasExplainedGold);

    public override void Refresh()
    {
        vehicle.Content = T("DriveWith", VehicleNames.Selected);
        if (Ui.Yard is { } yard)
            NextTruck.Suggest(yard);
        bool hasGold = AccountNews.HasExplainedGold;
        bool isOld = SavingsGoal.IsOldNews(hasGold);
        SavingsGoal? goal = isOld ? null : SavingsGoal.Find();
        string saved = goal?.Tell(hasGold) ?? "";
        Sprite? truck = isOld ? null : PictureOfDream();
        dream.Object.Active = truck != null;
        if (truck != null)
            dreamPicture.Sprite = truck;
        savings.Object.Active = saved != "" && truck == null;
        savings.Content = saved;
        dreamLine.Content = Ui.Yard is { } dealer ? NextTruck.Tell(dealer) : "";
        wish.Object.Active = goal?.Saved(hasGold) >= 1;
        savings.Object.Active &= !wish.Object.Active;
        wish.Label = T("SavingsBuy", goal?.Name ?? "");
        List<GameGoal> all = DailyGoals.Current.savedGoals.goals;
        int done = all.Count(static goal => goal.completed);
        goals.Content = T("GoalsReached", done, all.Count);
        goalsCard.Active =
            done > 0 || NativeManager.playerData3.Progress.missionsCompleted >= KnowsGame;
        daily.Refresh();
        dream.Below = daily.DailyButton is { Object.Active: true, Interactable: true }
            ? daily.DailyButton.Object
            : goalsCard;
        onlyMachine.Active = BackendLogin.Instance.IsOnlyMachine;
    }

    public override IEnumerable<string> Looks()
    {
        daily.ShowSample();
        (wish.Object.Active, wish.Label) = (true, T("SavingsBuy", "LITTLE GRANDMOTHER"));
        dream.Object.Active = true;
        dreamLine.Content =
            $"{T("SavingsFor", "BEACH ROACH", Amounts.Points(281_250))}\n{T("NextCrawlers")} {T("SavingsToGo", Amounts.Points(251_250))}";
        yield return "";
    }
}
