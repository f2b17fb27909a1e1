using Vostrane.Backend;
using static Vostrane.Game.Labels;
using static Vostrane.Game.PremiumConsumable;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>A card that sells a bundle of one kind of consumable for gold.</summary>
sealed class ItemStoreEntry : Component
{
    UIManager ui = null!;
    string bundleId = "";
    int goldPrice;
    int amountInBundle;

    /// <summary>Text that says how many pieces of this consumable the player has.</summary>
    Text held = null!;

    Button buy = null!;

    public ConsumableType myType { get; private set; }

    /// <summary>Adds a card for a bundle, with amount and price from the account service's catalogue.</summary>
    public static ItemStoreEntry Add(GameObject parent, CatalogItem bundle, UIManager ui)
    {
        ConsumableType kind = (ConsumableType)GetConsumableId(bundle.Items[0]);
        GameObject card = parent.AddSupplies(
            PictureOf(kind),
            colors[(int)kind],
            NameOf(kind),
            out Text held
        );
        ItemStoreEntry made = card.Add<ItemStoreEntry>();
        (made.ui, made.held, made.myType) = (ui, held, kind);
        (made.bundleId, made.amountInBundle) = (bundle.Id, bundle.Items.Count);
        made.goldPrice = bundle.Prices["GD"];
        card.AddParagraph(ConsumableInfo.UseOf(kind));
        card.AddSpace();
        made.buy = card.AddButton(
            T("BuyFor", made.amountInBundle, $"{made.goldPrice} {CurrencySprites.gold}"),
            made.PurchaseMyItem
        );
        return made;
    }

    public void Refresh()
    {
        held.Content = T("YouHave", AccountShop.GetConsumable(myType));
        buy.Kind = Amounts.KindFor(goldPrice, Currency.Gold);
    }

    void PurchaseMyItem()
    {
        if (!ui.Checkout.CanPay(goldPrice, Currency.Gold))
            return;
        ui.ScreenOf<PremiumCurrencyConfirmModal>(ModalsEnum.PremiumPurchaseConfirm)
            .Ask(myType, amountInBundle, goldPrice, ConfirmPurchase);
        ui.ShowModalEnum(ModalsEnum.PremiumPurchaseConfirm);
    }

    void ConfirmPurchase()
    {
        ui.HideModalEnum(ModalsEnum.PremiumPurchaseConfirm);
        ui.Checkout.Buy(
            new Order(new Goods.AccountItem("1", bundleId), Currency.Gold, goldPrice),
            () =>
            {
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.MoneySpend,
                    $"Bought item {bundleId} for {goldPrice} gold"
                );
                ui.ShowModalEnum(ModalsEnum.PremiumInfo);
                ui.ScreenOf<PremiumInfoModal>(ModalsEnum.PremiumInfo).Tell(myType, amountInBundle);
                ui.UISM.Living()?.PlayKaching();
            }
        );
    }
}
