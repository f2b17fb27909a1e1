namespace Vostrane.Game;

/// <summary>What the player gets for a vehicle: a part of what was paid for it and everything on it. What came free brings nothing.</summary>
public static class Resale
{
    const float Share = 0.7f;

    /// <param name="build">The vehicle's build.</param>
    /// <param name="vehicle">The vehicle itself knows prices that the table lacks.</param>
    public static int PriceOf(VehiclePreset build, VehicleInfo? vehicle)
    {
        int[] notes = build.auxValues;
        int paid =
            VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, vehicle)
            - notes[AuxIndex.GivenWorth]
            - notes[AuxIndex.GivenWraps] * VehiclePriceSerializer.WrapLayerPrice;
        float cut = 1 - notes[AuxIndex.SaleDiscount] * 0.01f;
        return (int)(MathF.Min(cut, Share) * Math.Max(0, paid));
    }

    /// <summary>Notes in a build that is about to be sold to the player what of its worth he doesn't pay.</summary>
    public static void NoteGifts(VehiclePreset build, VehicleInfo? vehicle, int price)
    {
        int worth = VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, vehicle);
        build.auxValues[AuxIndex.GivenWorth] = Math.Max(0, worth - price);
    }
}
