/*
 * Records one second of driving at a forced speed, lets the car go on for two more, then plays the
 * record back. While it plays, the car is animated and its body kinematic; afterwards physics
 * takes over with the recorded place and speed.
 */
namespace Vostrane.Tests;

public class RecorderTests : AssemblyTest
{
    [Fact]
    public void ARecordedDriveRunsAgainAndThePhysicsGoOnFromItsEnd()
    {
        VehicleInfo car = Spawn(new VehiclePreset(0));
        Frames(240);
        car.drivetrain!.AllowParking(false);
        car.myBody!.Kinematic = false;
        VehicleRecorder recorder = car.Object.Add<VehicleRecorder>();
        recorder.ToggleRecording();
        Vector3 start = car.Position;
        for (int i = 0; i < 60; i++)
        {
            car.myBody.Velocity = new Vector3(0, 0, 8);
            car.drivetrain.Engine.TurnAt(car.drivetrain.Engine.rpm, 320);
            Frames(1);
        }
        recorder.ToggleRecording();
        Vector3 end = car.Position;
        Assert.InRange(end.Z - start.Z, 6, 10);
        Frames(120);

        recorder.TogglePlaying();
        Frames(30);
        Assert.True(car.animated && car.myBody.Kinematic);
        // Thirty frames are half a second, so at 8 metres a second the car should be about 4
        // metres along.
        Assert.InRange(car.Position.Z, start.Z + 2.5f, start.Z + 5.5f);
        Assert.InRange(car.drivetrain.Engine.rpm, 2000, 3100);
        while (recorder.playingBack)
            Frames(1);
        Assert.False(car.animated || car.myBody.Kinematic);
        Assert.InRange(car.Position.Z, end.Z - 0.5f, end.Z + 0.5f);
        Assert.InRange(car.myBody.Velocity.Z, 5, 9);
    }
}
