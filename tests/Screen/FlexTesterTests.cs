namespace Vostrane.Tests;

public sealed class FlexTesterTests() : YardFixture(1)
{
    [Fact]
    public void ARaisedWheelIsPressedInWhileItsNeighbourHangsAndADropComesBackToRest()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        SuspensionMenu menu = Ui.ScreenOf<SuspensionMenu>(UIManager.MenusEnum.Suspension);
        FlexTester tester = GameObject.FindFirst<FlexTester>()!;
        Assert.False(tester.ElementFL.Active);
        Until(() => tester.ElementFL.Active);
        Frames(120);
        Axles axles = tester.currentVehAxles!;
        float rest = Pressed(axles.frontAxle.leftWheel!);
        menu.SetLift(0, 1);
        Frames(240);
        Assert.InRange(Pressed(axles.frontAxle.leftWheel!), rest + 0.1f, 1);
        Assert.InRange(Pressed(axles.frontAxle.rightWheel!), 0, rest - 0.1f);
        // The first press only lowers what is raised.
        menu.Jump();
        Assert.False(tester.jumping);
        Frames(200);
        Assert.InRange(Pressed(axles.frontAxle.leftWheel!), rest - 0.05f, rest + 0.05f);
        float height = axles.Position.Y;
        menu.Jump();
        Frames(25);
        Assert.InRange(axles.Position.Y, height + 0.1f, height + 1);
        Until(() => !tester.jumping);
        Assert.InRange(axles.Position.Y, height - 0.05f, height + 0.05f);

        for (int mode = 1; mode <= 6; mode++)
        {
            tester.Shake();
            Assert.Equal(mode % 6, tester.shakeMode);
        }
        menu.BackAction();
        Assert.False(tester.Object.Active);

        static float Pressed(Wheel wheel) => wheel.newContavo.spring.compression;
    }
}
