using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Chooses where to drive, by day or by night.</summary>
static class LevelSelectionScreen
{
    internal static readonly (int Level, string Name)[] Levels = [(1, "Forest"), (2, "Desert")];

    public static void Build(GameObject root, UIManager ui)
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
        AddLevels(root, page);
        Row foot = page.AddRow("Foot");
        Text with = foot.Object.AddText("", TextStyle.Body, Tone.Quiet).Growing();
        with.Object.Add<WhenShown>().Act = () =>
            with.Content = T("DriveWith", VehicleNames.Selected);
        Toggle night = foot.Object.AddToggle(
            T("Night"),
            GameStateManager.Instance.night,
            static on => GameStateManager.Instance.night = on
        );
        ui.NightCheckboxToDisable = night.Object;
        root.Add<WhenShown>().Act = () => ui.ShowHideWorldSpaceCanvas(true);
        root.AddBalances(ui);
        root.AddMenuKeys();
    }

    /// <summary>A card for each level, in the order of the list.</summary>
    internal static Button[] AddLevels(GameObject root, GameObject page)
    {
        LevelLoadRelay relay = root.Add<LevelLoadRelay>();
        Row cards = page.AddRow("Levels").Growing();
        (cards.Gap, cards.Across) = (24, Align.Stretch);
        return
        [
            .. Levels.Select(level =>
                cards
                    .Object.AddCard(
                        LoadingScreen.Picture($"Interface/Level{level.Name}"),
                        T("Level" + level.Name),
                        T($"Level{level.Name}Line"),
                        () => relay.LoadLevel(level.Level)
                    )
                    .Growing()
            ),
        ];
    }
}
