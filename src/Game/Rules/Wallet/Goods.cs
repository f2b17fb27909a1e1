using System.Text.Json.Serialization;
using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// What can be bought, as data: an order outlives the game that took it. Handing over changes records only; vehicles and
/// screens are refreshed by whoever shows them.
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
public abstract record Goods
{
    /// <param name="build">The vehicle that they are for; null for what is for none.</param>
    internal abstract void HandOver(VehiclePreset? build);

    /// <summary>What the account has to hand over itself, in one with the payment.</summary>
    internal virtual (string Catalog, string Id)? InAccount() => null;

    /// <summary>Goods for a vehicle.</summary>
    public abstract record ForVehicle : Goods
    {
        internal sealed override void HandOver(VehiclePreset? build)
        {
            if (build == null)
                Log.Warning($"The vehicle is gone for which {this} was paid");
            else
                Put(build);
        }

        private protected abstract void Put(VehiclePreset build);
    }

    /// <summary>A bolt-on part. It is the player's; fitting it costs nothing.</summary>
    public sealed record Part(int Category, int Id) : ForVehicle
    {
        private protected override void Put(VehiclePreset build) => build.Own(Category, Id);
    }

    /// <summary>All levels of an upgrade up to one.</summary>
    public sealed record Level(int Upgrade, int Reached) : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            ref int level = ref build.UpgradeLevel(Upgrade);
            level = Math.Max(level, Reached);
        }
    }

    /// <summary>What a wheel is made of, for one axle or its twin wheels.</summary>
    public readonly record struct Wheel(bool Front, bool Dually, WheelParts Parts);

    public sealed record Wheels(List<Wheel> All) : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            foreach ((bool front, bool dually, WheelParts parts) in All)
            {
                build.AddRimOwnership(front, parts.Rim, parts.Variant, dually);
                build.OwnedTires(front, dually)[parts.Tire] = true;
                build.OwnedBeadlocks(front, dually)[parts.Bead] = true;
            }
        }
    }

    public sealed record Axles(SuspensionTypes Front, SuspensionTypes Rear) : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            build.ownedFrontSuspensions[(int)Front] = true;
            build.ownedRearSuspensions[(int)Rear] = true;
        }
    }

    /// <summary>A whole suspension: the work, and the axles and levels that it needs.</summary>
    public sealed record Setup(
        SuspensionBuildStyle Style,
        int NeededLevel,
        SuspensionTypes Front,
        SuspensionTypes Rear
    ) : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            build.suspensionUpgradeLevel = Math.Max(build.suspensionUpgradeLevel, NeededLevel);
            build.ownedFrontSuspensions[(int)Front] = true;
            build.ownedRearSuspensions[(int)Rear] = true;
            List<SuspensionBuildStyle> owned = build.ownedPrebuiltSuspensions ??= [];
            if (Style != SuspensionBuildStyle.User && !owned.Contains(Style))
                owned.Add(Style);
        }
    }

    /// <param name="NewLayers">How many of them are paid for now; what was pasted is not.</param>
    public sealed record Paint(PaintColors Colours, List<WrapLayerInfo> Layers, int NewLayers = 0)
        : ForVehicle
    {
        private protected override void Put(VehiclePreset build)
        {
            ref int given = ref build.auxValues[AuxIndex.GivenWraps];
            int paid = (build.wrapLayers?.Count ?? 0) - given + NewLayers;
            given = Math.Max(0, Layers.Count - Math.Max(0, paid));
            Colours.Put(build);
            build.wrapLayers = Layers;
        }
    }

    /// <summary>A right that the build keeps as a number among its <see cref="AuxIndex"/> values.</summary>
    public sealed record Right(int Index, int Value) : ForVehicle
    {
        private protected override void Put(VehiclePreset build) => build.auxValues[Index] = Value;
    }

    public sealed record StockVehicle(int Model, int Variant) : Goods
    {
        internal override void HandOver(VehiclePreset? build)
        {
            GarageManager.Instance.AddStockVehicleToGarage(Model, Variant);
            GarageManager.Instance.Select(0);
        }
    }

    /// <summary>A vehicle with all that is on it.</summary>
    /// <param name="Track">The track whose project its buyer needs not go on with; -1 for none.</param>
    public sealed record ReadyVehicle(VehiclePreset New, int Track = -1) : Goods
    {
        internal override void HandOver(VehiclePreset? build)
        {
            if (Track >= 0)
            {
                BackendLogin.Instance.StartSpecialMissionComplete($"Special{Track}FinalUnlock");
                GarageManager.Instance.CompleteProjectVehicle(Track, true);
                SpecialMissionManager.StageOf(Track) = GarageManager.ProjectSteps;
            }
            GarageManager.Instance.AddCustomVehicleToGarage(New);
            GarageManager.Instance.Select(0);
        }
    }

    /// <summary>The end of a restoration: the project itself moves into the garage, or a better one in its place.</summary>
    public sealed record Project(int Track, string Finalizer, VehiclePreset? Better = null) : Goods
    {
        internal override (string, string)? InAccount() =>
            (SpecialMissionsInfo.Catalogue, Finalizer);

        internal override void HandOver(VehiclePreset? build)
        {
            GarageManager garage = GarageManager.Instance;
            garage.CompleteProjectVehicle(Track, Better == null);
            SpecialMissionManager.StageOf(Track) = GarageManager.ProjectSteps;
            if (Better != null)
                garage.AddCustomVehicleToGarage(Better);
        }
    }

    /// <summary>Supplies and the like, which lie in the account.</summary>
    public sealed record AccountItem(string Catalog, string Id) : Goods
    {
        internal override (string, string)? InAccount() => (Catalog, Id);

        internal override void HandOver(VehiclePreset? build) { }
    }
}
