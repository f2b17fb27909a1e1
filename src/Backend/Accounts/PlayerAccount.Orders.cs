namespace Vostrane.Backend;

/// <summary>
/// Orders and their payment. Each order has a number, so that a game that missed the answer can ask again without paying
/// twice.
/// </summary>
public sealed partial class PlayerAccount
{
    /// <summary>
    /// How many paid orders are remembered, to recognise repeated requests. A game never waits for the answers to so many
    /// orders at once.
    /// </summary>
    const int OrdersKept = 100;
    const int LongestOrder = 60;

    public Task<bool> HasPaid(string order) => Task.FromResult(data.PaidOrders.Contains(order));

    public Task<bool> BuyOnce(
        string order,
        string catalog,
        string id,
        string currency,
        int price
    ) =>
        PayOnce(
            order,
            () =>
            {
                AccountData.Held bought = Buy(catalog, id, currency, price);
                if (bought.Uses > 0 && Rules.Find(catalog, id) is { IsBox: true })
                    Use(bought, 1);
                return true;
            }
        );

    /// <summary>
    /// Pays for an order, unless it is already paid. The payment is stored before the game gets the answer, because the game
    /// then hands over the goods at once.
    /// </summary>
    async Task<bool> PayOnce(string order, Func<bool> pay)
    {
        if (order.Length > LongestOrder)
            throw new BackendException("No order has such a long number");
        if (data.PaidOrders.Contains(order))
            return true;
        host.AllowCharge();
        if (!pay())
            return false;
        if (order == "")
            return true;
        data.PaidOrders.Add(order);
        if (data.PaidOrders.Count > OrdersKept)
            data.PaidOrders.RemoveAt(0);
        Changed();
        await host.Store();
        return true;
    }
}
