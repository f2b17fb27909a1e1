/*
 * Steps the active vehicle's stored shifting type through those that its gear count allows and
 * saves each choice at once. The button's label is then read back from the stored preset, as it is
 * when the component is enabled.
 */
namespace Vostrane.Game;

/// <summary>The tuning screen's button that chooses how the selected vehicle's gears are shifted.</summary>
public sealed class SetupRelay : UiRelayGeneric
{
    GarageManager.ShiftingType currentShiftType;
    public Button ShiftingTypeText = null!;

    protected override void OnEnabled() => SetShiftingTypeText();

    void SetShiftingTypeText()
    {
        GarageManager garage = GarageManager.Instance;
        currentShiftType = garage.garageData.ownedVehicles is { Count: > 0 }
            ? garage.GetActiveVehiclePreset().gearShiftingType
            : GarageManager.ShiftingType.SimpleAuto;
        // The type's number is part of the text key, so renumbering the enum would mismatch the
        // labels.
        ShiftingTypeText.Label = Labels.T($"ShiftingType{(int)currentShiftType}");
    }

    /// <summary>A stick with a gate is there only for four or five gears.</summary>
    public void CycleTransmission()
    {
        if (PlayerVehicle.Current is not { } vehicle)
            return;
        int gears = vehicle.vehicleDataContainer!.setup.transmissionData.forwardGears();
        GarageManager.ShiftingType last = gears is 4 or 5
            ? GarageManager.ShiftingType.HPatternManual
            : GarageManager.ShiftingType.SequentialManual;
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        // Comparing with >= also returns a stored type beyond the last one allowed for this gear
        // count to SimpleAuto, instead of stepping further.
        build.gearShiftingType =
            build.gearShiftingType >= last
                ? GarageManager.ShiftingType.SimpleAuto
                : build.gearShiftingType + 1;
        NativeManager.SaveData(false, false);
        SetShiftingTypeText();
    }
}
