using System.Globalization;

namespace Vostrane.Backend;

/// <summary>Entering the player's vehicles in the weekly show, and paying for their places.</summary>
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
            // Paying and setting OpenEntry are one step, stored together. So after a crash the service still knows that the
            // vehicle is paid for, and can show it.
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

    /// <summary>
    /// Enters a vehicle in the weekly show after its place was paid for. Also called when the account is opened, in case the
    /// game crashed between payment and entry.
    /// </summary>
    public async Task FinishEntry()
    {
        if (data.OpenEntry == "")
            return;
        await host.ShowEntries.Show(data.Id, data.OpenEntry);
        data.OpenEntry = "";
        Changed();
    }
}
