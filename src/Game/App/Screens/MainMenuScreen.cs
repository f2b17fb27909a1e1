using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The first menu: the yard behind, the ways into the game in front.</summary>
static class MainMenuScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        root.AddTouchArea(ui);
        Column column = root.AddColumn("Menu");
        column.Get<RectArea>()!.Pin(0, 0.5f, right: 96);
        column.Gap = 14;
        column.Object.AddText("VOSTRANE", TextStyle.Title);
        column.Object.AddText(T("MainMenuLine"), TextStyle.Body, Tone.Quiet);
        column
            .Object.AddButton(
                T("Drive"),
                () => ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu),
                ButtonKind.Main,
                "map"
            )
            .Wide(Room.Medium);
        column.Object.AddButton(T("Garage"), () => Open(ui), icon: "garage").Wide(Room.Medium);
        column
            .Object.AddButton(
                T("Settings"),
                () => ui.ShowMenuEnum(MenusEnum.SettingsMenu),
                icon: "settings"
            )
            .Wide(Room.Medium);
        column.Object.AddButton(T("Quit"), Loop.Quit, ButtonKind.Plain).Wide(Room.Medium);
    }

    static void Open(UIManager ui)
    {
        ui.ShowMenuEnum(MenusEnum.CarSelectionMenu);
        ui.RefreshCarSelectionMenu();
    }
}
