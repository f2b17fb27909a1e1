using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The first menu: the yard behind, the ways into the game in front.</summary>
static class MainMenuScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        TouchpadUiFinder.AddTo(root);
        GameObject side = root.AddSide();
        side.AddText("VOSTRANE", TextStyle.Display).Object.Name = "Title";
        Text vehicle = side.AddText("", TextStyle.Body, Tone.Accent);
        root.Add<WhenShown>().Act = () => vehicle.Content = T("DriveWith", VehicleNames.Selected);
        side.AddGap();
        Add("Drive", "play", () => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu), ButtonKind.Main);
        Add("Missions", "flag", () => ui.ShowMenuEnum(MenusEnum.MainMenuMissionSelect));
        Add("Multiplayer", "people", () => ui.PrepMultiplayer(true))
            .Object.Add<MultiplayerButton>();
        Add("Garage", "garage", ui.EnterGarage);
        Add("Dealership", "cart", () => ui.ShowMenuEnum(MenusEnum.VehicleShopCategories));
        UpdateButtonEnabler account = root.Add<UpdateButtonEnabler>();
        account.GoldButton = Add(
            "Supplies",
            "supplies",
            () => ui.ShowMenuEnum(MenusEnum.CashShopMenu)
        );
        Add("Settings", "settings", () => ui.ShowMenuEnum(MenusEnum.SettingsMenu));
        ui.MarkAsNew(
            Add("DrivingAids", "wheel", () => ui.ShowMenuEnum(MenusEnum.DrivingAssistanceMenu))
        );
        LightmapToggler? light = null;
        Button time = Add("DayOrNight", "lights", () => light!.ToggleLightmap());
        light = time.Object.Add<LightmapToggler>();
        ui.FacebookMainMenuButton = Add("Facebook", "people", () => Links.Open("Facebook")).Object;
        ui.FacebookMainMenuGroupButton = Add(
            "FacebookGroup",
            "people",
            () => Links.Open("FacebookGroup")
        ).Object;
        ui.ShowHideFacebook(ui.shouldFacebookButtonBeEnabled);
        account.UpdateButton = Add("updateAvailable", "star", account.OpenGamePage);
        Row last = side.AddRow("Last");
        last.Object.AddItem(T("Quit"), "leave", Loop.Quit).Growing();
        last.Object.AddButton(
            "",
            () => ui.ShowMenuEnum(MenusEnum.InstructionsMenu),
            ButtonKind.Plain,
            "info"
        );
        Text build = root.AddText("", TextStyle.Caption, Tone.Quiet);
        build.Area.Pin(0, 1, right: 72, down: -24);
        build.Object.Add<AppBuildTextSetter>();
        Row today = root.AddRow("Today");
        today.Get<RectArea>()!.Pin(1, 1, right: -56, down: -72);
        GoalScreen.AddButton(today.Object, ui);
        DailyScreen.AddButton(today.Object, ui);
        root.AddBalances(ui);
        root.AddMenuKeys(false);

        Button Add(string id, string icon, Action act, ButtonKind kind = ButtonKind.Item) =>
            side.AddItem(T(id), icon, act, kind);
    }
}
