/*
 * Builds the page that offers each level as a card: a click passes the level's number to
 * UIManager, while the night toggle writes straight to GameStateManager.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Chooses where to drive, by day or by night.</summary>
static class LevelSelectionScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        // The way back is worked out at the click, not when the page is built; a negative
        // lastMenu, such as -1, becomes menu 0.
        GameObject page = root.AddPage(
            T("ChooseLevel"),
            () => ui.ShowMenuEnum((MenusEnum)Math.Max(0, ui.lastMenu))
        );
        page.AddSpace();
        Row cards = page.AddRow("Levels");
        cards.Gap = 24;
        Add(1, "Forest");
        Add(2, "Desert");
        Row foot = page.AddRow("Foot");
        foot.Object.AddToggle(
            T("Night"),
            GameStateManager.Instance.night,
            static on => GameStateManager.Instance.night = on
        );
        page.AddSpace();

        // One name yields three keys: "Forest" gives the picture Interface/LevelForest and the
        // labels LevelForest and LevelForestLine.
        void Add(int level, string name) =>
            cards
                .Object.AddCard(
                    LoadingScreen.Picture($"Interface/Level{name}"),
                    T("Level" + name),
                    T($"Level{name}Line"),
                    () => ui.LoadLevel(level)
                )
                .Wide(Room.Large);
    }
}
