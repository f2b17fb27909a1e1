using ShopMode = Vostrane.Game.MenuGarageCarSpawner.ShopMode;

namespace Vostrane.Game;

/// <summary>
/// Chooses a truck that the player saves for if he hasn't chosen anything himself: one that is clearly quicker than his own, and costs
/// somewhat more than he has. The one that he last looked at comes first.
/// </summary>
static class NextTruck
{
    /// <summary>The number of finished missions from which on a truck is suggested.</summary>
    const int KnowsGame = 2;

    /// <summary>How much more power for its weight the truck has than the player's quickest one, as a factor.</summary>
    const float Quicker = 1.15f;

    /// <summary>The truck's price, as a part of what the player's points and gold are worth.</summary>
    const float LeastPrice = 1.3f;
    const float HighestPrice = 3;

    /// <summary>Points that a player has again after a few drives, however much he has just spent.</summary>
    const int Purse = 10_000;

    /// <summary>Power that an engine gains with each level, as a part of its stock power.</summary>
    const float MoreEachLevel = 0.28f;

    /// <summary>The dealership's list and index of the truck that the player saw last there.</summary>
    static readonly Setting<int> seenList = new("seenTruckList", -1);
    static readonly Setting<int> seenPlace = new("seenTruckPlace", 0);

    /// <summary>A truck for sale.</summary>
    /// <param name="Pull">Its horsepower for each kilogram.</param>
    sealed record Offer(ShopMode List, int Place, VehiclePreset Build, bool IsNew, float Pull)
    {
        /// <summary>
        /// The points that the dealer asks today: less than the usual price if the truck is new or there is a sale. A holiday's free
        /// truck changes nothing, as there is only one.
        /// </summary>
        public int Price =>
            Banner.Instance.VehicleSale.Lower(
                VehicleOffer.For(Build, null, List == ShopMode.Stock, IsNew).Points
            );

        public bool WasSeen => ((int)List, Place) == (seenList.Value, seenPlace.Value);
    }

    /// <summary>All trucks that are sold for points. Reading their builds takes a while, so they are kept.</summary>
    static Offer[]? offers;

    /// <summary>Notes the truck that the player sees at the dealership.</summary>
    public static void See(ShopMode list, int place) =>
        (seenList.Value, seenPlace.Value) = ((int)list, place);

    /// <summary>
    /// Makes a truck the player's savings goal, unless he has chosen one himself, or the one that was suggested is still quicker than
    /// his own and near enough.
    /// </summary>
    public static void Suggest(MenuGarageCarSpawner yard)
    {
        if (
            NativeManager.playerData3.Progress.missionsCompleted < KnowsGame
            || SavingsGoal.Find() != null && !SavingsGoal.IsSuggested
        )
            return;
        offers ??= [.. FindOffers(yard)];
        float own = GarageManager
            .Instance.garageData.ownedVehicles!.Where(static build => build.IsKnownModel)
            .Select(PullOf)
            .DefaultIfEmpty(0)
            .Max();
        int purse = Math.Max(Purse, Payment.Worth);
        Offer[] quicker = Array.FindAll(offers, offer => offer.Pull >= Quicker * own);
        Offer? present = Array.Find(
            quicker,
            offer => SavingsGoal.Truck == ((int)offer.List, offer.Place)
        );
        if (present is not null && present.Price <= HighestPrice * purse)
        {
            Choose(present);
            return;
        }
        Offer[] near = Array.FindAll(
            quicker,
            offer => offer.Price >= LeastPrice * purse && offer.Price <= HighestPrice * purse
        );
        Offer? best =
            Array.Find(near, static offer => offer.WasSeen)
            ?? near.MaxBy(static offer => offer.Pull / offer.Price)
            ?? quicker.MinBy(static offer => offer.Price);
        if (best is null)
            SavingsGoal.Choose(new("", 0));
        else
            Choose(best);
    }

    static IEnumerable<Offer> FindOffers(MenuGarageCarSpawner yard) =>
        from list in new[]
        {
            ShopMode.Stock,
            ShopMode.Crawlers,
            ShopMode.Allrounders,
            ShopMode.Racers,
            ShopMode.Brawlers,
        }
        from truck in yard.ListOf(list).Index()
        where
            truck.Item.buyableCash
            // People in stories pay with these.
            && !(
                list == ShopMode.Stock
                && SpecialMissionManager.vehicleIds.Contains(truck.Item.stockId)
            )
        let build = MenuGarageCarSpawner.BuildOf(truck.Item)
        select new Offer(list, truck.Index, build, truck.Item.isNew, PullOf(build));

    static float PullOf(VehiclePreset build) =>
        Setup.PullOf(build.modelId) * (1 + MoreEachLevel * build.engineUpgradeLevel);

    /// <summary>Makes a truck the savings goal, with the price that the dealer asks today.</summary>
    static void Choose(Offer truck) =>
        SavingsGoal.Choose(
            new(VehicleNames.Of(truck.Build), truck.Price),
            ((int)truck.List, truck.Place),
            isSuggested: true
        );
}
