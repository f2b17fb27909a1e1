/*
 * Carries one moment of a drive between the vehicle and its recording. While recording,
 * VehicleRecorder makes a new object in each frame in which time passes and calls the three Write
 * methods, which fill it from the vehicle; DriveTimeline then keeps it beside the body's pose.
 * During playback the Read methods push the same values back into the vehicle's parts.
 * DriveTimeline blends poses but not these values, so they change in steps from one recorded
 * moment to the next.
 */
namespace Vostrane.Game;

/// <summary>
/// Recorded values at one moment of a drive: everything that affects how the vehicle looks and sounds, except the body's
/// pose.
/// </summary>
public sealed class VehicleRecorderData
{
    /// <summary>
    /// Both wheel arrays have this length, however many wheels the vehicle has, so wheels from the
    /// ninth on are neither recorded nor played back.
    /// </summary>
    const int MostWheels = 8;

    // Recorded values of engine and gearbox.
    float rpm;
    float engineAngularVelo;
    int gear;
    float clutchPosition;
    bool lowGearEngaged;
    bool changingGear;
    float differentialSpeed;
    bool rwdOn;
    float dirtAmount;
    readonly float[] wheelAngularVelocity = new float[MostWheels];
    readonly float[] wheelMuddiness = new float[MostWheels];
    float nitrousMult = 1;
    bool isSlavedToAnotherVehicle;

    // Recorded values of the vehicle as a whole: whether a winch rope is in use, the mode of rear steering, and the lights.
    bool winchedOrWinching;
    int rearWheelSteeringMode;
    bool headlightsOn;
    bool highBeamsOn;

    // Recorded inputs of the driver. "times" says how quickly the pedals and the steering wheel follow these inputs.
    DriverSpec times = new();
    float throttleInput;
    float brakeInput;
    float steerInput;
    float handbrakeInput;
    bool tankSteer;

    public void WriteDrivetrainValues(Drivetrain drivetrain)
    {
        (rpm, engineAngularVelo) = (drivetrain.Engine.rpm, drivetrain.Engine.engineAngularVelo);
        (gear, changingGear) = (drivetrain.Gearbox.gear, drivetrain.Gearbox.changingGear);
        (clutchPosition, lowGearEngaged) = (
            drivetrain.clutch.clutchPosition,
            drivetrain.Gearbox.lowGearEngaged
        );
        differentialSpeed = drivetrain.Differentials.differentialSpeed;
        rwdOn = drivetrain.Differentials.rwdOn;
        dirtAmount = drivetrain.dirtAmount;
        // The axles must exist by now. Wheels are known only by their index here, so allWheels
        // must have the same order in recording and playback.
        Wheel[] wheels = drivetrain.axles!.allWheels;
        for (int i = 0; i < MostWheels; i++)
        {
            // A vehicle with six wheels gets 0 in entries 6 and 7; without the check, wheels[6]
            // would be out of range.
            wheelAngularVelocity[i] = i < wheels.Length ? wheels[i].angularVelocity : 0;
            wheelMuddiness[i] = i < wheels.Length ? wheels[i].Mud.InTread : 0;
        }
        nitrousMult = drivetrain.Engine.nitrousMult;
        isSlavedToAnotherVehicle = drivetrain.isSlavedToAnotherVehicle;
    }

    public void WriteVehicleInfoValues(VehicleInfo vehicleInfo)
    {
        winchedOrWinching = vehicleInfo.winchedOrWinching;
        rearWheelSteeringMode = vehicleInfo.RearSteeringMode;
        // Without lamps both flags keep their default, false.
        if (vehicleInfo.hlc is { } lamps)
            (headlightsOn, highBeamsOn) = (lamps.headlightsOn, lamps.highBeamsOn);
    }

    public void WriteCarControllerValues(CarController carController)
    {
        times = carController.Spec;
        (throttleInput, brakeInput) = (carController.throttleInput, carController.brakeInput);
        (steerInput, handbrakeInput) = (carController.steerInput, carController.handbrakeInput);
        tankSteer = carController.tankSteer;
    }

    public void ReadDrivetrainValues(Drivetrain drivetrain)
    {
        drivetrain.Engine.TurnAt(rpm, engineAngularVelo);
        // The next gear isn't recorded, so the gearbox is given its own present value again.
        drivetrain.Gearbox.Follow(gear, drivetrain.Gearbox.nextGear, changingGear, lowGearEngaged);
        drivetrain.clutch.Hold(clutchPosition);
        drivetrain.Differentials.TurnAt(differentialSpeed, rwdOn);
        drivetrain.SetDirt(dirtAmount);
        Wheel[] wheels = drivetrain.axles!.allWheels;
        // The smaller count is the limit: four wheels use entries 0 to 3, while ten wheels would
        // use all eight and leave the last two as they are.
        for (int i = 0; i < Math.Min(wheels.Length, MostWheels); i++)
        {
            wheels[i].Spin(wheelAngularVelocity[i]);
            wheels[i].Mud.Show(wheelMuddiness[i]);
        }
        drivetrain.Engine.InjectNitrous(nitrousMult);
        drivetrain.ShowCarried(isSlavedToAnotherVehicle);
    }

    public void ReadVehicleInfoValues(VehicleInfo vehicleInfo)
    {
        vehicleInfo.winchedOrWinching = winchedOrWinching;
        // Playback comes here frame after frame, so the mode is passed on only when it differs
        // from the vehicle's.
        if (vehicleInfo.RearSteeringMode != rearWheelSteeringMode)
            vehicleInfo.CycleRearSteeringMode(rearWheelSteeringMode);
        if (vehicleInfo.hlc is { } lamps)
            lamps.Recall(headlightsOn, highBeamsOn);
    }

    public void ReadCarControllerValues(CarController carController)
    {
        // The recorded times go along with the inputs, because the same inputs would take effect
        // at another pace with other times.
        carController.Fit(times);
        carController.PressPedals(throttleInput, brakeInput, steerInput, handbrakeInput);
        carController.SteerByTracks(tankSteer);
    }
}
