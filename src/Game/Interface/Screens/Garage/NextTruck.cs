using ShopMode = Vostrane.Game.MenuGarageCarSpawner.ShopMode;

namespace Vostrane.Game;

/// <summary>
/// Chooses a truck that the player saves for if he hasn't chosen anything himself: one that can do what his own can't, or that is
/// clearly quicker, and that a few drives pay for. It is never a model that he has. The one that he last looked at comes first.
/// </summary>
static class NextTruck
{
    /// <summary>The number of finished missions from which on a truck is suggested.</summary>
    const int KnowsGame = 2;

    /// <summary>How much more power for its weight the truck has than the player's quickest one, as a factor.</summary>
    const float Quicker = 1.15f;

    /// <summary>How many drives away a truck is that is newly suggested.</summary>
    const int Nearest = 2;
    const int Farthest = 10;

    /// <summary>How many drives away the suggested truck may be after the player has spent his points on something else.</summary>
    const int StillNear = 15;

    /// <summary>A dearer truck is suggested once the player's points and gold are worth this multiple of the present one's price.</summary>
    const float Beyond = 1.3f;

    /// <summary>Points that a player has again after a few drives, however much he has just spent.</summary>
    const int Purse = 10_000;

    /// <summary>A newly suggested truck's highest price, as a multiple of what the player has. A beginner's is nearer than others'.</summary>
    const int HighestPrice = 3;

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
        /// Whether the truck is made for something that others can't do, however quick they are: crawls, derbies or swimming.
        /// </summary>
        public bool IsSpecial => List is ShopMode.Crawlers or ShopMode.Brawlers || Swims(Build);

        public bool IsLike(VehiclePreset own) =>
            Swims(Build) ? Swims(own) : FindList(own.sourcePresetName) == List;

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
    /// Makes a truck the player's savings goal, unless he has chosen one himself, or the one that was suggested is still better than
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
        // Trucks earned in stories are left out: beside the monster truck nothing would seem worth its price.
        VehiclePreset[] own =
        [
            .. GarageManager.Instance.garageData.ownedVehicles!.Where(static build =>
                build is { IsKnownModel: true, IsEarned: false }
            ),
        ];
        float pull = own.Select(PullOf).DefaultIfEmpty(0).Max();
        Offer[] better = Array.FindAll(
            offers,
            offer =>
                !Array.Exists(own, build => build.modelId == offer.Build.modelId)
                && (
                    offer.Pull >= Quicker * pull
                    || offer.IsSpecial && !Array.Exists(own, offer.IsLike)
                )
        );
        bool withGold = AccountNews.HasExplainedGold;
        int worth = SavingsGoal.Worth(withGold);
        int purse = Math.Max(Purse, worth);
        int drive = SavingsGoal.PayOfDrive(withGold);
        Offer? present = Array.Find(
            better,
            offer => SavingsGoal.Truck == ((int)offer.List, offer.Place)
        );
        if (
            present is not null
            && present.Price <= purse + StillNear * drive
            && worth < Beyond * present.Price
        )
        {
            Choose(present);
            return;
        }
        int highest = Math.Min(purse + Farthest * drive, HighestPrice * purse);
        Offer? best =
            better
                .Where(offer => offer.Price >= purse + Nearest * drive && offer.Price <= highest)
                .OrderByDescending(static offer => offer.WasSeen)
                .ThenByDescending(static offer => offer.IsSpecial || offer.List == ShopMode.Racers)
                .ThenByDescending(static offer => offer.Pull / offer.Price)
                .FirstOrDefault()
            ?? better.MinBy(offer => Math.Abs(offer.Price - highest));
        if (best is null)
            SavingsGoal.Choose(new("", 0));
        else
            Choose(best);
    }

    /// <summary>
    /// Names the truck that the player saves for, and says how much he still needs and what it is good for.
    /// </summary>
    public static string Tell(MenuGarageCarSpawner yard)
    {
        if (SavingsGoal.Find() is not { } goal)
            return "";
        bool withGold = AccountNews.HasExplainedGold;
        if (
            goal.Currency != Currency.Points
            || SavingsGoal.Truck is not var (number, place)
            || yard.ListOf((ShopMode)number).ElementAtOrDefault(place) is not { } truck
        )
            return goal.Tell(withGold);
        ShopMode list = (ShopMode)number;
        string use =
            list != ShopMode.Stock ? Labels.T($"Next{list}")
            : truck.stockId == Swimmer ? Labels.T("NextSwimmer")
            // The player may have chosen a slower one himself.
            : SavingsGoal.IsSuggested ? Labels.T("NextStock")
            : "";
        return goal.Saved(withGold) >= 1
            ? $"{goal.Tell(withGold)}\n{use}"
            : $"{Labels.T("SavingsFor", goal.Name, Amounts.Points(goal.Price))}\n{use} {Labels.T("SavingsToGo", goal.TellRest(withGold))}";
    }

    const int Swimmer = (int)DefaultAttachmentData.ReadableVehicleNames.Derp;

    static bool Swims(VehiclePreset build) => build.modelId == Swimmer;

    /// <summary>The dealership's list with a ready-built truck; null for stock models.</summary>
    static ShopMode? FindList(string name) =>
        Array
            .Find(offers!, offer => offer.List != ShopMode.Stock && offer.Build.vehicleName == name)
            ?.List;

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
