/*
 * Builds the first menu as a column of items whose actions mostly ask UIManager for another menu.
 * The local Add gives them one form and returns the button, so that a component can be hung on it.
 */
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
        side.AddText(T("MainMenuLine"), TextStyle.Body, Tone.Accent);
        side.AddGap();
        Add("Drive", "play", () => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu), ButtonKind.Main);
        Add("Garage", "garage", () => Open(ui));
        Add("Settings", "settings", () => ui.ShowMenuEnum(MenusEnum.SettingsMenu));
        Add("DrivingAids", "wheel", () => ui.ShowMenuEnum(MenusEnum.DrivingAssistanceMenu));
        // The click action needs the toggler, and the toggler needs the button to sit on. The
        // variable therefore starts as null and is filled right after the button is made, before a
        // click can read it.
        LightmapToggler? light = null;
        Button time = Add("DayOrNight", "lights", () => light!.ToggleLightmap());
        light = time.Object.Add<LightmapToggler>();
        Add("Quit", "leave", Loop.Quit);
        side.AddText("", TextStyle.Caption, Tone.Quiet).Object.Add<AppBuildTextSetter>();
        root.AddMenuKeys(false);

        Button Add(string id, string icon, Action act, ButtonKind kind = ButtonKind.Item) =>
            side.AddItem(T(id), icon, act, kind);
    }

    /// <summary>
    /// The car menu is shown first and refreshed afterwards; keep both calls together when opening
    /// it from here.
    /// </summary>
    static void Open(UIManager ui)
    {
        ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
        ui.RefreshCarSelectionMenu();
    }
}
