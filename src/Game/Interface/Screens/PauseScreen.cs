using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Halts the drive, with the scene beside it: on, back to the start, settings, home.</summary>
static class PauseScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        PauseMenuRelay relay = root.Add<PauseMenuRelay>();
        GameObject side = root.AddSide();
        side.AddText(T("Paused"), TextStyle.Title);
        Text vehicle = side.AddText("", TextStyle.Body, Tone.Accent);
        side.AddGap();
        Button resume = Add("Resume", "play", ui.Resume, ButtonKind.Main);
        resume.IsBack = true;
        root.Add<WhenShown>().Act = () =>
        {
            vehicle.Content = VehicleNames.Driven;
            // Back from a page of this menu, the hand is still at the way to that page.
            resume.IsFirst = ui.currentMenu == (int)MenusEnum.InGameUI;
        };
        Add("SetUpright", "reset", () => SetUpright(ui));
        Add("RestartLevel", "restart", relay.OnPressedRestartMission);
        relay.PauseRepairButton = Add("Repair", "wrench", relay.Repair).Object;
        relay.PauseWashButton = Add("FieldWash", "wash", ui.FieldWashVehicle).Object;
        ui.PauseMenuCancelMissionButton = Add(
            "CancelMission",
            "flag",
            relay.OnPressedCancelMission
        ).Object;
        ui.PauseMenuSelectMissionButton = Add(
            "SelectMission",
            "map",
            () => Open(MenusEnum.MissionSelectionMenu)
        ).Object;
        ui.PauseMenuSwitchVehicleButton = Add(
            "SwitchVehicle",
            "truck",
            () => ui.ShowModalEnum(ModalsEnum.SwapVehicleModal)
        ).Object;
        ui.PauseMenuGarageButton = Add("Garage", "garage", relay.OnPressedGarage).Object;
        GameObject? others = null;
        GameObject players = Add(
            "RoomPlayers",
            "people",
            () => others!.Active = !others.Active
        ).Object;
        Add("DrivingAids", "wheel", () => Open(MenusEnum.DrivingAssistanceMenu));
        Add("ControlsTitle", "keyboard", ui.ShowControlsModalWithOutCheck);
        Add("Settings", "settings", () => Open(MenusEnum.SettingsMenu));
        ui.PauseMenuHomeButton = Add("GoHome", "home", ui.ShowPauseMenuHomeYesNoModal).Object;
        ItemAmountShower.Add(root, true).Get<RectArea>()!.Pin(0.4f, 0.5f);
        AddRoom(root, ui);
        const float map = 560;
        GameObject picture = new("Map", root);
        picture.Add<RectArea>().Pin(1, 0.5f, map, map, -56);
        MiniMap.Add(picture, true);
        others = AddPlayers(root, map);
        MultiplayerOnlyChecker checker = root.Add<MultiplayerOnlyChecker>();
        checker.OnlineOnlyObjects = [players];
        root.Add<WhenShown>().Act = () => others.Active = false;
        Column view = root.AddColumn("View");
        view.Get<RectArea>()!.Pin(1, 0.5f, map, right: -56, down: map / 2 + 56);
        view.Object.Add<Box>().Surface = Surface.Shade;
        ui.camDistanceSlider = view.Object.AddSlider(
            T("CameraDistance"),
            0.6f,
            1.8f,
            1,
            ui.SetCameraDistance,
            static v => FormattableString.Invariant($"{v:0.0} x")
        );
        relay.PauseVehicleWaxAmountText = AddLine(view, "Wax");
        relay.PauseVehicleWaxParent = relay.PauseVehicleWaxAmountText.Object.Parent;
        relay.PauseVehicleHydrocoatAmountText = AddLine(view, "HydroCoat");
        relay.PauseVehicleHydrocoatParent = relay.PauseVehicleHydrocoatAmountText.Object.Parent;
        root.AddMenuKeys();

        Button Add(string id, string icon, Action? act, ButtonKind kind = ButtonKind.Item) =>
            side.AddItem(T(id), icon, act, kind);

        void Open(MenusEnum menu)
        {
            ui.SetLastMenu((int)MenusEnum.PauseMenu);
            ui.ShowMenuEnum(menu);
        }
    }

    /// <summary>A figure that lines up with the slider above it.</summary>
    static Text AddLine(Column below, string id)
    {
        Text figure = below.Object.AddFact(T(id), "");
        figure.Object.Parent!.Get<Row>()!.Padding = new Vector2(20, 6);
        return figure;
    }

    /// <summary>The menu in a room, with the map and with a full list of players.</summary>
    internal static IEnumerable<string> Looks(UIManager ui)
    {
        yield return "";
        PlayerList list = ui.Menus[(int)MenusEnum.PauseMenu]!.GetInChildren<PlayerList>(true)!;
        for (int i = 0; i < MultiplayerManager.Slots; i++)
        {
            PlayerListEntry entry = list.Add();
            entry.SetName("MudMaster4000Extra2026@", false);
            entry.RefreshMute(i % 3 == 1);
        }
        list.GetInParents<ScrollView>(true)!.Object.Parent!.Active = true;
        yield return "Players";
    }

    /// <summary>Everybody in the room, in the map's place.</summary>
    static GameObject AddPlayers(GameObject root, float side)
    {
        GameObject panel = root.AddPanel(T("RoomPlayers"));
        RectArea area = panel.Get<RectArea>()!;
        area.Pin(1, 0.5f, side, side, -56);
        panel.AddToggle(
            T("ShowNames"),
            MultiplayerManager.instance is not { showNames: false },
            static on => MultiplayerManager.instance.showNames = on
        );
        panel.AddScroll().Add<PlayerList>();
        panel.Active = false;
        return panel;
    }

    static void AddRoom(GameObject root, UIManager ui)
    {
        GameObject room = root.AddPanel();
        room.Get<RectArea>()!.Pin(1, 0, right: -56, down: 32);
        ui.PauseMenuMpParent = room;
        ui.PauseMenuRoomName = room.AddText("", TextStyle.Strong);
        ui.PauseMenuRoomPrivate = room.AddText("", TextStyle.Small);
        Row figures = room.AddRow("Figures");
        figures.Gap = 24;
        ui.PausePlayersInRoom = figures.Object.AddText("", TextStyle.Small);
        ui.PausePing = figures.Object.AddText("", TextStyle.Small);
        ui.PauseRegionText = figures.Object.AddText("", TextStyle.Small);
    }

    static void SetUpright(UIManager ui)
    {
        ui.Resume();
        if (GameObject.FindFirst<StartGame>()?.selectedMobileCarController is MobileCarController c)
            c.ResetCar();
    }
}
