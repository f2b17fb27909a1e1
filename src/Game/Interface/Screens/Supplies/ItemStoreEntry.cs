using Vostrane.Backend;
using static Vostrane.Game.PremiumConsumable;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>A card that sells a bundle of one kind of thing for gold.</summary>
public sealed class ItemStoreEntry : Component
{
    public ConsumableType myType;
    string bundleId = "";
    public int goldPrice;
    public int amountInBundle;

    /// <summary>Says how many the player has.</summary>
    public Text Held = null!;
    int held = -1;

    /// <summary>Takes what it sells from the account's catalogue.</summary>
    public void Take(CatalogItem bundle)
    {
        myType = (ConsumableType)GetConsumableId(bundle.Items[0]);
        (bundleId, amountInBundle) = (bundle.Id, bundle.Items.Count);
        goldPrice = bundle.Prices["GD"];
    }

    protected override void OnFrame()
    {
        int now = BackendLogin.GetConsumable(myType);
        if (now != held)
            Held.Content = Labels.T("YouHave", held = now);
    }

    public void PurchaseMyItem()
    {
        if (UIManager.GetInstance() is not { } ui || !ui.Checkout.CanPay(goldPrice, Currency.Gold))
            return;
        ui.ShowModalEnum(ModalsEnum.PremiumPurchaseConfirm);
        ui.Modal(ModalsEnum.PremiumPurchaseConfirm)
            .GetInChildren<PremiumCurrencyConfirmModal>(true)!
            .Refresh(myType, amountInBundle, goldPrice, ConfirmPurchase);
    }

    void ConfirmPurchase()
    {
        ShowHideModalS(ModalsEnum.PremiumPurchaseConfirm, false);
        UIManager ui = UIManager.GetInstance()!;
        ui.Checkout.Buy(
            new Order(new Goods.AccountItem("1", bundleId), Currency.Gold, goldPrice),
            () =>
            {
                GameEventLogger.LogEvent(
                    GameEventLogger.eventType.MoneySpend,
                    $"Bought item {bundleId} for {goldPrice} gold"
                );
                ui.ShowModalEnum(ModalsEnum.PremiumInfo);
                ui.UISM.Living()?.PlayKaching();
            }
        );
    }
}
