using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The event's vehicle, which its player can buy for less on the same day.</summary>
public partial class UIManager
{
    /// <summary>What a vehicle from an event loses when it is sold again, in percent.</summary>
    const int DailySaleDiscount = 43;

    /// <summary>The vehicle's name.</summary>
    public Text? DailyVehicleIndex;
    public Text? DailyVehicleUsualPrice;
    public Text? DailyVehicleTodaysPrice;
    public Button? DailyVehicleBuyNow;
    public Button? DailyVehicleBuyNowGold;

    /// <summary>The offer, and what stands in its place while the event is open.</summary>
    public GameObject? DailyVehicleOffer;
    public GameObject? DailyRaceInfoParent;

    /// <summary>The day's price in points, as it was shown last.</summary>
    int tempTotalPrice;

    int DailyGoldPrice => MoneyManager.ConvertPtsToGoldForBuy(tempTotalPrice, false);

    /// <summary>Three fifths of a build's worth, in whole tens.</summary>
    public static int DailyPrice(int worth) => 10 * Maths.Round(0.06f * worth);

    void ShowDailyVehicle(GameObject? vehicle)
    {
        GameStateManager game = GameStateManager.Instance;
        VehiclePreset build = game.currentDailyRaceInfo!.preset;
        VehicleInfo? info = vehicle == null ? null : vehicle!.Get<VehicleInfo>();
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, info);
        tempTotalPrice = DailyPrice(worth);
        DailyVehicleIndex!.Content = build.vehicleName;
        DailyVehicleUsualPrice!.Content = "<s>" + Amount(worth, Currency.Points);
        DailyVehicleTodaysPrice!.Content = Amount(tempTotalPrice, Currency.Points);
        DailyVehicleBuyNow!.Label = DailyVehicleTodaysPrice.Content;
        DailyVehicleBuyNowGold!.Label = Amount(DailyGoldPrice, Currency.Gold);
        Show(DailyVehicleOffer, tempTotalPrice > 0 && !game.dailyRacePending);
        Show(DailyRaceInfoParent, game.dailyRacePending);
    }

    public void AttemptPurchaseDailyVehicle()
    {
        Analytics.DesignEvent("PurchaseAttemptDailyVehicle:" + DailyVehicleIndex!.Content);
        AttemptBuyDaily(tempTotalPrice, Currency.Points);
    }

    public void AttemptPurchaseDailyVehicleForGold() =>
        AttemptBuyDaily(DailyGoldPrice, Currency.Gold);

    void AttemptBuyDaily(int price, Currency currency)
    {
        if (CanPay(price, currency))
            AskPrice(
                T("BuyVehicleQ", DailyVehicleIndex!.Content),
                Amount(price, currency),
                () => BuyDaily(price, currency)
            );
    }

    /// <summary>The vehicle goes to the front of the garage as good as new.</summary>
    void BuyDaily(int price, Currency currency)
    {
        DailyRaceInfoShort today = GameStateManager.Instance.currentDailyRaceInfo!;
        today.Renew();
        VehiclePreset bought = today.preset;
        today.Renew();
        bought.auxValues[AuxIndex.SaleDiscount] = DailySaleDiscount;
        Buy(
            new Order(new Goods.ReadyVehicle(bought), currency, price)
            {
                Report = ("Vehicle", bought.vehicleName),
            },
            () => CompleteDailyPurchase(bought.vehicleName, Amount(price, currency))
        );
    }

    void CompleteDailyPurchase(string name, string price)
    {
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneySpend,
            $"DailyVehicle: {name} {price}"
        );
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.VehBuy,
            $"Bought daily {name} for {price}"
        );
        Yard!.garageIndex = 0;
        UISM.Living()?.PlayKaching();
        Analytics.DesignEvent("Purchase:DailyVehicle" + name);
        StartRoutine(PutDailyAway(true));
    }
}
