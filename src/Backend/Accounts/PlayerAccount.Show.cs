using System.Globalization;

namespace Vostrane.Backend;

/// <summary>Places in the weekly show of players' vehicles.</summary>
public sealed partial class PlayerAccount
{
    public async Task<bool> EnterShow(string order, int price, ItemDraft vehicle)
    {
        if (!SafeName().IsMatch(order))
            throw new BackendException($"No order has the number \"{order}\"");
        if (!data.PaidOrders.Contains(order))
        {
            int asked = PriceOfPlace;
            if (price != asked)
                throw new BackendException($"A place costs {asked} gold, not {price}");
            if (Balance("GD") < price)
                return false;
            await host.ShowEntries.Prepare(data.Id, order, vehicle);
            // The payment and what is left to do are stored together.
            await PayOnce(
                order,
                () =>
                {
                    if (!TrySpend(price, 0))
                        return false;
                    data.OpenEntry = order;
                    return true;
                }
            );
        }
        await FinishEntry();
        return true;
    }

    int PriceOfPlace
    {
        get
        {
            IReadOnlyDictionary<string, string> told = Rules.TitleDataOn(Now);
            return
                bool.TryParse(told.GetValueOrDefault("CarShowFreeMode"), out bool isFree) && isFree
                ? 0
                : int.Parse(
                    told.GetValueOrDefault("CarShowEntryPriceGold", "0"),
                    CultureInfo.InvariantCulture
                );
        }
    }

    /// <summary>Shows the vehicle whose place is paid for. The host also calls it when it opens the account.</summary>
    public async Task FinishEntry()
    {
        if (data.OpenEntry == "")
            return;
        await host.ShowEntries.Show(data.Id, data.OpenEntry);
        data.OpenEntry = "";
        Changed();
    }
}
