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
    /// Points that the player should lack for the suggested truck. His gold counts, too. A drive brings 3000 to 5000 in the first hours.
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
        if (SavingsGoal.Find() != null && !SavingsGoal.IsSuggested)
            return;
        if (
            SavingsGoal.Truck is var (_, place)
            && stocks.ElementAtOrDefault(place) is { } present
            && PriceOf(present.stockId) > best
            && LackFor(AskedFor(present)) <= Far
        )
        {
            Choose(stocks, present);
            return;
        }
        float strongest = models.Select(Setup.PullOf).DefaultIfEmpty(0).Max();
        PrebuiltVehicleInfo[] dearer =
        [
            .. stocks.Where(truck =>
                // People in stories pay with these.
                !SpecialMissionManager.vehicleIds.Contains(truck.stockId)
                && PriceOf(truck.stockId) >= Better * best
            ),
        ];
        if (dearer.Length == 0)
        {
            SavingsGoal.Choose(new("", 0));
            return;
        }
        PrebuiltVehicleInfo[] quick =
        [
            .. dearer.Where(truck =>
                Setup.PullOf(truck.stockId) >= strongest && LackFor(AskedFor(truck)) <= Far
            ),
        ];
        Choose(stocks, Nearest(quick.Length > 0 ? quick : dearer));
    }

    /// <summary>Makes a truck the savings goal, with the price that the dealer asks today.</summary>
    static void Choose(List<PrebuiltVehicleInfo> stocks, PrebuiltVehicleInfo truck) =>
        SavingsGoal.Choose(
            new(VehicleNames.Of(new VehiclePreset(truck.stockId)), AskedFor(truck)),
            ((int)MenuGarageCarSpawner.ShopMode.Stock, stocks.IndexOf(truck)),
            isSuggested: true
        );

    /// <summary>The truck for which the player lacks about as much as he should.</summary>
    static PrebuiltVehicleInfo Nearest(PrebuiltVehicleInfo[] trucks) =>
        trucks.MinBy(static truck => Math.Abs(LackFor(AskedFor(truck)) - Ahead))!;

    /// <summary>The points that the player lacks for a price; negative if he has more.</summary>
    static int LackFor(int price) => price - Payment.Worth;

    /// <summary>
    /// The points that the dealer asks for a truck today: less than its usual price if it is new or there is a sale. A holiday's
    /// free truck changes nothing, as there is only one.
    /// </summary>
    static int AskedFor(PrebuiltVehicleInfo truck) =>
        Banner.Instance.VehicleSale.Lower(
            VehicleOffer.For(MenuGarageCarSpawner.BuildOf(truck), null, true, truck.isNew).Points
        );

    /// <summary>A model's usual price, by which trucks are compared.</summary>
    static int PriceOf(int model) => VehiclePriceSerializer.Instance.GetVehiclePrice(model, 0);
}
