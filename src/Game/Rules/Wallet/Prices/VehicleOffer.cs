namespace Vostrane.Game;

/// <summary>What a vehicle costs in the dealership: in points, as it is worth and as it is sold today.</summary>
sealed record VehicleOffer(int Worth, int Points) : Offer(Points)
{
    /// <summary>What new vehicles cost while they are cheaper.</summary>
    const float Discount = 0.8f;

    /// <summary>Of a stock vehicle only the model and its body count, whatever package it wears, of a ready build all that is on it.</summary>
    /// <param name="vehicle">The built vehicle, if there is one: it knows prices of parts that the table lacks.</param>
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

    /// <summary>What it cost before it was cheaper.</summary>
    public int UsualPriceIn(Currency currency) =>
        currency == Currency.Points ? Worth : (this with { Points = Worth }).PriceIn(currency);

    /// <summary>Gold and rare parts know nothing of sales on points.</summary>
    public override int PriceIn(Currency currency) =>
        currency != Currency.Points ? base.PriceIn(currency)
        : Banner.Instance.freeCarMode ? 0
        : Banner.Instance.VehicleSale.Lower(Points);
}
