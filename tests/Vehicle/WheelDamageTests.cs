namespace Vostrane.Tests;

public sealed class WheelDamageTests : VehicleTest
{
    [Fact]
    public void AWornHubLetsTheWheelGoUntilItIsRepaired()
    {
        // Whatever a player's settings say.
        Preferences.SetBool("mechanicalDamageInFreeRoam", true);
        Wheel wheel = Wheels[0];
        float hub = wheel.hubHealth;
        float spring = wheel.springHealth;
        wheel.ProcessCollision(340, 100, 1, 1, 1);
        Assert.Equal(hub, wheel.hubHealth);
        wheel.ProcessCollision(40000, 100, 1, 1, 1);
        // One blow takes no more than this.
        Assert.Equal(hub - 0.1f, wheel.hubHealth, 0.001f);
        Assert.Equal(spring - 0.2f, wheel.springHealth, 0.001f);
        Assert.True(wheel.newContavo.Damage > 0);

        for (int i = 0; i < 100 && !wheel.isBroken; i++)
            wheel.ProcessCollision(40000, 100, 1, 1, 1);
        Assert.True(wheel.isBroken);
        Assert.False(wheel.model!.Active);
        CarDamage damage = Vehicle.Get<CarDamage>()!;
        Assert.Equal(0, damage.wheelHealthPercentage);
        Frames(90);
        Assert.True(Vector3.Distance(wheel.brokenWheel!.Position, wheel.Position) < 5);
        Assert.True(Maths.IsFinite(Body.Position));

        damage.PartialWheelRepair();
        Assert.Equal((false, true), (wheel.isBroken, wheel.model.Active));
        Assert.True(wheel.brokenWheel == null);
        Assert.Equal(0.2f * wheel.defaultHubHealth, wheel.hubHealth, 0.001f);
        Assert.Equal(wheel.radius, wheel.newContavo.Radius);
    }
}
