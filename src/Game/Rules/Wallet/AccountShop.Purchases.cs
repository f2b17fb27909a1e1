using Vostrane.Backend;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>Buys from the service's catalogues with gold and rare parts, and uses up consumables.</summary>
public sealed partial class AccountShop
{
    /// <summary>
    /// Charges an order to the account; repeated requests charge it only once. The answer is null if it isn't known whether
    /// it was paid.
    /// </summary>
    public void Pay(Order order, Action<bool?> answer)
    {
        (int gold, int parts) =
            order.Currency == Currency.Gold ? (order.Price, 0) : (0, order.Price);
        if (order.Goods is Goods.ShowPlace)
        {
            ItemDraft vehicle = TruckShow.DraftOf(order.Build!);
            client.Ask(
                player => player.EnterShow(order.Number, order.Price, vehicle),
                paid => Hear(paid, answer),
                error => Fail(error, answer)
            );
            return;
        }
        if (order.Goods.InAccount() is not var (catalog, id))
        {
            StartCloudBuyArbitrary(order.Number, parts, gold, answer);
            return;
        }
        if (order.Goods is Goods.StorePack or Goods.StoreVehicle)
        {
            int cents = FindSold(id)?.Prices["RM"] ?? 0;
            client.Ask(
                player => player.BuyOnce(order.Number, catalog, id, "RM", cents),
                paid => Hear(paid, answer),
                error => Fail(error, answer)
            );
            return;
        }
        GameEventLogger.LogApi($"API buying {id} {parts} rp {gold} gd");
        client.Ask(
            player =>
                player.BuyOnce(order.Number, catalog, id, gold > 0 ? "GD" : "RP", order.Price),
            paid => Hear(paid, answer),
            error => Fail(error, answer)
        );
    }

    /// <summary>Takes gold and rare parts from the account, or neither if there are too few.</summary>
    void StartCloudBuyArbitrary(string order, int rpPrice, int goldPrice, Action<bool?> answer)
    {
        GameEventLogger.LogApi($"API buying arbitrary {rpPrice} rp {goldPrice} gd");
        client.Run(
            "spendArbitraryVc",
            new()
            {
                ["tg"] = goldPrice,
                ["tr"] = rpPrice,
                ["order"] = order,
            },
            result => Hear(ServiceAnswer.IsTrue(result, "OperationSuccessful"), answer),
            error => Fail(error, answer)
        );
    }

    /// <summary>Asks whether an order was paid; null if the account doesn't answer.</summary>
    public void AskWhetherPaid(string order, Action<bool?> answer) =>
        client.Ask(
            player => player.HasPaid(order),
            paid => answer(paid),
            error => Fail(error, answer)
        );

    void Hear(bool paid, Action<bool?> answer)
    {
        Log.Detail($"success {paid}");
        answer(paid);
        GetCurrencies();
    }

    static void Fail(BackendError error, Action<bool?> answer)
    {
        BackendClient.OnErrorShared(error);
        answer(null);
    }

    /// <summary>The shop that belongs to the player's account; null while the game has no account.</summary>
    static AccountShop? Current => BackendLogin.Instance.Living()?.Shop;

    /// <summary>How many of a consumable the player has; 0 without an account.</summary>
    public static int GetConsumable(ConsumableType consumableType) =>
        Current?.consumables[(int)consumableType] ?? 0;

    /// <summary>Uses up some of a consumable. The local count drops at once; the next update of the inventory corrects it.</summary>
    public static void ConsumeItem(ConsumableType consumableType, int amount)
    {
        if (Current is not { } shop || amount < 1)
            return;
        shop.consumables[(int)consumableType] -= amount;
        shop.Consume(shop.consumableInstanceIds[(int)consumableType], amount);
    }

    int INitrousBottles.Left => GetConsumable(ConsumableType.Nitrous);

    void INitrousBottles.Use(int bottles) => ConsumeItem(ConsumableType.Nitrous, bottles);

    void Consume(string instance, int amount) =>
        client.Ask(
            player => player.Consume(instance, amount),
            _ => Log.Detail($"consumed {instance}"),
            BackendClient.OnErrorShared
        );
}
