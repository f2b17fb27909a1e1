using System.Collections;
using Vostrane.Backend;
using static Vostrane.Game.GameEventLogger;

namespace Vostrane.Game;

/// <summary>
/// The game's side of a store for real money: starts purchases, hands over what the store delivers, and restores what was
/// bought before. Each receipt counts once, however often it comes.
/// </summary>
public sealed class StoreService : Component, IStoreListener
{
    static StoreService? current;

    /// <summary>The store for real money; null while there is none.</summary>
    public static StoreService? Current => current.Living();

    /// <summary>Fires when a purchase is handed over: points, gold, and how many pieces of each consumable.</summary>
    public static event Action<int, int, int[]>? Granted;

    IStore store = null!;
    readonly Dictionary<string, StoreProduct> products = [];

    /// <summary>
    /// Ids of the purchases whose goods are being handed over, so that a purchase that the store delivers twice counts only
    /// once.
    /// </summary>
    readonly HashSet<string> busy = [];

    public StoreDiary Purchases { get; } = new();
    public StoreDiary Restores { get; } = new();

    /// <summary>Whether the store has sent its list of products.</summary>
    public bool isStoreKitInitialized => products.Count > 0;

    static BackendLogin Account => BackendLogin.Instance;

    /// <summary>
    /// Connects the game to a store, unless the player's account is on a server. The server wouldn't accept the store's
    /// receipts, so that every purchase would fail.
    /// </summary>
    public static void Begin(IStore store)
    {
        if (Account.Server is not null)
        {
            Log.Info("No store is opened, as the account is on a server");
            return;
        }
        current = new GameObject("Store").Add<StoreService>();
        current.store = store;
        current.Object.SurviveSceneLoads();
        // The account stored on this machine accepts the store's receipts without checking them.
        Account.Client.TrustsStore = true;
    }

    protected override void OnFirstFrame() => StartRoutine(OpenWhenKnown());

    IEnumerator OpenWhenKnown()
    {
        while (!Account.Shop.hasInventory || !NativeManager.dataLoaded)
            yield return null;
        store.Open(this, [.. Account.Shop.SoldForMoney]);
    }

    public void OnInitialized(IReadOnlyList<StoreProduct> products)
    {
        foreach (StoreProduct product in products)
            this.products[product.Id] = product;
        Notices.Current?.Refresh();
    }

    public void OnInitializeFailed(string error) => Log.Warning($"UIAP failed to init{error}");

    /// <summary>
    /// The store's entry for an item of the account's catalogue, with its price in real money; null if the store doesn't sell
    /// it.
    /// </summary>
    public StoreProduct? GetProduct(CatalogItem item) => products.GetValueOrDefault(item.Id);

    /// <summary>Starts the purchase of an item of the account's catalogue.</summary>
    public void PurchaseInApp(CatalogItem item)
    {
        if (!Account.LoggedIn || !isStoreKitInitialized)
        {
            Tell("NoConnectionToStore");
            return;
        }
        Purchases.Note($"Attempting purchase of product: {item.Id}");
        LogEvent(eventType.StrtChekt, $"starting checkout for {item.Id}");
        if (GetProduct(item) is not { } product)
        {
            LogEvent(eventType.InAppErr, $"canceled checkout for {item.Id}, not found");
            Tell("PurchaseFailed");
            return;
        }
        Notices.Current?.Await(true);
        store.Buy(product.Id);
    }

    /// <summary>
    /// Key of the stored setting that holds the vehicle to be bought: the store may deliver it only after a restart.
    /// </summary>
    const string WantedVehicle = "storeVehicle";

    /// <summary>
    /// The store's entry for buying a vehicle with real money. There is only one, used for every vehicle of the dealership;
    /// null if the store doesn't have it.
    /// </summary>
    public StoreProduct? VehicleProduct => products.GetValueOrDefault(Goods.StoreVehicle.Item);

    /// <summary>Starts the purchase of a vehicle.</summary>
    public void PurchaseVehicle(Goods vehicle)
    {
        if (Account.Shop.FindSold(Goods.StoreVehicle.Item) is not { } item)
            return;
        byte[] wanted = Order.Write([new Order(vehicle, Currency.Points, 0)]);
        Preferences.SetText(WantedVehicle, Convert.ToBase64String(wanted));
        Preferences.Save();
        PurchaseInApp(item);
    }

    /// <summary>
    /// What the player gets for an item that he bought in the store: a pack with the given number of points, or the vehicle
    /// that he had chosen. Null if the stored choice of the vehicle is missing or damaged.
    /// </summary>
    static Goods? GoodsOf(CatalogItem item, int points)
    {
        if (item.Id != Goods.StoreVehicle.Item)
            return new Goods.StorePack(item.Id, points);
        try
        {
            byte[] wanted = Convert.FromBase64String(Preferences.GetText(WantedVehicle));
            return Order.ReadAll(wanted) is [var order]
                ? new Goods.StoreVehicle(order.Goods)
                : null;
        }
        catch (Exception e) when (e is FormatException or InvalidDataException)
        {
            return null;
        }
    }

    public void OnPurchaseFailed(string productId, string failureReason)
    {
        Notices.Current?.Await(false);
        Purchases.Note($"Failed: {productId}, {failureReason}");
        LogEvent(
            eventType.InAppErr,
            $"canceled checkout for {productId}, PurchaseFailureReason: {failureReason}"
        );
        Analytics.ErrorEvent($"Purchase failed: {productId} status {failureReason}");
        Tell("PurchaseFailed");
    }

    public void ProcessPurchase(StoreTransaction transaction)
    {
        // Stores may deliver the same purchase again before it is confirmed.
        if (!busy.Add(transaction.Id))
            return;
        Purchases.Note($"Unlocking product: {transaction.ProductId} {transaction.Id}");
        if (
            transaction.Receipt == ""
            || Account.Shop.FindSold(transaction.ProductId) is not { } item
        )
        {
            Fail(transaction, "Purchase successful but not found");
            return;
        }
        int points = PointsIn(item);
        if (GoodsOf(item, points) is not { } goods)
        {
            Fail(transaction, "Purchase successful but the vehicle is unknown");
            return;
        }
        Purchase.Redeem(
            new Order(goods, Currency.Points, 0) { Number = transaction.Id },
            answer => Finish(transaction, item, points, answer)
        );
    }

    /// <summary>The points that an item brings today, with the current sale.</summary>
    public static int PointsIn(CatalogItem item)
    {
        int points = item.Currencies.GetValueOrDefault("PT");
        return item.Tags.Contains("StoreSale") ? Banner.Instance.StoreSale.Raise(points) : points;
    }

    void Finish(StoreTransaction transaction, CatalogItem item, int points, Purchase.Answer answer)
    {
        if (answer is not (Purchase.Answer.Bought or Purchase.Answer.Repeated))
        {
            Fail(transaction, $"Purchase {answer}");
            return;
        }
        store.Complete(transaction);
        busy.Remove(transaction.Id);
        Notices.Current?.Await(false);
        if (answer == Purchase.Answer.Repeated)
            return;
        LogEvent(eventType.BuyInApp, $"Unlocking product {item.Id}");
        Account.PlayerFigures.IncrementPlayerStat("Most transactions");
        if (GetProduct(item) is { } product)
            Analytics.BusinessEvent(
                product.Currency,
                (int)(100 * product.Price),
                item.Id.Contains("mult") ? "Multiplier" : "Gems",
                item.Id
            );
        if (item.Id == Goods.StoreVehicle.Item)
        {
            Tell("StoreVehicleBought");
            Notices.Current?.Refresh();
            return;
        }
        Granted?.Invoke(
            points,
            item.Currencies.GetValueOrDefault("GD"),
            [.. PremiumConsumable.packageNames.Select(kind => item.Items.Count(id => id == kind))]
        );
    }

    /// <summary>Reports a failed purchase but doesn't confirm it, so that the store delivers it again at the next start.</summary>
    void Fail(StoreTransaction transaction, string why)
    {
        busy.Remove(transaction.Id);
        Notices.Current?.Await(false);
        Purchases.Fail(why);
        Notices.Current?.Refresh();
        Analytics.ErrorEvent($"{why}: {transaction.ProductId} {transaction.Id}");
        Tell("PurchaseFailed");
    }

    /// <summary>Looks for permanent purchases in the player's account, and gives him those that are missing in this save.</summary>
    public void RestorePurchases()
    {
        if (!Account.LoggedIn)
        {
            Tell("NoConnectionToStore");
            return;
        }
        LogEvent(eventType.Data, "PressedRestore");
        Restores.Note("Restoring purchases");
        Notices.Current?.Await(true);
        Account.Client.Ask(
            static player => player.Inventory(),
            inventory =>
            {
                ContinueRestore(inventory);
                Notices.Current?.Await(false);
                Tell("PurchasesRestored");
            },
            error =>
            {
                Notices.Current?.Await(false);
                BackendClient.OnErrorShared(error);
                Restores.Fail(error.Report);
                Notices.Current?.Refresh();
                Tell("RestoreFailed");
            }
        );
    }

    void ContinueRestore(Inventory inventory) =>
        NativeManager.SaveTogether(() =>
        {
            foreach (InventoryItem item in inventory.Items)
                if (Goods.StorePack.IsKept(item.Id))
                {
                    Restores.Note($"Restoring product {item.Id}");
                    LogEvent(eventType.BuyInApp, $"Restoring product {item.Id}");
                    new Goods.StorePack(item.Id, 0).HandOver(null, 0);
                }
        });

    static void Tell(string textId) => Notices.Current?.Tell(TextManager.GetText(textId));

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(current, this))
            current = null;
    }
}
