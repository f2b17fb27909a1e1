using static Vostrane.Game.Labels;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Shows the consumable that was just bought, and explains its use.</summary>
sealed class PremiumInfoModal : Screen
{
    readonly ConsumableInfo thing;
    readonly Text itemName;
    readonly Text use;

    public PremiumInfoModal(GameObject root, UIManager ui)
        : base(root, ui)
    {
        GameObject panel = root.AddDialog(T("ItemBought"), "", Room.Medium);
        thing = ConsumableInfo.Add(panel);
        itemName = panel.AddText("", TextStyle.Heading);
        use = panel.AddParagraph("");
        panel.AddOk(ui, root);
    }

    public void Tell(ConsumableType type, int amount)
    {
        thing.Refresh(type, amount);
        itemName.Content = NameOf(type);
        use.Content = ConsumableInfo.UseOf(type);
    }

    /// <summary>Shows the screen with its longest contents, to check that they fit.</summary>
    public override IEnumerable<string> Looks()
    {
        Tell(ConsumableType.LocatorPrecise, 5);
        yield return "";
    }
}
