namespace Vostrane.Game;

/// <summary>Vehicle that is only on show. Its wheels can be turned and its brakes locked.</summary>
public sealed class DummyController
{
    public VehiclePreset preset;
    float steering;
    bool brakesLocked;
    GameObject? dummyObject;
    public MobileCarController? dummyController;
    public VehicleInfo? dummyVehicleInfo;

    public DummyController(
        VehiclePreset preset,
        float steering,
        bool brakesLocked,
        GameObject place
    )
    {
        (this.preset, this.steering, this.brakesLocked) = (preset, steering, brakesLocked);
        dummyObject = VehicleSpawner.Current!.SpawnNewVehicleNoStrings(
            preset,
            place.Position,
            place.Rotation,
            false
        );
        if (dummyObject == null)
            return;
        dummyVehicleInfo = dummyObject!.Get<VehicleInfo>();
        dummyController = dummyObject.Get<MobileCarController>();
        if (dummyController != null)
            dummyController!.isDummy = true;
        Hold();
    }

    void Hold()
    {
        if (dummyController == null)
            return;
        MobileCarController hands = dummyController!;
        hands.PressPedals(hands.throttleInput, hands.brakeInput, steering, hands.handbrakeInput);
        hands.HoldByBrakes(brakesLocked);
    }

    /// <summary>
    /// Applies the show vehicle's steering angle, brakes, paint and dirt again. Creating a vehicle resets some of them, so
    /// this is called a little later.
    /// </summary>
    public void RefreshControls()
    {
        Hold();
        if (dummyVehicleInfo == null)
            return;
        dummyVehicleInfo!.Paint.RefreshPaint();
        dummyVehicleInfo.Dirt.SetDirty(100 * preset.dirtiness);
    }
}
