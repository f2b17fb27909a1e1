/*
 * Sells one catalogue bundle for gold. Add builds the row and copies kind, amount and price from
 * the bundle once, so that the button, the question and the order use the same numbers. A click
 * runs PurchaseMyItem, which opens the question; its confirm button runs ConfirmPurchase, which
 * places the order and passes the checkout a callback that logs and announces the purchase.
 */
using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.PremiumConsumable;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>A row of the mechanic's shelf: a kind of consumable, what it does, and a button that buys some for gold.</summary>
sealed class ItemStoreEntry : Component
{
    UIManager ui = null!;
    string bundleId = "";
    int goldPrice;
    int amountInBundle;

    /// <summary>Text that says how many pieces of this consumable the player has; hidden if he has none.</summary>
    Text held = null!;

    Button buy = null!;

    public ConsumableType myType { get; private set; }

    /// <summary>Adds a row for a bundle, with amount and price from the account service's catalogue.</summary>
    public static ItemStoreEntry Add(GameObject parent, CatalogItem bundle, UIManager ui)
    {
        // The first item alone decides the kind, while the amount counts all items, so a bundle
        // must hold at least one item and only one kind: five equal ids give an amount of 5.
        ConsumableType kind = (ConsumableType)GetConsumableId(bundle.Items[0]);
        GameObject board = parent.AddInset();
        board.Get<Box>()!.Surface = Surface.Panel;
        Row row = board.AddRow("Line");
        row.Gap = 20;
        row.Object.AddPicture(PictureOf(kind), Tone.Accent).Square(Room.Tiny);
        Column words = row.Object.AddColumn("Words").Growing();
        words.Gap = 4;
        words.Object.AddText(NameOf(kind), TextStyle.Strong);
        Text use = words.Object.AddText(ConsumableInfo.UseOf(kind), TextStyle.Small, Tone.Quiet);
        use.Wrap = true;
        ItemStoreEntry made = row.Object.Add<ItemStoreEntry>();
        (made.ui, made.myType) = (ui, kind);
        made.held = row.Object.AddText("", TextStyle.Body, Tone.Quiet);
        (made.bundleId, made.amountInBundle) = (bundle.Id, bundle.Items.Count);
        made.goldPrice = bundle.Prices["GD"];
        made.buy = row
            .Object.AddButton(
                T("BuyFor", made.amountInBundle, Amounts.Amount(made.goldPrice, Currency.Gold)),
                made.PurchaseMyItem
            )
            .Wide(Room.Small);
        return made;
    }

    /// <summary>
    /// Add leaves the count empty, so it appears only after this call.
    /// </summary>
    public void Refresh()
    {
        int amount = AccountShop.GetConsumable(myType);
        held.Content = T("YouHave", amount);
        held.Object.Active = amount > 0;
    }

    void PurchaseMyItem()
    {
        if (!ui.Checkout.CanPay(goldPrice, Currency.Gold))
            return;
        // The window is shared, and Ask replaces its texts and the action of its button, so it
        // must run for this row before each opening.
        ui.ScreenOf<PremiumCurrencyConfirmModal>(ModalsEnum.PremiumPurchaseConfirm)
            .Ask(myType, amountInBundle, goldPrice, ConfirmPurchase);
        ui.ShowModalEnum(ModalsEnum.PremiumPurchaseConfirm);
    }

    void ConfirmPurchase()
    {
        // The confirm button runs only this method, so the question has to be closed here.
        ui.HideModalEnum(ModalsEnum.PremiumPurchaseConfirm);
        ui.Checkout.Buy(
            new Order(new Goods.AccountItem("1", bundleId), Currency.Gold, goldPrice),
            () =>
            {
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.MoneySpend,
                    $"Bought item {bundleId} for {goldPrice} gold"
                );
                // Opened before Tell, which starts the two-second countdown that closes the
                // notice.
                ui.ShowModalEnum(ModalsEnum.PremiumInfo);
                ui.ScreenOf<PremiumInfoModal>(ModalsEnum.PremiumInfo).Tell(myType, amountInBundle);
                ui.UISM.Living()?.PlayKaching();
            }
        );
    }
}
