namespace Vostrane.Game;

/// <summary>
/// Records a drive and plays it back on the vehicle, so that it can be filmed from any place: engine, gauges, wheels, mud
/// and steering follow the recording.
/// </summary>
public sealed class VehicleRecorder : Component
{
    readonly DriveTimeline timeline = new();
    Drivetrain drivetrain = null!;
    VehicleInfo vehicleInfo = null!;
    CarController carController = null!;

    public bool recording { get; private set; }
    public bool playingBack { get; private set; }

    /// <summary>Length of the recorded drive in seconds.</summary>
    public float Length => timeline.Length;

    protected override void OnCreated()
    {
        drivetrain = Get<Drivetrain>()!;
        vehicleInfo = Get<VehicleInfo>()!;
        carController = Get<CarController>()!;
    }

    /// <summary>Begins a new recording, or ends the running one.</summary>
    public void ToggleRecording()
    {
        recording = !recording;
        if (recording)
            timeline.Clear();
    }

    /// <summary>Plays the drive from its beginning, or stops it.</summary>
    public void TogglePlaying()
    {
        recording = false;
        if (timeline.IsPlaying)
            timeline.Stop();
        else
            timeline.Play();
    }

    protected override void OnFrame()
    {
        if (timeline.IsPlaying != playingBack)
            Switch(timeline.IsPlaying);
        if (playingBack && Clock.Delta > 0)
        {
            timeline.Advance(Clock.Delta, Object);
            timeline.Channels.ReadDrivetrainValues(drivetrain);
            timeline.Channels.ReadVehicleInfoValues(vehicleInfo);
            timeline.Channels.ReadCarControllerValues(carController);
        }
        else if (recording && Clock.Delta > 0)
        {
            VehicleRecorderData data = new();
            data.WriteDrivetrainValues(drivetrain);
            data.WriteVehicleInfoValues(vehicleInfo);
            data.WriteCarControllerValues(carController);
            timeline.Add(Clock.Time, Object, data);
        }
    }

    /// <summary>
    /// Starts playback of the recording (true), or ends it (false). The vehicle then drives on by its normal physics, at the
    /// speed that the recording showed last.
    /// </summary>
    void Switch(bool plays)
    {
        playingBack = vehicleInfo.animated = plays;
        if (vehicleInfo.myBody is not { } body)
            return;
        body.Kinematic = plays;
        if (!plays)
            body.Velocity = timeline.Velocity;
    }

    protected override void OnDestroyed() => vehicleInfo.animated = false;
}
