namespace Vostrane.Tests;

/// <summary>A flat tarmac ground with a stock vehicle of the player on it, as a level would have.</summary>
public abstract class VehicleTest : EngineTest
{
    protected readonly StartGame level;

    protected VehicleTest(int model = 0)
    {
        ImageTexture.Install();
        ModelTemplates.Install();
        new GameObject("GameStateManager").Add<GameStateManager>();
        GameObject ground = new("Ground") { Position = new Vector3(500, -1, 500) };
        ground.Add<BoxCollider>().Size = new Vector3(2000, 2, 2000);
        VehicleSpawner.presetForNextLevel = new VehiclePreset(model);
        level = new GameObject("CarCollection")
        {
            Tag = "CarCol",
            Position = new Vector3(100, 0, 100),
        }.Add<StartGame>();
        Frames(2);
        while (PlayerVehicle.Object == null || PlayerVehicle.Current!.spawning)
            Frames(1);
        Frames(90);
    }

    /// <summary>Adds wallet, saves and account, but no interface.</summary>
    protected static void OpenAccount()
    {
        Managers.CreateWithoutInterface();
        // The save is looked for in these frames.
        Frames(30);
        Assert.True(BackendLogin.Instance.LoggedIn);
        // Who owns a truck needs no lessons, and has something worth saving.
        NativeManager.garageData.ownedVehicles = [new VehiclePreset(0)];
        Session.Current.EndFtue();
    }

    /// <summary>Points, gold and rare parts, as wallet and account have them.</summary>
    protected static (int Points, int Gold, int Parts) Balances()
    {
        BackendLogin.Instance.Shop.GetCurrencies();
        Frames(10);
        MoneyManager wallet = MoneyManager.Instance!;
        return (wallet.score, wallet.Gold, wallet.RareParts);
    }

    protected GameObject Vehicle => PlayerVehicle.Object!;
    protected RigidBody Body => Vehicle.Get<RigidBody>()!;
    protected Wheel[] Wheels => Vehicle.Get<Axles>()!.allWheels;
    protected float Speed => Vector3.Dot(Body.Velocity, Vehicle.Forward);

    protected void Drive(float throttle = 0, float brake = 0, float steer = 0, float handbrake = 0)
    {
        MobileCarController driver = Vehicle.Get<MobileCarController>()!;
        driver.TouchThrottle(throttle);
        driver.TouchBrake(brake);
        driver.TouchSteering(steer);
        driver.TouchHandbrake(handbrake);
    }
}
