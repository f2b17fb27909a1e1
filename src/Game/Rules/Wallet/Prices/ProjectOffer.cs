namespace Vostrane.Game;

/// <summary>The price, in gold, of having a restoration finished.</summary>
static class ProjectOffer
{
    const int PointsPerGold = 750;

    /// <summary>The account's price, or else the model's worth, in whole hundreds.</summary>
    /// <param name="project">The vehicle.</param>
    /// <param name="finalizer">What the account sells to finish it.</param>
    public static int GoldFor(VehiclePreset project, string finalizer) =>
        BackendLogin.Instance.Shop.GetMissionCatalogItemByName(finalizer) is { } item
            ? item.Prices.GetValueOrDefault("GD")
            : 100
                * Maths.Round(
                    VehiclePriceSerializer.Instance.GetVehiclePrice(project.modelId, 0)
                        / PointsPerGold
                        / 100f
                );
}
