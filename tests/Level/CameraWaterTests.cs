/*
 * Moves a tiny trigger-sensing sphere with a CameraWaterDetector above, into and out of a water
 * box, and reads the shared Sky fog after each move to see it change and come back.
 */
namespace Vostrane.Tests;

public class CameraWaterTests : EngineTest
{
    [Fact]
    public void Fog_closes_in_under_water_and_lifts_again()
    {
        new GameObject("Controller") { Tag = "CarCol" }
            .Add<StartGame>()
            .Enabled = false;
        GameObject lake = new("Lake") { Position = new(0, -2, 0) };
        // Centred at y = -2 and 4 high, the box spans -4 to 0: a lens at 1 is outside, at -1
        // inside.
        BoxCollider box = lake.Add<BoxCollider>();
        (box.Size, box.IsTrigger) = (new(20, 4, 20), true);
        lake.Add<WaterPhysicsManager>();
        GameObject lens = new("Lens") { Position = new(0, 1, 0) };
        lens.Add<RigidBody>().Kinematic = true;
        SphereCollider reach = lens.Add<SphereCollider>();
        (reach.Radius, reach.IsTrigger, reach.SensesTriggers) = (0.05f, true, true);
        lens.Add<CameraWaterDetector>();
        Vector3 clear = Sky.Fog;

        Assert.Equal((clear, 0), After(1));
        Assert.Equal((new Vector3(0.09f, 0.13f, 0.1f), 15), After(-1));
        Assert.Equal((clear, 0), After(1));

        (Vector3, float) After(float height)
        {
            lens.Position = new(0, height, 0);
            Frames(4);
            return (Sky.Fog, Sky.FogEnd);
        }
    }
}
