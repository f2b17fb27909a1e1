/*
 * Keeps the player's balances and held items, both stored in the account data. Buy checks an order
 * against the catalogue, takes payment through TrySpend and hands over the goods through Give,
 * which rewards and gifts also use. Earn is the one place here that alters a balance, and Use
 * takes uses off a held item. Each of these reports its change through Changed.
 */
namespace Vostrane.Backend;

/// <summary>Purchases and items: a player can only buy what he can pay for, and only use what he has.</summary>
public sealed partial class PlayerAccount
{
    public Task<IReadOnlyList<CatalogItem>> Catalog(string name) =>
        Task.FromResult<IReadOnlyList<CatalogItem>>([
            .. Rules.Items.Where(item => item.Catalog == name),
        ]);

    public Task<Inventory> Inventory() =>
        Task.FromResult<Inventory>(
            new([.. data.Items.Select(Shown)], new Dictionary<string, int>(data.Balances))
        );

    InventoryItem Shown(AccountData.Held held) =>
        new(held.Instance, held.Item, held.Catalog, NameOf(held), held.Uses);

    string NameOf(AccountData.Held held) => Rules.Find(held.Catalog, held.Item)?.Name ?? held.Item;

    int Balance(string currency) => data.Balances.GetValueOrDefault(currency);

    internal void Earn(string currency, int amount)
    {
        // The sum is made in long, so a balance near the limit stops at 2,147,483,647 instead of
        // wrapping to a negative one. There is no lower limit: whoever passes a negative amount
        // must check the balance first, as TrySpend does.
        data.Balances[currency] = (int)Math.Min(int.MaxValue, (long)Balance(currency) + amount);
        Changed();
    }

    /// <summary>Spends gold and rare parts together; if either isn't enough, neither is spent.</summary>
    bool TrySpend(int gold, int parts)
    {
        // A negative price would pass the balance check below and then add money.
        if (gold < 0 || parts < 0)
            throw new BackendException("A price is never less than nothing");
        if (Balance("GD") < gold || Balance("RP") < parts)
            return false;
        Earn("GD", -gold);
        Earn("RP", -parts);
        return true;
    }

    AccountData.Held Buy(string catalog, string id, string currency, int price)
    {
        if (Rules.Find(catalog, id) is not { } item)
            throw new BackendException($"There is no {id} in catalogue {catalog}");
        // RM counts only where the host trusts the store. It has no balance here, so TrySpend is
        // later asked for 0 and 0 and succeeds.
        bool isSold = currency is "GD" or "RP" || currency == "RM" && host.TrustsStore;
        if (!isSold || !item.Prices.TryGetValue(currency, out int asked))
            throw new BackendException($"{id} isn't sold for {currency}");
        if (asked != price)
            throw new BackendException($"{id} costs {asked} {currency}, not {price}");
        // Only a plain item is limited to one; boxes and items with uses can be bought repeatedly.
        if (item.Uses == 0 && item.Items.Count == 0 && Has(item))
            throw new BackendException($"The player has {id} already");
        // Payment comes after all the checks, so a refused purchase costs nothing.
        if (!TrySpend(currency == "GD" ? price : 0, currency == "RP" ? price : 0))
            throw new BackendException($"Not enough {currency}");
        return Give(item);
    }

    bool Has(CatalogItem item) =>
        data.Items.Exists(held => held.Catalog == item.Catalog && held.Item == item.Id);

    /// <summary>Puts an item into the inventory, with its contents if it is a box.</summary>
    AccountData.Held Give(CatalogItem item)
    {
        foreach (var (currency, amount) in item.Currencies)
            if (currency is "GD" or "RP")
                Earn(currency, amount);
        // Contents come from the box's own catalogue, and unknown ids are skipped. Boxes may be
        // nested, but never in a circle, or this wouldn't end.
        foreach (string id in item.Items)
            if (Rules.Find(item.Catalog, id) is { } inside)
                Give(inside);
        AccountData.Held? held =
            item.Uses == 0
                ? null
                : data.Items.Find(h => h.Catalog == item.Catalog && h.Item == item.Id);
        if (held == null)
        {
            held = new()
            {
                Instance = Guid.NewGuid().ToString("N")[..16],
                Catalog = item.Catalog,
                Item = item.Id,
                Uses = item.Uses == 0 ? null : 0,
            };
            data.Items.Add(held);
        }
        // Adding to null leaves null, so an item without uses stays uncounted. A held stack of 2
        // given 3 more becomes 5.
        held.Uses += item.Uses;
        Changed();
        return held;
    }

    public Task<int> Consume(string instance, int count) =>
        Task.FromResult(Use(data.Items.Find(held => held.Instance == instance), count));

    int Use(AccountData.Held? held, int count)
    {
        // Items without uses are refused here too, since their Uses is null.
        if (held?.Uses is not { } uses || count < 1 || uses < count)
            throw new BackendException($"There aren't {count} uses of {held?.Item ?? "that"}");
        held.Uses -= count;
        if (held.Uses == 0)
            data.Items.Remove(held);
        Changed();
        return uses - count;
    }
}
