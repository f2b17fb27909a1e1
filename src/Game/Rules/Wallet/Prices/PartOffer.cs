/*
 * Looks up one attachment's points in the price table, from which the base record derives gold and
 * rare parts.
 */
namespace Vostrane.Game;

/// <summary>The price of a bolt-on part.</summary>
sealed record PartOffer(int Points) : Offer(Points)
{
    private protected override bool IsSmall => true;

    /// <summary>
    /// The vehicle must have a preset. Passing false keeps a mere price query from raising its
    /// additionalPrice.
    /// </summary>
    public static PartOffer For(VehicleInfo vehicle, int category, int id) =>
        new(
            VehiclePriceSerializer.Instance.GetAttachmentPrice(
                vehicle.vehiclePreset!.modelId,
                category,
                id,
                vehicle.vehiclePreset.auxValues[AuxIndex.Variant],
                vehicle,
                false
            )
        );
}
