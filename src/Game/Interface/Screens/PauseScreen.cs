using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The pause menu: resume, restart, settings and main menu, with the halted scene still visible beside it.</summary>
sealed class PauseScreen : Screen
{
    readonly GameObject side;
    readonly Text vehicle;
    readonly Button resume;

    /// <summary>Button that starts the running mission again; without a mission, it leads back to the level's start.</summary>
    readonly Button restart;
    readonly GameObject PauseRepairButton;
    readonly GameObject PauseWashButton;
    readonly GameObject PauseMenuCancelMissionButton;

    /// <summary>Button that gives up the running mission for the workshop, from where the player comes back to its start.</summary>
    readonly GameObject workshopAndBack;
    readonly GameObject PauseMenuSelectMissionButton;
    readonly GameObject PauseMenuSwitchVehicleButton;
    readonly GameObject PauseMenuGarageButton;

    /// <summary>
    /// Button that resets the level's terrain: removes ruts, felled trees and everything else the player has left behind.
    /// </summary>
    readonly GameObject anew;

    /// <summary>Button that opens the shop for consumables, such as washing kits and winch anchors.</summary>
    readonly GameObject supplies;
    readonly GameObject players;
    readonly GameObject others;
    readonly Slider camDistanceSlider;
    readonly GameObject PauseVehicleWaxParent;
    readonly Text PauseVehicleWaxAmountText;
    readonly GameObject PauseVehicleHydrocoatParent;
    readonly Text PauseVehicleHydrocoatAmountText;

    /// <summary>The area of the pause menu's map. In an online room, the list of players can take its place.</summary>
    readonly RectArea map;
    readonly RectArea place;
    readonly MiniMap places;
    readonly MapLegend legend;

    /// <summary>
    /// Width and height of the map in the pause menu, in canvas units. In online rooms they are <see cref="BelowRoom"/>, to
    /// leave space for facts about the room.
    /// </summary>
    const float Broad = 552;
    const float BelowRoom = 380;

    /// <summary>Facts about the online room; hidden outside of one.</summary>
    readonly GameObject PauseMenuMpParent;
    readonly Text PauseMenuRoomName;
    readonly Text PauseMenuRoomPrivate;
    readonly Text PausePlayersInRoom;
    readonly Text PausePing;
    readonly Text PauseRegionText;

    /// <summary>Star rating and favourite button for a level made by another player.</summary>
    readonly CustomLevelPauseMenuManager rating;

    public PauseScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        side = root.AddSide();
        // The panel with the pause menu's buttons starts at the top of the screen, and buttons that are sometimes hidden come
        // last. So the others never move.
        side.Get<RectArea>()!.Pin(0, 0, side.Get<RectArea>()!.Size.X, right: 72);
        side.AddText(T("Paused"), TextStyle.Title);
        vehicle = side.AddText("", TextStyle.Body, Tone.Accent);
        side.AddGap();
        resume = side.AddItem(T("Resume"), "play", ui.Pause.Resume, ButtonKind.Main);
        resume.IsBack = true;
        Add("SetUpright", "reset", SetUpright);
        restart = side.AddItem("", "restart", AskForRestart);
        Add("DrivingAids", "wheel", () => GoTo(MenusEnum.DrivingAssistanceMenu));
        Add("ControlsTitle", "keyboard", ui.Pause.ShowControlsModalWithOutCheck);
        Add("Settings", "settings", () => GoTo(MenusEnum.SettingsMenu));
        Add("GoHome", "home", ui.Pause.ShowPauseMenuHomeYesNoModal);
        side.AddDivider();
        players = Add("RoomPlayers", "people", () => others!.Active = !others.Active);
        PauseMenuCancelMissionButton = Add("CancelMission", "flag", OnPressedCancelMission);
        workshopAndBack = Add("WorkshopAndBack", "garage", AskForWorkshopAndBack);
        PauseMenuSelectMissionButton = Add(
            "SelectMission",
            "map",
            () => GoTo(MenusEnum.MissionSelectionMenu)
        );
        PauseMenuSwitchVehicleButton = Add(
            "SwitchVehicle",
            "truck",
            () => ui.ShowModalEnum(ModalsEnum.SwapVehicleModal)
        );
        PauseMenuGarageButton = Add("ToWorkshop", "garage", OnPressedGarage);
        anew = Add(
            "LevelAnew",
            "layers",
            () => Ask("LevelAnewQ", "LevelAnew", ui.RunOutcome.RestartLevel)
        );
        supplies = Add("Supplies", "supplies", () => GoTo(MenusEnum.CashShopMenu));
        PauseWashButton = Add("FieldWash", "wash", ui.VehicleCare.FieldWashVehicle);
        PauseRepairButton = Add("Repair", "wrench", ui.VehicleCare.RepairVehicle);

        Column right = root.AddColumn("Right");
        (right.Across, right.Gap) = (Align.Stretch, 8);
        right.Get<RectArea>()!.Pin(1, 0.5f, Broad, right: -56);
        PauseMenuMpParent = right.Object.AddPanel();
        PauseMenuRoomName = PauseMenuMpParent.AddText("", TextStyle.Strong);
        PauseMenuRoomPrivate = PauseMenuMpParent.AddText("", TextStyle.Small);
        Row figures = PauseMenuMpParent.AddRow("Figures");
        figures.Gap = 24;
        PausePlayersInRoom = figures.Object.AddText("", TextStyle.Small);
        PausePing = figures.Object.AddText("", TextStyle.Small);
        PauseRegionText = figures.Object.AddText("", TextStyle.Small);

        rating = new CustomLevelPauseMenuManager(right.Object, ui);
        GameObject middle = new("Middle", right.Object);
        place = middle.Add<RectArea>();
        GameObject picture = new("Map", middle);
        map = picture.Add<RectArea>();
        places = MiniMap.Add(picture, true);
        places.TakeDestinations();
        legend = new MapLegend(root, places);
        legend.Object.Get<RectArea>()!.Pin(1, 0.5f, right: -56 - Broad - 16);
        // From every button the way to the right leads to the map, where the nearest place is chosen with the next press. From its
        // left edge it goes on to the legend, and then back to the buttons.
        foreach (Button button in side.GetAllInChildren<Button>(true))
            button.ToTheRight = picture;
        places.ToTheLeft = legend.Object;
        places.BackTo = side;
        others = AddPlayers(middle);
        root.Add<MultiplayerOnlyChecker>().OnlineOnlyObjects = [players];
        Column view = right.Object.AddColumn("View");
        view.Object.Add<Box>().Surface = Surface.Shade;
        Row camera = view.Object.AddRow("Camera");
        camDistanceSlider = camera
            .Object.AddSlider(
                T("CameraDistance"),
                0.6f,
                1.8f,
                1,
                ui.Viewpoint.SetCameraDistance,
                static v => FormattableString.Invariant($"{v:0.0} x")
            )
            .Growing();
        Button photo = camera.Object.AddButton("", ui.ShowPhotoModeSoon, icon: "camera");
        photo.Explanation = T("PhotoMode");
        // The left and right keys move the slider, so the way to the button beside it leads down.
        camDistanceSlider.Below = photo.Object;
        // There it ends: the nearest button further down would be the last one of the menu on the left.
        photo.Below = photo.Object;
        (PauseVehicleWaxParent, PauseVehicleWaxAmountText) = AddLine(view, "WaxLeft");
        (PauseVehicleHydrocoatParent, PauseVehicleHydrocoatAmountText) = AddLine(
            view,
            "HydroCoatLeft"
        );
        ItemAmountShower.Add(view.Object).Get<Row>()!.Padding = new Vector2(20, 4);
        ToolTip.Add(root);
        root.AddMenuKeys(on: places.Chooser, does: "MapGoThere");
    }

    GameObject Add(string id, string icon, Action act) =>
        side.AddItem(T(id), icon, act, ButtonKind.Item).Object;

    /// <summary>Adds a line to the pause menu that says how much of a consumable, such as wax, is left on the vehicle.</summary>
    static (GameObject, Text) AddLine(Column below, string id)
    {
        Text figure = below.Object.AddFact(T(id), "");
        GameObject line = figure.Object.Parent!;
        line.Get<Row>()!.Padding = new Vector2(20, 6);
        return (line, figure);
    }

    /// <summary>Adds the list of players in the room, in the map's place.</summary>
    static GameObject AddPlayers(GameObject map)
    {
        GameObject panel = map.AddPanel(T("RoomPlayers"));
        panel.Get<RectArea>()!.Fill();
        panel.AddToggle(
            T("ShowNames"),
            MultiplayerManager.instance is not { showNames: false },
            static on => MultiplayerManager.instance.showNames = on
        );
        panel.AddScroll().Add<PlayerList>();
        panel.Active = false;
        return panel;
    }

    protected override void Open()
    {
        // Selects Resume only when the menu opens from driving. On the way back from a subpage, that page's button stays
        // selected.
        resume.IsFirst = Ui.currentMenu == (int)MenusEnum.InGameUI;
        others.Active = false;
        camDistanceSlider.SetSilently(CarCameras.cameraDistance.Value);
        Refresh();
    }

    protected override void Frame()
    {
        legend.Refresh();
        places.TakesKeys =
            !others.Active && MissionController.Current is not { restrictMissionStarts: true };
    }

    public override void Refresh()
    {
        vehicle.Content = T("DriveWith", VehicleNames.Driven);
        ShowChoices();
        ShowRoom(MultiplayerManager.InRoom ? MultiplayerManager.instance.Room : null);
        ShowCare();
    }

    /// <summary>
    /// Shows only those buttons of the pause menu that can be used now. For example, the player can't change his vehicle or
    /// choose another mission while a mission is running.
    /// </summary>
    void ShowChoices()
    {
        MissionController? missions = MissionController.Current;
        bool running = missions is { restrictMissionStarts: true };
        bool bound =
            Session.Current.dailyRaceMode || missions != null && Session.Current.ftueActive;
        bool free = !running && !bound;
        // Hides the map's legend during a mission, when the map shows only the route.
        legend.Object.Active = !running && missions != null;
        restart.Label = T(running ? "StartAgain" : "RestartLevel");
        PauseMenuCancelMissionButton.Active = running && !bound;
        workshopAndBack.Active = running && !bound && !GameStateManager.fromMapEditor && DrivesOwn;
        anew.Active = free && !GameStateManager.fromMapEditor && !MultiplayerManager.InRoom;
        PauseMenuGarageButton.Active = free && !GameStateManager.fromMapEditor && DrivesOwn;
        PauseMenuSwitchVehicleButton.Active =
            free
            && GarageManager.Instance.garageData.ownedVehicles is { Count: > 0 } owned
            && owned.Count + SpecialMissionManager.EarnedVehicles.Count() > 1;
        supplies.Active =
            BackendLogin.Instance is { LoggedIn: true, Shop.hasInventory: true }
            && !Session.Current.ftueActive;
        PauseMenuSelectMissionButton.Active =
            missions != null && (free || MultiplayerManager.InRoom);
    }

    static VehiclePreset? Build => PlayerVehicle.Current.Living()?.vehiclePreset;

    static MobileCarController? Driver => PlayerVehicle.Driver;

    /// <summary>Whether the player drives a vehicle of his own; a borrowed one can't be changed.</summary>
    internal static bool DrivesOwn =>
        Build is { } build
        && GarageManager.Instance.garageData.ownedVehicles?.Contains(build) == true;

    void ShowRoom(RoomFigures? room)
    {
        PauseMenuMpParent.Active = room is not null;
        rating.Refresh();
        bool isCrowded = room is not null || CustomLevelPauseMenuManager.IsNeeded;
        float side = isCrowded ? BelowRoom : Broad;
        place.Least = new Vector2(Broad, side);
        map.Pin(0.5f, 0.5f, side, side);
        if (room is null)
            return;
        PauseMenuRoomName.Content = $"{T("RoomName")} {RoomWords.NameOfRoom(room.Name)}";
        PauseMenuRoomPrivate.Content = T(room.IsPrivate ? "PrivateRoom" : "PublicRoom");
        PauseMenuRoomPrivate.Colour = room.IsPrivate
            ? Color.White
            : new Color(1, 0.92156863f, 0.015686275f);
        PausePlayersInRoom.Content = $"{T("PlayersInRoom")} {room.Players}";
        PausePing.Content = $"{T("Ping")} {room.Ping}ms";
        PauseRegionText.Content = $"{T("CurrentRegion")} {room.Region}";
    }

    /// <summary>
    /// Shows the buttons to wash and repair if they apply here, and how many kilometres the protective coats still last.
    /// </summary>
    void ShowCare()
    {
        if (Build is not { } build)
            return;
        PauseWashButton.Active =
            AccountShop.GetConsumable(PremiumConsumable.ConsumableType.FieldWash) > 0
            && build.dirtiness > 0.04f;
        // The button stays when there is no damage, so that the others keep their places for hands that count them.
        PauseRepairButton.Active = VehicleCare.AllowsRepairInLevel;
        ShowLeft(PauseVehicleWaxParent, PauseVehicleWaxAmountText, build.WaxKmsLeft);
        ShowLeft(
            PauseVehicleHydrocoatParent,
            PauseVehicleHydrocoatAmountText,
            build.HydroCoatKmsLeft
        );

        static void ShowLeft(GameObject line, Text text, float left)
        {
            line.Active = left > 0.1f;
            text.Content = Distance(left);
        }
    }

    void GoTo(MenusEnum menu)
    {
        Ui.SetLastMenu((int)MenusEnum.PauseMenu);
        Ui.ShowMenuEnum(menu);
    }

    void SetUpright()
    {
        Ui.Pause.Resume();
        Driver.Living()?.ResetCar();
    }

    /// <summary>Restarts the running mission, or else puts the player back at the start, and goes on with the game.</summary>
    internal void AskForRestart()
    {
        bool running = MissionController.Current is { restrictMissionStarts: true };
        Ask(
            running ? "RestartMissionQ" : "RestartLevelQ",
            running ? "StartAgain" : "RestartLevel",
            () =>
            {
                if (MissionController.Current is { restrictMissionStarts: true } missions)
                    missions.RestartMission();
                else
                    Driver.Living()?.RestartCar();
                Ui.Pause.Resume();
            }
        );
    }

    void OnPressedCancelMission() =>
        Ask(
            "CancelMissionQ",
            "CancelMission",
            () =>
            {
                MissionController.Current.Living()?.CancelMission();
                Ui.Pause.Resume();
            }
        );

    void AskForWorkshopAndBack() =>
        Ask(
            "WorkshopAndBackQ",
            "ToWorkshop",
            () =>
            {
                MissionController.Current.Living()?.CancelMission();
                GoTo(MenusEnum.CarModMenu);
                Ui.Workshop.SetUpBeforeRetry();
            }
        );

    /// <summary>Goes to the workshop in the middle of a level.</summary>
    void OnPressedGarage() =>
        Ask(
            "GoToGarageQ",
            "ToWorkshop",
            () =>
            {
                GoTo(MenusEnum.CarModMenu);
                Ui.Workshop.SetUpInGameModding();
            }
        );

    void Ask(string textId, string deed, Action onYes) =>
        Ui.ShowSmallYesNoModalWithGetText(textId, onYes, null, deed);

    public override IEnumerable<string> Looks()
    {
        Dictionary<string, object?> isPrivate = new() { ["C5"] = true };
        ShowRoom(new RoomFigures("Vostrane trail 2026", 10, 184, "South America", isPrivate));
        foreach (GameObject choice in side.Children)
            choice.Active = true;
        legend.Object.Active = true;
        yield return "";
        PlayerList list = others.GetInChildren<PlayerList>(true)!;
        for (int i = 0; i < RoomPlaces.Slots; i++)
        {
            PlayerListEntry entry = list.Add();
            entry.SetName("MudMaster4000Extra2026@", false);
            entry.RefreshMute(i % 3 == 1);
        }
        others.Active = true;
        yield return "Players";
        others.Active = false;
        ShowRoom(null);
        rating.ShowSample();
        place.Least = new Vector2(Broad, BelowRoom);
        map.Pin(0.5f, 0.5f, BelowRoom, BelowRoom);
        yield return "Rating";
    }
}
