using System.Collections;
using AttachmentCategories = Vostrane.Game.DefaultAttachmentData.AttachmentCategories;

namespace Vostrane.Game;

/// <summary>
/// Lets the player choose what the selected part on the vehicle's roof or load bed carries: a spare wheel, gear, or nothing.
/// </summary>
public sealed class SpareAndGearSelector : Component
{
    public Toggle GearToggle = null!;
    public Toggle SpareToggle = null!;

    Attachment? currentAttachment;
    VehicleInfo? currentVehicleInfo;
    bool bedCategory;

    /// <summary>
    /// Updates the switches for gear and a spare wheel, and hides those for what the selected part can't carry. Waits some
    /// frames first, until the part has been attached to the vehicle.
    /// </summary>
    public void Refresh(AttachmentManager parts) => StartRoutine(RefreshRoutine(parts));

    IEnumerator RefreshRoutine(AttachmentManager parts)
    {
        for (int frame = 0; frame < 3; frame++)
            yield return null;
        if (parts == null)
            yield break;
        currentVehicleInfo = parts.vehicleInfo;
        currentAttachment = parts.previewedAttachment.Living()?.Get<Attachment>();
        AttachmentCategories category = (AttachmentCategories)parts.tempType;
        bedCategory = category == AttachmentCategories.Beds;
        bool canCarry =
            currentAttachment != null && (bedCategory || category == AttachmentCategories.Top);
        VehiclePreset build = currentVehicleInfo!.vehiclePreset!;
        Offer<RackGear>(GearToggle, canCarry, bedCategory ? build.bedGear : build.roofGear);
        Offer<SpareTireLocation>(
            SpareToggle,
            canCarry,
            bedCategory ? build.bedSpare : build.roofSpare
        );
    }

    void Offer<T>(Toggle toggle, bool canCarry, bool state)
        where T : Component
    {
        toggle.Object.Active = canCarry && currentAttachment!.GetInChildren<T>(true) != null;
        toggle.SetSilently(state);
    }

    public void OnGearToggle(bool state)
    {
        VehiclePreset build = currentVehicleInfo!.vehiclePreset!;
        (bedCategory ? ref build.bedGear : ref build.roofGear) = state;
        currentAttachment.Living()?.InitRackGear();
    }

    public void OnSpareToggle(bool state)
    {
        VehiclePreset build = currentVehicleInfo!.vehiclePreset!;
        (bedCategory ? ref build.bedSpare : ref build.roofSpare) = state;
        currentVehicleInfo.carUpgrader!.WheelFitting.RefreshSpare();
    }
}
