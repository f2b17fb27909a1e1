namespace Vostrane.Game;

/// <summary>The price, in gold, of having a restoration finished.</summary>
static class ProjectOffer
{
    const int PointsPerGold = 750;

    /// <summary>The price from the account's catalogue, or else the model's price converted to gold, rounded to hundreds.</summary>
    /// <param name="project">The vehicle being restored.</param>
    /// <param name="finalizer">Id of the catalogue item that finishes it.</param>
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
