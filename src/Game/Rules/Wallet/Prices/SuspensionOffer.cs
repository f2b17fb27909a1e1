using SuspensionTypes = Vostrane.Game.DefaultAttachmentData.SuspensionTypes;

namespace Vostrane.Game;

/// <summary>
/// Price of new axles or of a complete suspension set-up, without what the vehicle has already. If <c>IsRare</c> is true, it
/// is sold for gold or rare parts only.
/// </summary>
sealed record SuspensionOffer(int Points, bool IsRare) : Offer(Points)
{
    public override bool IsForPoints => !IsRare;

    /// <summary>
    /// The price of new axles for a vehicle, given by the types of its front and rear suspension. Types that the vehicle owns
    /// already cost nothing.
    /// </summary>
    public static SuspensionOffer For(
        VehiclePreset build,
        SuspensionTypes front,
        SuspensionTypes rear
    )
    {
        bool isRare = false;
        int points =
            Missing(build.ownedFrontSuspensions, front) + Missing(build.ownedRearSuspensions, rear);
        return new(points, isRare);

        int Missing(bool[] owned, SuspensionTypes type)
        {
            if (owned[(int)type])
                return 0;
            int price = VehiclePriceSerializer.EvaluateSuspensionPrice(type, out bool rare);
            isRare |= rare;
            return price;
        }
    }

    /// <summary>Price of a complete set-up: its axles, the upgrade levels that it needs, and a charge for the work.</summary>
    public static SuspensionOffer For(VehiclePreset build, SuspensionPrebuilt setup)
    {
        int points = setup.BuildStyle switch
        {
            SuspensionBuildStyle.User => 0,
            SuspensionBuildStyle.AllRounderPro
            or SuspensionBuildStyle.RacerPro
            or SuspensionBuildStyle.CrawlerPro => 25000,
            _ => 75000,
        };
        for (
            int level = build.suspensionUpgradeLevel + 1;
            level <= setup.requiredSuspensionLevel;
            level++
        )
            points += VehiclePriceSerializer.Instance.GetUpgradePrice(
                build.modelId,
                UpgradeOffer.Suspension,
                level
            );
        SuspensionOffer axles = For(build, setup.frontSuspensionType, setup.rearSuspensionType);
        return axles with { Points = points + axles.Points };
    }
}
