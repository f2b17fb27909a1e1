/*
 * Checks how wheels wear, break and are repaired. Some tests hand blows to a wheel's health
 * directly; others crash or drop the whole vehicle through Crash and Land, which repair it and set
 * its pose and speed afresh, so that runs do not add up. The damage preferences are set first, as
 * they decide whether and how hard parts suffer. Crash answers harm, where more is worse, but Land
 * answers health, where 1 is whole.
 */
namespace Vostrane.Tests;

public sealed class WheelDamageTests : VehicleTest
{
    [Fact]
    public void AWornHubLetsTheWheelGoUntilItIsRepaired()
    {
        // Whatever a player's settings say.
        Preferences.SetBool("mechanicalDamageInFreeRoam", true);
        Wheel wheel = Wheels[0];
        float hub = wheel.Health.hubHealth;
        float spring = wheel.Health.springHealth;
        // A light blow must take nothing at all from the hub, so this is compared without any
        // tolerance.
        wheel.Health.ProcessCollision(340, 100, 1, 1, 1);
        Assert.Equal(hub, wheel.Health.hubHealth);
        wheel.Health.ProcessCollision(40000, 100, 1, 1, 1);
        // One blow takes no more than this.
        Assert.Equal(hub - 0.1f, wheel.Health.hubHealth, 0.001f);
        Assert.Equal(spring - 0.2f, wheel.Health.springHealth, 0.001f);
        Assert.True(wheel.newContavo.Damage > 0);

        // With at most 0.1 lost per blow, 100 blows can wear down a hub of up to 10. The limit
        // ends the loop if the wheel never breaks.
        for (int i = 0; i < 100 && !wheel.Health.isBroken; i++)
            wheel.Health.ProcessCollision(40000, 100, 1, 1, 1);
        Assert.True(wheel.Health.isBroken);
        Assert.False(wheel.model!.Active);
        CarDamage damage = Vehicle.Get<CarDamage>()!;
        Assert.Equal(0, damage.wheelHealthPercentage);
        Frames(90);
        // The lost wheel is an object of its own that takes the place of the hidden model, and it
        // must come to lie near the vehicle.
        Assert.True(Vector3.Distance(wheel.Health.brokenWheel!.Position, wheel.Position) < 5);
        Assert.True(Maths.IsFinite(Body.Position));

        damage.PartialWheelRepair();
        Assert.Equal((false, true), (wheel.Health.isBroken, wheel.model.Active));
        Assert.True(wheel.Health.brokenWheel == null);
        // A partial repair puts the wheel back on, but with only a fifth of the hub's full health.
        Assert.Equal(0.2f * wheel.Health.defaultHubHealth, wheel.Health.hubHealth, 0.001f);
        Assert.Equal(wheel.radius, wheel.newContavo.wheel.radius);
    }

    [Fact]
    public void BackAtTheStartALostWheelIsOnAgainWhateverThePlayerWantsRepaired()
    {
        // The preference speaks against repairs, and the restart must put the wheel back on all
        // the same.
        Preferences.SetBool("repairWhenReset", false);
        Wheels[0].Health.BreakWheel(true, false);
        Vehicle.Get<MobileCarController>()!.RestartCar();
        Assert.False(Wheels[0].Health.isBroken);
        Assert.True(Wheels[0].Health.hubHealth > 0);
    }

    /// <summary>Drives into a wide wall and answers what that takes off the wheel that suffers most: one corner may get there first.</summary>
    float Crash(float speed, float aside)
    {
        CarDamage damage = Vehicle.Get<CarDamage>()!;
        PlayerVehicle.Current!.Health.RepairVehicle();
        Vehicle.SetPose(new Vector3(100 + aside, 0.1f, 100), Quaternion.Identity);
        Vehicle.Get<Drivetrain>()!.AllowParking(false);
        Body.Kinematic = false;
        (Body.Velocity, Body.AngularVelocity) = (new Vector3(0, 0, speed), Vector3.Zero);
        Frames(90);
        // Spring, damper and hub each count for one: a whole wheel gives 3 - 2 - 1 = 0, and one
        // with its spring half gone gives 0.5. A broken wheel counts as 3, the worst there is.
        return Wheels.Max(static wheel =>
            wheel.Health.isBroken
                ? 3
                : 3
                    - (wheel.Health.springHealth + wheel.Health.damperHealth)
                        / wheel.Health.defaultSuspensionHealth
                    - wheel.Health.hubHealth / wheel.Health.defaultHubHealth
        );
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(true, 10.3f)]
    [InlineData(false, 0)]
    public void AHarderCrashNeverDoesLessHarm(bool realistic, float aside)
    {
        Preferences.SetBool("mechanicalDamageInFreeRoam", true);
        Preferences.SetBool("realisticMechanicalDamageInFreeRoam", realistic);
        // The wall spans x = 90 to 110. With 10.3 aside the vehicle's middle passes just beyond
        // its end, so only one side hits.
        GameObject wall = new("Wall") { Position = new Vector3(100, 2, 106) };
        wall.Add<BoxCollider>().Size = new Vector3(20, 4, 2);
        // Nothing breaks in the first seconds of a level.
        while (GameStateManager.timeSinceLastSceneLoad < 8)
            Frames(1);
        float[] speeds = [6, 10, 14, 18, 21, 25, 30, 40];
        // The crashes are run one by one in rising order of speed, on the same vehicle.
        float[] harm = [.. speeds.Select(speed => Crash(speed, aside))];
        string all = string.Join(" ", harm);
        // Each speed is compared with the one before it, with 0.01 to spare for noise in the
        // physics.
        for (int i = 1; i < harm.Length; i++)
            Assert.True(harm[i] >= harm[i - 1] - 0.01f, $"{speeds[i]} m/s: {all}");
        Assert.True(harm[0] < 0.1f, all);
        Assert.True(harm[^1] > (realistic ? 2 : 0.3f), all);
    }

    /// <summary>Lets the vehicle fall while it rolls at 30 km/h, and answers the health of its worst spring, damper or wheel.</summary>
    float Land(float height)
    {
        PlayerVehicle.Current!.Health.RepairVehicle();
        Vehicle.SetPose(new Vector3(100, 0.5f + height, 100), Quaternion.Identity);
        Vehicle.Get<Drivetrain>()!.AllowParking(false);
        Body.Kinematic = false;
        (Body.Velocity, Body.AngularVelocity) = (new Vector3(0, 0, 8), Vector3.Zero);
        Frames(150);
        // The weakest part decides, so a result of 1 means that nothing was harmed.
        return Vehicle.Get<CarDamage>()!.componentHealthPercentages.Min();
    }

    [Fact]
    public void SmallJumpsAndStonesHarmNothingAndHardLandingsDo()
    {
        Preferences.SetBool("mechanicalDamageInFreeRoam", true);
        // As in missions.
        Preferences.SetBool("realisticMechanicalDamageInFreeRoam", true);
        while (GameStateManager.timeSinceLastSceneLoad < 8)
            Frames(1);
        GameObject stone = new("Stone") { Position = new Vector3(100, 0, 106) };
        // The stone is 1 m high but centred on the ground, so only half a metre of it sticks out.
        stone.Add<BoxCollider>().Size = new Vector3(20, 1, 1);
        Assert.Equal(0, Crash(5, 0), 0.0001f);
        // It must go before the landings, which roll forward over the same stretch.
        GameObject.Destroy(stone);
        Assert.Equal(1, Land(2), 0.0001f);
        Assert.True(Land(8) < 0.8f);
    }
}
