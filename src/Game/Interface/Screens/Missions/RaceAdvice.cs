using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Says before a race that the player's truck is too heavy for its bends, and which of his others suits them better.</summary>
static class RaceAdvice
{
    /// <summary>
    /// Weight in kilograms of a model's body from which on the truck rolls over in bends that others take, and the most that one
    /// weighs which is named in its place.
    /// </summary>
    const float Heavy = 5000;
    const float Light = 2000;

    /// <summary>Returns the advice for a race; empty if the player's truck suits it.</summary>
    public static string For(MissionOffer offer)
    {
        if (
            !offer.HasBends
            || PlayerVehicle.Current.Living()?.vehiclePreset is not { } build
            || Setup.WeightOf(build.modelId) < Heavy
        )
            return "";
        // Of several, the one with the best engine.
        VehiclePreset? lighter = GarageManager
            .Instance.garageData.ownedVehicles?.Where(static other =>
                other.IsKnownModel && Setup.WeightOf(other.modelId) <= Light
            )
            .MaxBy(static other => other.engineUpgradeLevel);
        return lighter is null ? T("RaceHeavy") : T("RaceLighter", VehicleNames.Of(lighter));
    }
}
