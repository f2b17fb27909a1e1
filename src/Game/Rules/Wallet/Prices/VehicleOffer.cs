namespace Vostrane.Game;

/// <summary>
/// The price of a vehicle in the dealership. <c>Worth</c> is its full value in points, <c>Points</c> is what it costs today.
/// </summary>
sealed record VehicleOffer(int Worth, int Points) : Offer(Points)
{
    /// <summary>Premium vehicles, and those marked as new, cost this fraction of their full price.</summary>
    const float Discount = 0.8f;

    public bool IsForGoldOnly { get; init; }

    public override bool IsForPoints => !IsForGoldOnly;

    /// <summary>
    /// Works out a vehicle's price. A stock vehicle costs as much as its model and body; a custom build includes all parts.
    /// </summary>
    /// <param name="vehicle">
    /// The vehicle in the scene, if it is there. The prices of parts that are missing in the price table are read from it.
    /// </param>
    public static VehicleOffer For(
        VehiclePreset build,
        VehicleInfo? vehicle,
        bool isStock,
        bool isCheaper
    )
    {
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(
            build,
            isStock,
            vehicle
        );
        return new(worth, isCheaper ? (int)(worth * Discount) : worth);
    }

    /// <summary>The price without today's sale.</summary>
    public int UsualPriceIn(Currency currency) =>
        currency == Currency.Points ? Worth : (this with { Points = Worth }).PriceIn(currency);

    /// <summary>The price in a currency. The shop's sales and gifts only change the price in points.</summary>
    public override int PriceIn(Currency currency) =>
        currency != Currency.Points ? base.PriceIn(currency)
        : Banner.Instance.freeCarMode ? 0
        : Banner.Instance.VehicleSale.Lower(Points);
}
