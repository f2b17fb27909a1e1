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
        Tabs light = page.AddTabs(T("ByDay"), T("Night"));
        light.Value = Session.Current.night ? 1 : 0;
        light.Changed += static tab => Session.Current.DriveBy(tab == 1);
        page.AddLevels(ui.Travel.LoadLevel)[0].IsFirst = true;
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
        root.AddMenuKeys(steps: "DayOrNight");
    }

    public override void Refresh() => with.Content = T("DriveWith", VehicleNames.Selected);
}
