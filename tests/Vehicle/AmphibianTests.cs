namespace Vostrane.Tests;

/// <summary>The amphibious truck, which steers by driving one side harder.</summary>
public sealed class AmphibianTests() : VehicleTest(model: 19)
{
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ItTurnsFromAStandstillWithPartOfTheGas(float steer)
    {
        Drive(steer: steer);
        Frames(60);
        Drive(throttle: 0.66f, steer: steer);
        Frames(240);
        float turned = Angles.Difference(0, Vehicle.EulerAngles.Y) * steer;
        Assert.True(MathF.Abs(turned) > 30, $"{turned} degrees");
    }
}
