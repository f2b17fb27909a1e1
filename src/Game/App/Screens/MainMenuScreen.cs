using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The first menu: the yard behind, the ways into the game in front.</summary>
static class MainMenuScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        root.AddTouchArea(ui);
        GameObject side = root.AddSide();
        Text name = side.AddText("VOSTRANE", TextStyle.Display);
        name.Object.Name = "Title";
        side.AddText(T("MainMenuLine"), TextStyle.Body, Tone.Quiet);
        side.AddGap();
        Button drive = Add("Drive", "play", () => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu));
        (drive.Kind, drive.IsFirst) = (ButtonKind.Main, true);
        Add("Garage", "garage", () => Open(ui));
        Add("Settings", "settings", () => ui.ShowMenuEnum(MenusEnum.SettingsMenu));
        Add("DrivingAids", "wheel", () => ui.ShowMenuEnum(MenusEnum.DrivingAssistanceMenu));
        Add("Quit", "", Loop.Quit).Kind = ButtonKind.Plain;

        Button Add(string id, string icon, Action act) => side.AddButton(T(id), act, icon: icon);
    }

    static void Open(UIManager ui)
    {
        ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
        ui.RefreshCarSelectionMenu();
    }
}
