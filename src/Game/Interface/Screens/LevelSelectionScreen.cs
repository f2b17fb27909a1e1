using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The menu in which the player chooses a level, by day or by night.</summary>
sealed class LevelSelectionScreen : Screen
{
    readonly Text with;

    public LevelSelectionScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(
            T("ChooseLevel"),
            () =>
                ui.ShowMenuEnum(
                    ui.lastMenu == (int)MenusEnum.CarSelectionMenu
                        ? MenusEnum.CarSelectionMenu
                        : MenusEnum.MainMenu
                )
        );
        page.AddLevels(ui.Travel.LoadLevel);
        Row foot = page.AddRow("Foot");
        with = foot.Object.AddText("", TextStyle.Body, Tone.Quiet).Growing();
        foot.Object.AddButton(
            T("PlayersLevels"),
            () => ui.ShowModalEnum(ModalsEnum.CustomLevelRepository),
            icon: "globe"
        );
        foot.Object.AddButton(
            T("MakeLevels"),
            () => ui.ShowModalEnum(ModalsEnum.CustomLocalLevelSelection),
            icon: "wrench"
        );
        foot.Object.AddToggle(
            T("Night"),
            Session.Current.night,
            static on => Session.Current.DriveBy(on)
        );
        root.AddMenuKeys();
    }

    public override void Refresh() => with.Content = T("DriveWith", VehicleNames.Selected);
}
