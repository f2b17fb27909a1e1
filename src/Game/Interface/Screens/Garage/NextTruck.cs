namespace Vostrane.Game;

/// <summary>
/// Chooses a truck that the player saves for if he hasn't chosen anything himself: one that is dearer than his own, and that he can
/// afford after two to six drives.
/// </summary>
static class NextTruck
{
    /// <summary>The number of finished missions from which on a truck is suggested.</summary>
    const int KnowsGame = 2;

    /// <summary>How much more the truck costs than the player's best one, as a factor.</summary>
    const float Better = 1.1f;

    /// <summary>
    /// What the player should lack for it, in points. His gold counts, too. A drive brings 3000 to 5000 in the first hours.
    /// </summary>
    const int Ahead = 12_000;

    /// <summary>From here on a quick truck is too far away, and a slower one is suggested that is nearer.</summary>
    const int Far = 20_000;

    /// <summary>
    /// Makes one of the stock trucks the player's savings goal, unless he has chosen one himself, or the one that was suggested is
    /// still better than his trucks and near enough.
    /// </summary>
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
        if (
            SavingsGoal.Find() is { } goal
            && !(SavingsGoal.IsSuggested && (goal.Price <= best || LackFor(goal.Price) > Far))
        )
            return;
        float strongest = models.Select(Setup.PullOf).DefaultIfEmpty(0).Max();
        int[] dearer =
        [
            .. stocks
                .Select(static truck => truck.stockId)
                .Where(model =>
                    // People in stories pay with these.
                    !SpecialMissionManager.vehicleIds.Contains(model)
                    && PriceOf(model) >= Better * best
                ),
        ];
        if (dearer.Length == 0)
        {
            SavingsGoal.Choose(new("", 0));
            return;
        }
        int[] quick =
        [
            .. dearer.Where(model =>
                Setup.PullOf(model) >= strongest && LackFor(PriceOf(model)) <= Far
            ),
        ];
        int next = Nearest(quick.Length > 0 ? quick : dearer);
        SavingsGoal.Choose(
            new(VehicleNames.Of(new VehiclePreset(next)), PriceOf(next)),
            (
                (int)MenuGarageCarSpawner.ShopMode.Stock,
                stocks.FindIndex(truck => truck.stockId == next)
            ),
            isSuggested: true
        );
    }

    /// <summary>The model for which the player lacks about as much as he should.</summary>
    static int Nearest(int[] models) =>
        models.MinBy(static model => Math.Abs(LackFor(PriceOf(model)) - Ahead));

    /// <summary>The points that the player lacks for a price; negative if he has more.</summary>
    static int LackFor(int price) => price - Payment.Worth;

    static int PriceOf(int model) => VehiclePriceSerializer.Instance.GetVehiclePrice(model, 0);
}
