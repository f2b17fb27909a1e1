namespace Vostrane.Tests;

/// <summary>A flat tarmac ground with the player's stock vehicle on it, as a level would have.</summary>
public abstract class VehicleTest : EngineTest
{
    protected readonly StartGame level;

    protected VehicleTest()
    {
        ImageTexture.Install();
        ModelTemplates.Install();
        new GameObject("GameStateManager").Add<GameStateManager>();
        GameObject ground = new("Ground") { Position = new Vector3(500, -1, 500) };
        ground.Add<BoxCollider>().Size = new Vector3(2000, 2, 2000);
        StartGame.presetForNextLevel = new VehiclePreset(0);
        level = new GameObject("CarCollection")
        {
            Tag = "CarCol",
            Position = new Vector3(100, 0, 100),
        }.Add<StartGame>();
        Frames(2);
        while (level.selectedCar == null || level.selectedVehicleInfo!.spawning)
            Frames(1);
        Frames(90);
    }

    protected GameObject Vehicle => level.selectedCar!;
    protected RigidBody Body => Vehicle.Get<RigidBody>()!;
    protected Wheel[] Wheels => Vehicle.Get<Axles>()!.allWheels;
    protected float Speed => Vector3.Dot(Body.Velocity, Vehicle.Forward);

    protected void Drive(float throttle = 0, float brake = 0, float steer = 0, float handbrake = 0)
    {
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        (driver.uiThrottleInput, driver.uiBrakeInput) = (throttle, brake);
        (driver.uiSteerInput, driver.uiHandBrakeInput) = (steer, handbrake);
    }
}
