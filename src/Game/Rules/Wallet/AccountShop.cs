using Vostrane.Backend;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>The service's catalogues, and the player's belongings there: gold, rare parts and items.</summary>
public sealed partial class AccountShop(BackendClient client, Season season) : INitrousBottles
{
    // The service's catalogues; null until they have arrived.
    List<CatalogItem>? storeItems;
    List<CatalogItem>? MissionCatalogItems;

    /// <summary>Things to use up in bundles, for gold.</summary>
    public List<CatalogItem> consumableBundles { get; private set; } = [];

    /// <summary>Ids of the items that count as consumables.</summary>
    List<string>? inventoryItemIds;

    /// <summary>The player's uses of each kind of consumable.</summary>
    int[] consumables = new int[packageNames.Length];

    /// <summary>The inventory entry from which uses of each kind are taken.</summary>
    string[] consumableInstanceIds = new string[packageNames.Length];

    /// <summary>The missions and projects that the player has bought.</summary>
    List<InventoryItem> MissionInventoryItems = [];

    /// <summary>The inventory has been read.</summary>
    public bool hasInventory { get; private set; }

    /// <summary>The player has had his first gold.</summary>
    public bool hasIGO { get; private set; }

    // The player has a starter pack whose gold he has not had yet.
    bool needConversionSmall;
    bool needConversionLarge;

    /// <summary>Asks for the catalogues.</summary>
    internal void GetAvailableItemIds()
    {
        client.Ask(
            static player => player.Catalog("1"),
            OnCatalogReceived,
            BackendClient.OnErrorShared
        );
        client.Ask(
            static player => player.Catalog("MissionItems"),
            OnMissionCatalogReceived,
            BackendClient.OnErrorShared
        );
    }

    void OnCatalogReceived(IReadOnlyList<CatalogItem> items)
    {
        storeItems = [.. items];
        consumableBundles = Tagged("ConsumableBundle");
        inventoryItemIds = [.. Tagged("PremiumConsumable").Select(static item => item.Id)];

        List<CatalogItem> Tagged(string tag) => [.. items.Where(item => item.Tags.Contains(tag))];
    }

    void OnMissionCatalogReceived(IReadOnlyList<CatalogItem> items) =>
        MissionCatalogItems = [.. items];

    /// <summary>Items that a store can sell for real money.</summary>
    public IEnumerable<CatalogItem> SoldForMoney =>
        storeItems?.Where(static item => item.Prices.ContainsKey("RM")) ?? [];

    public CatalogItem? FindSold(string id) => SoldForMoney.FirstOrDefault(item => item.Id == id);

    public CatalogItem? GetMissionCatalogItemByName(string name) => Find(MissionCatalogItems, name);

    /// <summary>An item of the shop's main catalogue.</summary>
    internal CatalogItem? Find(string id) => Find(storeItems, id);

    static CatalogItem? Find(List<CatalogItem>? items, string id) =>
        items?.Find(item => item.Id == id);

    bool CheckIfHasMission(string id) => MissionInventoryItems.Exists(item => item.Id == id);

    public bool[] CheckIfHasMissions(string[] ids) => [.. ids.Select(CheckIfHasMission)];

    /// <summary>Asks for the balances and all that the player has.</summary>
    public void GetCurrencies()
    {
        Log.Detail($"GetCur");
        if (client.IsLoggedIn)
            client.Ask(static player => player.Inventory(), Take, InventoryFail);
    }

    internal void Take(Inventory inventory)
    {
        Log.Detail($"API: Got inventory c");
        TakeConsumables(inventory.Items);
        TakeBalances(inventory.Currencies);
        ConvertStarterPack(inventory.Items);
        season.StartCloudGetTime();
    }

    static void InventoryFail(BackendError error) =>
        Log.Warning($"API: failed to get inventory: {error.Message}");

    void TakeConsumables(IReadOnlyList<InventoryItem> items)
    {
        Array.Clear(consumables);
        Array.Fill(consumableInstanceIds, "");
        MissionInventoryItems = [];
        if (inventoryItemIds != null)
            foreach (InventoryItem item in items)
            {
                if (inventoryItemIds.Contains(item.Id))
                    Count(item);
                else if (item.Catalog == "MissionItems")
                    MissionInventoryItems.Add(item);
                hasIGO |= item.Id == "InitialGoldOffering";
            }
        hasInventory = true;
    }

    /// <summary>Ids contain the name of their kind. The longest counts: a precise locator is no plain one.</summary>
    void Count(InventoryItem item)
    {
        string? name = packageNames.Where(item.Id.Contains).MaxBy(static name => name.Length);
        if (name == null)
            return;
        int kind = GetConsumableId(name);
        consumables[kind] += item.RemainingUses ?? 0;
        consumableInstanceIds[kind] = item.InstanceId;
    }

    /// <summary>
    /// The gifts that bring the gold of old starter packs, if the player still has to get it. They are told once.
    /// </summary>
    public string[] TakeConversions()
    {
        string[] gifts =
        [
            .. needConversionLarge ? ["starter_large_g"] : Array.Empty<string>(),
            .. needConversionSmall ? ["starter_small_g"] : Array.Empty<string>(),
        ];
        needConversionLarge = needConversionSmall = false;
        return gifts;
    }

    /// <summary>
    /// Counts starter packs, which raise the income. Those from before there was gold are marked: theirs is still to
    /// come.
    /// </summary>
    void ConvertStarterPack(IReadOnlyList<InventoryItem> items)
    {
        Log.Detail($"checking starters");
        Take("starter_small", AuxCell.SmallStarterPack, ref needConversionSmall);
        Take("starter_large", AuxCell.LargeStarterPack, ref needConversionLarge);
        NativeManager.RefreshMultipliers(false);

        void Take(string id, AuxCell cell, ref bool needsConversion)
        {
            if (!Has(id))
                return;
            cell.Of(NativeManager.playerData3) = 1;
            needsConversion |= !Has(id + "_g");
        }

        bool Has(string id) => items.Any(item => item.Id == id);
    }

    static void TakeBalances(IReadOnlyDictionary<string, int> currencies)
    {
        if (MoneyManager.Instance is { } wallet)
        {
            if (currencies.TryGetValue("GD", out int gold))
            {
                Log.Detail($"API: got {gold} gold");
                wallet.receivingG = true;
                wallet.refG(gold);
            }
            if (currencies.TryGetValue("RP", out int parts))
            {
                Log.Detail($"API: got {parts} rParts");
                wallet.receivingRP = true;
                wallet.refP(parts);
            }
        }
        BackendLogin.TellChanged();
    }
}
