/*
 * Checks that fast parts are drawn as a blurred disc. The tests compare renderer bounds: the
 * hidden shape must have shrunk to nothing, and the one shown must have its real size. Both spawn
 * a preset and look up its renderers; the wheel is then given speeds by hand, while the fan only
 * needs a few frames to pass.
 */
namespace Vostrane.Tests;

public class SpinBlurTests : AssemblyTest
{
    [Fact]
    public void AFastWheelShowsADishInPlaceOfItsSpokes()
    {
        ScalableTire tire = Spawn(new VehiclePreset(11)).axles!.rearAxle.leftWheel!.myScalableTire!;
        RimReference rim = tire.rimRef!;
        // Read before the first SetSpeed, while the rim is still sharp, because the later checks
        // are measured against it.
        float size = rim.RimRenderer!.Bounds.Size.Y;
        // Once blurred it stays so until it is clearly slower.
        foreach (
            (float speed, bool fast) in new[] { (38f, false), (60, true), (38, true), (20, false) }
        )
        {
            // The rows depend on their order: 38 is expected sharp when it comes from rest, but
            // blurred when it follows 60.
            tire.spinWheel!.SetSpeed(speed);
            Assert.Equal(fast ? 0 : size, rim.RimRenderer.Bounds.Size.Y, 0.001f);
            Assert.Equal(fast ? size : 0, rim.SpokesSpinRenderer!.Bounds.Size.Y, 0.01f);
        }

        // A wheel that comes off at speed lies about sharp.
        tire.spinWheel!.SetSpeed(60);
        tire.wheel!.Health.BreakWheel(true, false);
        RimReference lost = tire.wheel.Health.brokenWheel!.GetInChildren<RimReference>()!;
        Assert.True(lost.RimRenderer!.Bounds.Size.Y > 0.9f * size);
    }

    [Fact]
    public void ARunningFanShowsADiscInPlaceOfItsBlades()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(24));
        Frames(3);
        MeshRenderer fan = vehicle.Object.Find("Fan")!.Get<MeshRenderer>()!;
        MeshRenderer disc = vehicle.Object.Find("Disc")!.Get<MeshRenderer>()!;
        Assert.Equal(0, fan.Bounds.Size.Length(), 0.001f);
        Assert.InRange(disc.Bounds.Size.Length(), 0.4f, 0.6f);
    }
}
