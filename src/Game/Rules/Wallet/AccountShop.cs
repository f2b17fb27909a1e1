using Vostrane.Backend;
using static Vostrane.Game.PremiumConsumable;

namespace Vostrane.Game;

/// <summary>The service's catalogues, and the player's belongings there: gold, rare parts and items.</summary>
public sealed partial class AccountShop(BackendClient client, Season season) : INitrousBottles
{
    // Items of the service's main catalogue and of its missions catalogue; null until they have arrived.
    List<CatalogItem>? storeItems;
    List<CatalogItem>? MissionCatalogItems;

    /// <summary>Bundles of consumables that are sold for gold.</summary>
    public List<CatalogItem> consumableBundles { get; private set; } = [];

    /// <summary>Ids of the items that count as consumables.</summary>
    List<string>? inventoryItemIds;

    /// <summary>How many of each kind of consumable the player has.</summary>
    int[] consumables = new int[packageNames.Length];

    /// <summary>For each kind of consumable, the id of the inventory entry from which it is used up.</summary>
    string[] consumableInstanceIds = new string[packageNames.Length];

    /// <summary>
    /// Items in the player's account that stand for the special missions and vehicle restorations that he has bought.
    /// </summary>
    List<InventoryItem> MissionInventoryItems = [];

    /// <summary>Whether the player's inventory has been received.</summary>
    public bool hasInventory { get; private set; }

    /// <summary>Whether the player has already received the gold that every new player is given.</summary>
    public bool hasIGO { get; private set; }

    // Whether the player has a starter pack (small or large) from before gold was introduced, and still has to get the gold
    // that such packs contain now.
    bool needConversionSmall;
    bool needConversionLarge;

    /// <summary>Requests the shop's catalogues from the account service: the main one, and the one for special missions.</summary>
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

    /// <summary>
    /// Finds an item of the shop's main catalogue by its id. Returns null if there is none, or if the catalogue hasn't
    /// arrived yet.
    /// </summary>
    internal CatalogItem? Find(string id) => Find(storeItems, id);

    static CatalogItem? Find(List<CatalogItem>? items, string id) =>
        items?.Find(item => item.Id == id);

    bool CheckIfHasMission(string id) => MissionInventoryItems.Exists(item => item.Id == id);

    public bool[] CheckIfHasMissions(string[] ids) => [.. ids.Select(CheckIfHasMission)];

    /// <summary>Requests the player's balances and inventory from the service.</summary>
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

    /// <summary>
    /// Counts an inventory item as a consumable if its id contains the name of a kind. The longest matching name wins:
    /// "precise locator" also contains "locator".
    /// </summary>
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
    /// Returns the ids of gifts for players who bought a starter pack before gold was introduced. Each gift brings the gold
    /// that such a pack contains today, and is returned only once.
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
    /// Looks for starter packs among the player's items, because they raise his income. If a pack is from before gold was
    /// introduced, it notes that the player still has to get the pack's gold.
    /// </summary>
    void ConvertStarterPack(IReadOnlyList<InventoryItem> items)
    {
        Log.Detail($"checking starters");
        Take("starter_small", ref needConversionSmall);
        Take("starter_large", ref needConversionLarge);
        NativeManager.RefreshMultipliers(false);

        void Take(string id, ref bool needsConversion)
        {
            if (!Has(id))
                return;
            NativeManager.playerData3.NoteStarterPack(id);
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
                wallet.refG(gold);
            }
            if (currencies.TryGetValue("RP", out int parts))
            {
                Log.Detail($"API: got {parts} rParts");
                wallet.refP(parts);
            }
        }
        BackendLogin.TellChanged();
    }
}
