using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Game;

/// <summary>Works out how many points a vehicle is worth with all its parts and upgrades.</summary>
public partial class VehiclePriceSerializer
{
    internal const int WrapLayerPrice = 15000;

    public int EvaluateTotalVehiclePrice(VehiclePreset preset, VehicleInfo? vehicleInfo) =>
        EvaluateTotalVehiclePrice(preset, out _, out _, out _, vehicleInfo);

    /// <summary>
    /// Returns what a vehicle is worth in points, with all its parts and upgrades. If <c>onlyVehicle</c> is true, parts and
    /// upgrades don't count.
    /// </summary>
    public int EvaluateTotalVehiclePrice(
        VehiclePreset preset,
        bool onlyVehicle,
        VehicleInfo? vehicleInfo
    )
    {
        int total = EvaluateTotalVehiclePrice(preset, out int only, out _, out _, vehicleInfo);
        return onlyVehicle ? only : total;
    }

    /// <summary>
    /// Returns the vehicle's total value in points, and how much of it the plain vehicle, its upgrades and its parts are
    /// worth. If the vehicle is in the scene, pass it as <c>vehicleInfo</c>, because it knows the prices of parts that the
    /// price table lacks. Without it, the sum of those prices that was last saved with the vehicle is used.
    /// </summary>
    public int EvaluateTotalVehiclePrice(
        VehiclePreset preset,
        out int vehicleOnlyPrice,
        out int upgradePrice,
        out int attachmentPrice,
        VehicleInfo? vehicleInfo
    )
    {
        int variant = preset.auxValues[AuxIndex.Variant];
        vehicleOnlyPrice = GetVehiclePrice(preset.modelId, variant);
        if (vehicleInfo != null)
            preset.additionalPrice = 0;
        upgradePrice = 0;
        ReadOnlySpan<int> levels =
        [
            preset.engineUpgradeLevel,
            preset.suspensionUpgradeLevel,
            preset.wheelUpgradeLevel,
            preset.auxValues[AuxIndex.WinchLevel],
        ];
        if (Prices?.ElementAtOrDefault(preset.modelId) is { } prices)
            for (int type = 0; type < levels.Length; type++)
                // Adds the prices of all upgrade levels up to the present one. Levels that the price table lacks add nothing.
                upgradePrice += UpgradePrices(prices, type)?.Take(levels[type] + 1).Sum() ?? 0;
        attachmentPrice = preset.additionalPrice;
        foreach ((int category, int id) in preset.OwnedParts)
            attachmentPrice += Math.Max(
                0,
                GetAttachmentPrice(preset.modelId, category, id, variant, vehicleInfo, true)
            );
        attachmentPrice += WrapLayerPrice * (preset.wrapLayers?.Count ?? 0);
        upgradePrice += EvaluateTotalSuspensionPrice(preset);
        return upgradePrice + vehicleOnlyPrice + attachmentPrice;
    }

    /// <summary>Price of all suspensions that were bought for a build.</summary>
    int EvaluateTotalSuspensionPrice(VehiclePreset preset)
    {
        if (preset.ownedFrontSuspensions is null || !preset.IsKnownModel)
            return 0;
        return Sum(
                preset.ownedFrontSuspensions,
                DefaultFrontSuspension[preset.modelId],
                StockFrontSuspension(preset)
            ) + Sum(preset.ownedRearSuspensions, DefaultRearSuspension[preset.modelId]);

        static int Sum(bool[] owned, params ReadOnlySpan<SuspensionTypes> stock)
        {
            int sum = 0;
            for (int type = 0; type < owned.Length; type++)
                if (owned[type] && !stock.Contains((SuspensionTypes)type))
                    sum += EvaluateSuspensionPrice((SuspensionTypes)type);
            return sum;
        }
    }

    public static int EvaluateSuspensionPrice(SuspensionTypes type) =>
        EvaluateSuspensionPrice(type, out _);

    /// <summary>
    /// Price of a suspension type; also tells whether it is sold for gold or rare parts only, as competition suspensions are.
    /// </summary>
    public static int EvaluateSuspensionPrice(SuspensionTypes type, out bool goldRpOnly)
    {
        int price = type switch
        {
            SuspensionTypes.StockSolidAxleLeaf
            or SuspensionTypes.StockSolidAxleCoil
            or SuspensionTypes.StockIndependent
            or SuspensionTypes.TractionBeamIndependent => 11250,
            SuspensionTypes.ProSolidAxleLeaf
            or SuspensionTypes.ProSolidAxleCoilover
            or SuspensionTypes.ProIndependent
            or SuspensionTypes.ProTractionBeamIndependent => 37500,
            SuspensionTypes.CompSolidAxleCoilover
            or SuspensionTypes.CompSolidAxleTrophy
            or SuspensionTypes.CompIndependent
            or SuspensionTypes.CompTractionBeamIndependent => 101250,
            SuspensionTypes.CompSolidAxleLeafHD or SuspensionTypes.CompSolidAxleCoiloverHD =>
                131250,
            SuspensionTypes.MonsterSolidAxleCoiloverHD => 150000,
            _ => 0,
        };
        goldRpOnly = price > 37500;
        return price;
    }
}
