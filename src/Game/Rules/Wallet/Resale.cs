namespace Vostrane.Game;

/// <summary>
/// The price for selling a used vehicle: 70 % of its worth, but at most 70 % of what was paid for it. So a vehicle bought in
/// a sale, for gold or for nothing can't be resold at a profit.
/// </summary>
public static class Resale
{
    const float Share = 0.7f;

    /// <summary>The points that the player gets if he sells a vehicle.</summary>
    /// <param name="build">The vehicle's build.</param>
    /// <param name="vehicle">The spawned vehicle, which knows prices of parts that are missing in the price table.</param>
    public static int PriceOf(VehiclePreset build, VehicleInfo? vehicle)
    {
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, vehicle);
        float cut = 1 - build.auxValues[AuxIndex.SaleDiscount] * 0.01f;
        int noted = build.auxValues[AuxIndex.Paid];
        int paid = noted == 0 ? worth : noted;
        return (int)MathF.Min(MathF.Min(cut, Share) * worth, Share * paid);
    }

    /// <summary>
    /// The points paid for a vehicle so far. Vehicles for which nothing is noted, such as gifts and those of older saves,
    /// count as paid in full.
    /// </summary>
    internal static int PaidFor(VehiclePreset build) =>
        build.auxValues[AuxIndex.Paid] is not 0 and int noted
            ? noted
            : VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, null);
}
