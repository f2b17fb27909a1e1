/*
 * Drives the amphibious truck in the simulated world and measures where it ends up. Each test sets
 * the controls with Drive, lets Frames pass and then compares heading or position with the start.
 */
namespace Vostrane.Tests;

/// <summary>The amphibious truck, which steers by driving one side harder.</summary>
public sealed class AmphibianTests() : VehicleTest(model: 19)
{
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void ItTurnsFromAStandstillWithPartOfTheGas(float steer)
    {
        // Steers for a while before any gas, so the turn begins from rest with the steering
        // already applied.
        Drive(steer: steer);
        Frames(60);
        Drive(throttle: 0.66f, steer: steer);
        Frames(240);
        float turned = Angles.Difference(0, Vehicle.EulerAngles.Y) * steer;
        Assert.True(MathF.Abs(turned) > 30, $"{turned} degrees");
    }

    [Fact]
    public void APostThatItSlidesAgainstDoesNotGetBetweenItsWheels()
    {
        // Stands just off the right side; with its centre at 0.75 and a height of 1.5 it reaches
        // down to height 0.
        GameObject post = new("Post")
        {
            Position = Vehicle.TransformPoint(new Vector3(1.7f, 0, 0)) with { Y = 0.75f },
        };
        post.Add<BoxCollider>().Size = new Vector3(0.2f, 1.5f, 0.2f);
        Body.Velocity = Vehicle.Right * 6;
        Frames(60);
        // Taken after the sideways slide, so that only the distance driven away from the post
        // counts.
        Vector3 held = Vehicle.Position;
        Drive(throttle: 1);
        Frames(240);
        float away = Vector3.Distance(held, Vehicle.Position);
        Assert.True(away > 4, $"{away} metres");
    }
}
