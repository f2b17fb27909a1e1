namespace Vostrane.Game;

/// <summary>
/// Chooses a truck that the player saves for if he hasn't chosen anything himself. It is dearer and has more power for its weight than
/// his own, and he has to drive for at least half an hour to afford it.
/// </summary>
static class NextTruck
{
    /// <summary>The number of finished missions from which on a truck is suggested.</summary>
    const int KnowsGame = 2;

    /// <summary>How much more the truck costs than the player's best one, as a factor.</summary>
    const float Better = 1.3f;

    /// <summary>The least that the player lacks for it, in points. His gold counts, too.</summary>
    const int Ahead = 12_000;

    /// <summary>Makes one of the stock trucks the player's savings goal, unless he has a goal that is still better than his trucks.</summary>
    public static void Suggest(List<PrebuiltVehicleInfo> stocks)
    {
        if (NativeManager.playerData3.Progress.missionsCompleted < KnowsGame)
            return;
        int[] models =
        [
            .. GarageManager
                .Instance.garageData.ownedVehicles!.Where(static build => build.IsKnownModel)
                .Select(static build => build.modelId),
        ];
        int best = models.Select(PriceOf).DefaultIfEmpty(int.MaxValue).Max();
        if (SavingsGoal.Find() is { } goal && !(SavingsGoal.IsSuggested && goal.Price <= best))
            return;
        float strongest = models.Select(Setup.PullOf).DefaultIfEmpty(0).Max();
        int place = stocks.FindIndex(truck =>
            // People in stories pay with these.
            !SpecialMissionManager.vehicleIds.Contains(truck.stockId)
            && PriceOf(truck.stockId) >= Better * best
            && Setup.PullOf(truck.stockId) >= strongest
            && Payment.Missing(PriceOf(truck.stockId)) >= Ahead
        );
        if (place < 0)
        {
            SavingsGoal.Choose(new("", 0));
            return;
        }
        int next = stocks[place].stockId;
        SavingsGoal.Choose(
            new(VehicleNames.Of(new VehiclePreset(next)), PriceOf(next)),
            ((int)MenuGarageCarSpawner.ShopMode.Stock, place),
            isSuggested: true
        );
    }

    static int PriceOf(int model) => VehiclePriceSerializer.Instance.GetVehiclePrice(model, 0);
}
