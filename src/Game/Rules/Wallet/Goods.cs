using System.Text.Json.Serialization;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// Goods that can be bought, stored as data because an order may be finished after a restart. Handing them over changes only
/// the save; the caller updates vehicles and screens.
/// </summary>
[JsonDerivedType(typeof(Part), "part")]
[JsonDerivedType(typeof(Level), "level")]
[JsonDerivedType(typeof(Wheels), "wheels")]
[JsonDerivedType(typeof(Axles), "axles")]
[JsonDerivedType(typeof(Setup), "setup")]
[JsonDerivedType(typeof(Paint), "paint")]
[JsonDerivedType(typeof(Right), "right")]
[JsonDerivedType(typeof(StockVehicle), "stock vehicle")]
[JsonDerivedType(typeof(ReadyVehicle), "ready vehicle")]
[JsonDerivedType(typeof(Project), "project")]
[JsonDerivedType(typeof(AccountItem), "account item")]
[JsonDerivedType(typeof(StorePack), "store pack")]
[JsonDerivedType(typeof(StoreVehicle), "store vehicle")]
[JsonDerivedType(typeof(ShowPlace), "show place")]
public abstract record Goods
{
    /// <summary>Gives the player the goods that he has paid for.</summary>
    /// <param name="build">The vehicle that the goods are for; null if they aren't for a vehicle.</param>
    /// <param name="paid">The price paid in points; the vehicle's resale price depends on it.</param>
    internal abstract void HandOver(VehiclePreset? build, int paid);

    /// <summary>
    /// The catalogue item that the account service itself adds to the player's inventory when it charges the price; null if
    /// there is none.
    /// </summary>
    internal virtual (string Catalog, string Id)? InAccount() => null;

    /// <summary>Goods that are added to one of the player's vehicles.</summary>
    public abstract record ForVehicle : Goods
    {
        internal sealed override void HandOver(VehiclePreset? build, int paid)
        {
            if (build == null)
            {
                Log.Warning($"The vehicle is gone for which {this} was paid");
                return;
            }
            long before = Resale.PaidFor(build);
            Put(build);
            build.NotePaid(before + paid);
        }

        private protected abstract void Put(VehiclePreset build);
    }

    /// <summary>A bolt-on part for a vehicle. Once bought, it can be fitted and removed for free.</summary>
    public sealed record Part(int Category, int Id) : ForVehicle
    {
        private protected override void Put(VehiclePreset build) => build.Own(Category, Id);
    }

    /// <summary>All levels of an upgrade up to the one given by <see cref="Reached"/>.</summary>
    public sealed record Level(int Upgrade, int Reached) : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            build.Upgrade(Upgrade, Math.Max(build.UpgradeLevel(Upgrade), Reached));
        }
    }

    /// <summary>Tyre and rim parts for the wheels of one axle, or for its twin wheels.</summary>
    public readonly record struct Wheel(bool Front, bool Dually, WheelParts Parts);

    public sealed record Wheels(List<Wheel> All) : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            foreach ((bool front, bool dually, WheelParts parts) in All)
            {
                build.AddRimOwnership(front, parts.Rim, parts.Variant, dually);
                build.OwnWheelParts(front, dually, parts.Tire, parts.Bead);
            }
        }
    }

    public sealed record Axles(SuspensionTypes Front, SuspensionTypes Rear) : ForVehicle
    {
        private protected override void Put(VehiclePreset build) => build.OwnAxles(Front, Rear);
    }

    /// <summary>A complete suspension set-up, with the axles and suspension level that it needs.</summary>
    public sealed record Setup(
        SuspensionBuildStyle Style,
        int NeededLevel,
        SuspensionTypes Front,
        SuspensionTypes Rear
    ) : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            build.RaiseSuspension(NeededLevel);
            build.OwnAxles(Front, Rear);
            build.OwnSetup(Style);
        }
    }

    public sealed record Paint(PaintColors Colours, List<WrapLayerInfo> Layers) : ForVehicle
    {
        private protected override void Put(VehiclePreset build) => build.Paint(Colours, Layers);
    }

    /// <summary>
    /// A permission for a vehicle, such as to fit twin wheels to an axle. <c>Value</c> is stored in the vehicle's auxValues
    /// at <c>Index</c>, which is one of <see cref="AuxIndex"/>.
    /// </summary>
    public sealed record Right(int Index, int Value) : ForVehicle
    {
        private protected override void Put(VehiclePreset build) => build.Grant(Index, Value);
    }

    /// <summary>A new vehicle from the dealership, without any extra parts.</summary>
    /// <param name="Model">Number of the vehicle's model.</param>
    /// <param name="Variant">Number of the model's body variant.</param>
    public sealed record StockVehicle(int Model, int Variant) : Goods
    {
        internal override void HandOver(VehiclePreset? build, int paid)
        {
            GarageManager garage = GarageManager.Instance;
            garage.AddStockVehicleToGarage(Model, Variant);
            garage.Select(0);
            garage.garageData.ownedVehicles![0].NotePaid(paid);
        }
    }

    /// <summary>A ready-built vehicle with all its parts.</summary>
    /// <param name="Track">The series of special missions that is completed by buying this vehicle; -1 for none.</param>
    public sealed record ReadyVehicle(VehiclePreset New, int Track = -1) : Goods
    {
        internal override void HandOver(VehiclePreset? build, int paid)
        {
            if (Track >= 0)
            {
                BackendLogin.Instance.Rewards.StartSpecialMissionComplete(
                    $"Special{Track}FinalUnlock"
                );
                GarageManager.Instance.CompleteProjectVehicle(Track, true);
                SpecialMissionManager.Reach(Track, GarageManager.ProjectSteps);
            }
            GarageManager.Instance.AddCustomVehicleToGarage(New);
            GarageManager.Instance.Select(0);
            New.NoteSource();
            New.NotePaid(paid);
        }
    }

    /// <summary>Completes the restoration of a project vehicle, which then moves into the garage.</summary>
    /// <param name="Track">Number of the series of special missions that the vehicle belongs to.</param>
    /// <param name="Finalizer">Id of the catalogue item that completes the restoration.</param>
    /// <param name="Better">Vehicle that the player gets instead of the project vehicle; null for none.</param>
    public sealed record Project(int Track, string Finalizer, VehiclePreset? Better = null) : Goods
    {
        internal override (string, string)? InAccount() =>
            (SpecialMissionsInfo.Catalogue, Finalizer);

        internal override void HandOver(VehiclePreset? build, int paid)
        {
            GarageManager garage = GarageManager.Instance;
            garage.CompleteProjectVehicle(Track, Better == null, paid);
            SpecialMissionManager.Reach(Track, GarageManager.ProjectSteps);
            if (Better == null)
                return;
            Better.NotePaid(paid);
            garage.AddCustomVehicleToGarage(Better);
        }
    }

    /// <summary>A pack bought for real money. The account adds its gold and items; the game adds the rest.</summary>
    /// <param name="Item">Id of the pack in the account's catalogue.</param>
    public sealed record StorePack(string Item, int Points) : Goods
    {
        /// <summary>Whether a store item is a permanent purchase, which stays in the account so that it can be restored.</summary>
        public static bool IsKept(string item) =>
            item
                is "mult25"
                    or "mult50"
                    or "mult75"
                    or "disableads"
                    or "starter_small"
                    or "starter_large";

        internal override (string, string)? InAccount() => ("1", Item);

        internal override void HandOver(VehiclePreset? build, int paid)
        {
            PlayerData2 bought = NativeManager.playerData2;
            bought.has25x |= Item == "mult25";
            bought.has50x |= Item == "mult50";
            bought.has75x |= Item == "mult75";
            NativeManager.playerData3.NoteStarterPack(Item);
            Banner.Instance.DisableAds();
            NativeManager.RefreshMultipliers(false);
            if (Points > 0)
                MoneyManager.Instance!.SubtractMoney(-Points, "purchase", "reward");
        }
    }

    /// <summary>A vehicle from the dealership that was paid for with real money.</summary>
    public sealed record StoreVehicle(Goods Vehicle) : Goods
    {
        /// <summary>Id of the catalogue item for buying a vehicle; it is the same for every vehicle.</summary>
        public const string Item = "premVehicle4";

        /// <summary>
        /// A vehicle's price in the store, converted to points. It determines the vehicle's resale price, and vehicles worth
        /// less aren't offered.
        /// </summary>
        public const int Worth = 60_000;

        internal override (string, string)? InAccount() => ("1", Item);

        internal override void HandOver(VehiclePreset? build, int paid)
        {
            Banner.Instance.DisableAds();
            Vehicle.HandOver(null, Worth);
        }
    }

    /// <summary>Consumables and other items that are kept in the account instead of the save.</summary>
    public sealed record AccountItem(string Catalog, string Id) : Goods
    {
        internal override (string, string)? InAccount() => (Catalog, Id);

        internal override void HandOver(VehiclePreset? build, int paid) { }
    }

    /// <summary>A vehicle's entry in the truck show. The account enters the vehicle when it charges the price.</summary>
    public sealed record ShowPlace : Goods
    {
        internal override void HandOver(VehiclePreset? build, int paid) =>
            BackendLogin.Instance.PlayerFigures.UpdatePlayerStat("CarShowEntrants", 1);
    }
}
