namespace Vostrane.Backend;

/// <summary>Orders have numbers, so that whoever missed an answer can ask again without paying twice.</summary>
public sealed partial class PlayerAccount
{
    /// <summary>Far more than a game can leave open.</summary>
    const int OrdersKept = 100;

    public bool HasPaid(string order) => data.PaidOrders.Contains(order);

    /// <summary>Buys an item for an order. A box is opened at once: what it held lies in the inventory.</summary>
    public bool BuyOnce(string order, string catalog, string id, string currency, int price) =>
        PayOnce(
            order,
            () =>
            {
                InventoryItem bought = Buy(catalog, id, currency, price);
                if (bought.RemainingUses > 0 && Rules.Find(catalog, id)!.Items.Count > 0)
                    Consume(bought.InstanceId, 1);
                return true;
            }
        );

    /// <summary>
    /// Pays, unless the order is paid already. The disk knows of it before the game does: the game hands over the goods
    /// as soon as it hears the answer.
    /// </summary>
    bool PayOnce(string order, Func<bool> pay)
    {
        if (HasPaid(order))
            return true;
        // The game would only hear of it at its next start, and the player has turned away.
        if (service.IsClosing)
            throw new BackendException("Nobody would hand over the goods");
        if (!pay())
            return false;
        if (order == "")
            return true;
        data.PaidOrders.Add(order);
        if (data.PaidOrders.Count > OrdersKept)
            data.PaidOrders.RemoveAt(0);
        Changed();
        service.SaveNow();
        return true;
    }
}
