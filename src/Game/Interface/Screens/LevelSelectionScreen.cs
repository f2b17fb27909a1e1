using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Chooses where to drive, by day or by night.</summary>
static class LevelSelectionScreen
{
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
        ui.Travel.NightCheckboxToDisable = night.Object;
        root.Add<WhenShown>().Act = () => ui.Travel.ShowHideWorldSpaceCanvas(true);
        root.AddBalances(ui);
        root.AddMenuKeys();
    }

    const int MostInARow = 4;

    /// <summary>A card for each level, in the order of the list.</summary>
    internal static Button[] AddLevels(GameObject root, GameObject page)
    {
        LevelLoadRelay relay = root.Add<LevelLoadRelay>();
        Column rows = page.AddColumn("Levels").Growing();
        rows.Gap = 24;
        int count = LevelList.Levels.Count;
        // Eight stand in two rows of four, five in three and two.
        int inARow = (count - 1) / ((count - 1) / MostInARow + 1) + 1;
        return [.. LevelList.Levels.Chunk(inARow).SelectMany(AddCards)];

        Button[] AddCards(LevelTraits[] levels)
        {
            Row cards = rows.Object.AddRow("Cards").Growing();
            (cards.Gap, cards.Across) = (24, Align.Stretch);
            return
            [
                .. levels.Select(level =>
                    cards
                        .Object.AddCard(
                            LoadingScreen.Picture($"Interface/Level{level.Folder}"),
                            T("Level" + level.Folder),
                            T($"Level{level.Folder}Line"),
                            () => relay.LoadLevel(level.Number)
                        )
                        .Growing()
                ),
            ];
        }
    }
}
