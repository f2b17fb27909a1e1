using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The menu in which the player chooses a level, by day or by night.</summary>
sealed class LevelSelectionScreen : Screen
{
    readonly Text with;

    /// <summary>Says that races and derbies take place by day; shown while the player wants to drive by night.</summary>
    readonly Text byDay;

    /// <summary>The levels' pictures, and the colour that turns them into moonlit ones when the player wants to drive by night.</summary>
    readonly List<Picture> pictures = [];
    static readonly Color moonlight = new(0.30f, 0.40f, 0.66f);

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
        Row choice = page.AddRow("Light");
        choice.Gap = 24;
        Tabs light = choice.Object.AddTabs(T("ByDay"), T("Night"));
        byDay = choice.Object.AddText("", TextStyle.Body, Tone.Quiet).Growing();
        light.Value = Session.Current.night ? 1 : 0;
        light.Changed += tab =>
        {
            Session.Current.DriveBy(tab == 1);
            LightPictures();
        };
        Button[] levels = page.AddLevels(ui.Travel.LoadLevel);
        levels[0].IsFirst = true;
        foreach (Button card in levels)
            pictures.AddRange(card.Object.GetAllInChildren<Picture>(true));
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

    public override void Refresh()
    {
        with.Content = T("DriveWith", VehicleNames.Selected);
        LightPictures();
    }

    void LightPictures()
    {
        byDay.Content = Session.Current.night ? T("RacesByDay") : "";
        foreach (Picture picture in pictures)
            picture.Tint = Session.Current.night ? moonlight : Color.White;
    }

    public override IEnumerable<string> Looks()
    {
        yield return "";
        byDay.Content = T("RacesByDay");
        yield return "ByNight";
    }
}
