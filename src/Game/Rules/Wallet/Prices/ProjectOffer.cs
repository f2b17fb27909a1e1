namespace Vostrane.Game;

/// <summary>What it costs to have a restoration finished, in gold.</summary>
static class ProjectOffer
{
    const int PointsPerGold = 750;

    /// <summary>What the account asks for, or else what the model is worth, in whole hundreds.</summary>
    /// <param name="project">The vehicle.</param>
    /// <param name="finalizer">What the account sells to finish it.</param>
    public static int GoldFor(VehiclePreset project, string finalizer) =>
        BackendLogin.Instance.GetMissionCatalogItemByName(finalizer) is { } item
            ? item.Prices.GetValueOrDefault("GD")
            : 100
                * Maths.Round(
                    VehiclePriceSerializer.Instance.GetVehiclePrice(project.modelId, 0)
                        / PointsPerGold
                        / 100f
                );
}
