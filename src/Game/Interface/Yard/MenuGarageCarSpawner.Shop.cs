using System.Collections;
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

/// <summary>The part of this class that shows the dealership's vehicles, one at a time.</summary>
public partial class MenuGarageCarSpawner
{
    const int MissingVariant = 1;

    /// <summary>
    /// True while the dealership shows the one model whose second body variant isn't for sale. The numbers of its variants
    /// then have a gap, which is skipped when the player switches between them.
    /// </summary>
    public bool HasGap =>
        currentMode == ShopMode.Stock && Offer is { stockId: (int)ReadableVehicleNames.Fullsize5 };

    public GameObject? shopPosition;
    public GameObject? ShopCar { get; private set; }

    /// <summary>Index of the vehicle on show in the dealership's current list. Its body variant is in shopVariantIndex.</summary>
    public int shopCarIndex { get; private set; }

    /// <summary>Selects a vehicle of the dealership's current list by its index, without showing it yet.</summary>
    public void SelectInShop(int index) => shopCarIndex = index;

    public int shopVariantIndex { get; private set; }

    /// <summary>The number of vehicles in the list on show.</summary>
    public int maxCars { get; private set; }

    /// <summary>
    /// Coroutine that loads the next vehicle. Moving on cancels it, so that quick browsing loads only the last one.
    /// </summary>
    Routine? spawner;

    /// <summary>
    /// The vehicle that the dealership shows next. It is put together outdoors, in the yard, while the present one is still
    /// on show.
    /// </summary>
    GameObject? nextShopCar;

    /// <summary>True until the next vehicle stands in the dealership.</summary>
    public bool shopSpawning { get; private set; }

    /// <summary>
    /// Shows the next or previous vehicle, or the one with the given index if id isn't -1. If variant is true, switches the
    /// body variant of the current vehicle instead.
    /// </summary>
    public void ShopCycle(bool forwards, bool variant, int id)
    {
        RefreshBuyables();
        if (variant)
        {
            CycleVehicleVariant(forwards);
            return;
        }
        maxCars = CountOfShown;
        shopCarIndex =
            id != -1 ? id
            : maxCars == 0 ? 0
            : (shopCarIndex + (forwards ? 1 : maxCars - 1)) % maxCars;
        Await(0);
    }

    internal int CountOfShown =>
        currentMode == ShopMode.OwnedShowroom
            ? GarageManager.Instance.garageData.ownedVehicles?.Count ?? 0
            : ListOf(currentMode).Count;

    void CycleVehicleVariant(bool forwards)
    {
        int count = Math.Max(1, amountOfVariants[Stocks[shopCarIndex].stockId]);
        do shopVariantIndex = (shopVariantIndex + (forwards ? 1 : count - 1)) % count;
        while (HasGap && shopVariantIndex == MissingVariant);
        Await(shopVariantIndex);
    }

    void Await(int variant)
    {
        StopAwaiting();
        shopVariantIndex = variant;
        shopSpawning = true;
        int index = currentMode == ShopMode.Stock ? Stocks[shopCarIndex].stockId : shopCarIndex;
        spawner = StartRoutine(ExchangeShopCar(index, variant));
    }

    void StopAwaiting()
    {
        StopRoutine(spawner);
        GameObject.Destroy(nextShopCar);
        (nextShopCar, shopSpawning) = (null, false);
    }

    IEnumerator ExchangeShopCar(int index, int variant)
    {
        // Waits a moment before loading the vehicle. If the player has moved on to another one by then, this one is never
        // loaded.
        yield return Wait.Seconds(0.05f);
        nextShopCar = MakeShopCar(index, variant, spawnPositions[0]);
        while (IsSpawning(nextShopCar))
            yield return null;
        // Waits until the new vehicle stands still on its springs, before it is moved into the dealership.
        yield return Wait.Seconds(0.25f);
        GameObject.Destroy(ShopCar);
        (ShopCar, nextShopCar, shopSpawning) = (nextShopCar, null, false);
        if (ShopCar == null || shopPosition == null)
            yield break;
        Place(ShopCar!, shopPosition!, 0);
        // The camera keeps its place, so that vehicles can be compared from any side.
        SetCameraPosition(ShopCar!);
    }

    /// <summary>
    /// Shows a vehicle in the dealership at once, and removes those in the yard. In the stock list, index is the model;
    /// elsewhere it is the position in the list.
    /// </summary>
    public GameObject? SpawnShopCarStock(int index, int variant)
    {
        RefreshBuyables();
        maxCars = CountOfShown;
        DespawnShopCar();
        if (initialized)
            DestroyAll(false);
        ShopCar = MakeShopCar(index, variant, shopPosition);
        if (ShopCar != null)
            SetCameraPositionInstant(ShopCar!, shopPosition);
        return ShopCar;
    }

    GameObject? MakeShopCar(int index, int variant, GameObject? place)
    {
        if (place == null || BuildToShow(index, variant) is not { } build)
            return null;
        shopVariantIndex = build.auxValues[AuxIndex.Variant];
        GameObject? made = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            build,
            place!.Position + new Vector3(0, 0.15f, 0),
            place.Rotation,
            false
        );
        if (made == null)
            return null;
        made!.Get<WheelManager>()!.forcedPreset = build;
        made.Get<Drivetrain>()!.storeCar = true;
        return made;
    }

    void DespawnShopCar()
    {
        StopAwaiting();
        GameObject.Destroy(ShopCar);
        ShopCar = null;
    }

    VehiclePreset? BuildToShow(int index, int variant)
    {
        GarageManager garage = GarageManager.Instance;
        if (currentMode == ShopMode.OwnedShowroom)
            return garage.GetOwnedVehiclePreset(index);
        VehiclePreset? build =
            currentMode == ShopMode.Stock ? garage.CreateStockVehicle(index, variant)
            : ListOf(currentMode).ElementAtOrDefault(index)?.preset is { } ready
                ? garage.DeserializeJsonPreset(ready)
            : null;
        if (build is not null)
            build.HandleNewParts();
        return build;
    }

    VehicleInfo? ShownVehicle => ShopCar.Living()?.Get<VehicleInfo>();

    bool IsVariant => currentMode == ShopMode.Stock && shopVariantIndex > 0;

    public bool GetBuyablePts() =>
        currentMode != ShopMode.Premium
        && (IsVariant ? ShownVehicle != null : Offer is { buyableCash: true });

    public bool GetBuyableGold() =>
        currentMode == ShopMode.Premium
        || (IsVariant ? ShownVehicle != null : Offer is { buyableGold: true });

    public bool GetBuyableRareParts() =>
        currentMode != ShopMode.Premium && !IsVariant && Offer is { buyableRp: true };

    /// <summary>Whether the selected vehicle can be discounted: only new models and those sold for gold can.</summary>
    public bool NewSelectedForPremiumDiscount() => IsCheaper(Offer);

    bool IsCheaper(PrebuiltVehicleInfo? offer) =>
        currentMode == ShopMode.Premium || offer is { isNew: true };

    /// <summary>Creates the vehicle that a buyer gets for an offer, with its first body variant.</summary>
    public static VehiclePreset BuildOf(PrebuiltVehicleInfo offer)
    {
        VehiclePreset build = offer.preset is { } ready
            ? GarageManager.Instance.DeserializeJsonPreset(ready)!
            : new VehiclePreset(offer.stockId, true, 0);
        build.HandleNewParts();
        return build;
    }

    /// <summary>
    /// The price of a vehicle in the shown list; null while it is locked. It is in points if the vehicle is sold for them, unless
    /// only the player's gold suffices.
    /// </summary>
    public (int Amount, Currency Currency)? PriceOf(PrebuiltVehicleInfo offer, VehiclePreset build)
    {
        Currency? currency =
            currentMode == ShopMode.Premium ? Currency.Gold
            : offer.buyableCash ? Currency.Points
            : offer.buyableGold ? Currency.Gold
            : offer.buyableRp ? Currency.RareParts
            : null;
        if (currency is not { } paid)
            return null;
        VehicleOffer price = VehicleOffer.For(
            build,
            null,
            currentMode == ShopMode.Stock,
            IsCheaper(offer)
        );
        if (
            paid == Currency.Points
            && offer.buyableGold
            && AccountNews.HasExplainedGold
            && !IsPayable(Currency.Points)
            && IsPayable(Currency.Gold)
        )
            paid = Currency.Gold;
        return (price.PriceIn(paid), paid);

        bool IsPayable(Currency with) =>
            MoneyManager.Instance!.Balance(with) >= price.PriceIn(with);
    }
}
