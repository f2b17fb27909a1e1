namespace Vostrane.Game;

/// <summary>The price of the daily event's vehicle on that day: three fifths of its worth, in whole tens.</summary>
sealed record DailyOffer(int Worth) : Offer(10 * Maths.Round(0.06f * Worth))
{
    public static DailyOffer For(VehiclePreset build, VehicleInfo? vehicle) =>
        new(VehiclePriceSerializer.Instance.EvaluateTotalVehiclePrice(build, vehicle));
}
