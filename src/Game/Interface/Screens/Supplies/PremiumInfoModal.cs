using System.Collections;
using static Vostrane.Game.Labels;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Shows for a moment which consumable was just bought. It closes by itself and blocks no clicks.</summary>
sealed class PremiumInfoModal : Screen
{
    const float Seconds = 2;

    readonly ConsumableInfo thing;
    readonly Text itemName;
    Routine? closing;

    public PremiumInfoModal(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.Add<CanvasGroup>().BlocksTouches = false;
        Row notice = root.AddRow("Notice");
        notice.Padding = new Vector2(24, 10);
        notice.Object.Add<Box>().Surface = Surface.Panel;
        notice.Object.Get<RectArea>()!.Pin(0.5f, 0, down: 16);
        thing = ConsumableInfo.Add(notice.Object);
        itemName = notice.Object.AddText("", TextStyle.Heading);
    }

    /// <summary>Shows what was bought. The screen must be open already.</summary>
    public void Tell(ConsumableType type, int amount)
    {
        thing.Refresh(type, amount);
        itemName.Content = $"{NameOf(type)}: {T("ItemBought")}";
        itemName.StopRoutine(closing);
        closing = itemName.StartRoutine(Close());
    }

    IEnumerator Close()
    {
        yield return Wait.RealSeconds(Seconds);
        Ui.HideModalEnum(UIManager.ModalsEnum.PremiumInfo);
    }

    /// <summary>Shows the screen with its longest contents, to check that they fit.</summary>
    public override IEnumerable<string> Looks()
    {
        Tell(ConsumableType.LocatorPrecise, 5);
        yield return "";
    }
}
