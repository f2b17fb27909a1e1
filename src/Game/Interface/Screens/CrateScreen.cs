using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>A panel beside the road that tells what was in a crate, and goes by itself. The keys go on driving.</summary>
static class CrateScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        CanvasGroup group = root.Add<CanvasGroup>();
        (group.TakesKeys, group.BlocksTouches) = (false, false);
        GameObject window = root.AddPanel();
        window.Get<RectArea>()!.Pin(0, 0.45f, right: 24).Wide(Room.Medium);
        window.Add<Appear>().From = new Vector2(-60, 0);
        CrateRewardModal modal = root.Add<CrateRewardModal>();
        modal.messageText = window.AddText("", TextStyle.Heading);
        (modal.PointsParent, modal.ptsAmount) = AddLine(window, CurrencySprites.points);
        (modal.GoldParent, modal.goldAmount) = AddLine(window, CurrencySprites.gold);
        (modal.PartsParent, modal.rpAmount) = AddLine(window, CurrencySprites.rareParts);
        modal.Items = window.AddColumn("Items").Object;
        modal.Leave = () => ui.Leave(root);
    }

    /// <summary>With the longest contents, for pictures of the screens.</summary>
    public static void ShowSample(UIManager ui) =>
        ui.Modals[(int)UIManager.ModalsEnum.CrateFoundModal]!
            .Get<CrateRewardModal>()!
            .PrepRewardModal(
                Crate.Rarity.Halloween,
                12_000,
                24,
                4,
                ["LocatorPrecise", "WinchAnchor"],
                [12, 2]
            );

    static (GameObject Line, Text Amount) AddLine(GameObject window, string sprite)
    {
        Row line = window.AddRow("Line");
        line.Object.AddText(sprite, TextStyle.Heading);
        return (line.Object, line.Object.AddText("", TextStyle.Heading));
    }
}
