namespace Vostrane.Tests;

/// <summary>The view from behind the vehicle.</summary>
public sealed class CameraTests : VehicleTest
{
    readonly GameObject camera;

    public CameraTests()
    {
        camera = new GameObject("Camera Main") { Tag = "MainCamera" };
        camera.Add<Camera>();
        camera.Add<CarCameras>();
        camera.Add<CarCamerasController>();
        Frames(120);
    }

    [Fact]
    public void AnExplosionShakesThePictureForAMoment()
    {
        Vector3 still = camera.Position;
        camera.Get<CarCamerasController>()!.ShakeCamera(0.5f, 1);
        float most = 0;
        for (int frame = 0; frame < 20; frame++)
        {
            Frames(1);
            most = MathF.Max(most, Vector3.Distance(camera.Position, still));
        }
        Assert.InRange(most, 0.2f, 2);
        Frames(40);
        Assert.InRange(Vector3.Distance(camera.Position, still), 0, 0.05f);
    }

    [Fact]
    public void WithAWallCloseBehindTheViewGoesUp()
    {
        float height = camera.Position.Y;
        GameObject wall = new("Wall") { Position = Vehicle.Position - 4 * Vehicle.Forward };
        wall.Rotation = Vehicle.Rotation;
        wall.Add<BoxCollider>().Size = new Vector3(20, 10, 0.5f);
        Frames(300);
        Assert.True(camera.Position.Y > height + 2, $"{height} -> {camera.Position.Y}");
        float settled = camera.Position.Y;
        Frames(60);
        Assert.Equal(settled, camera.Position.Y, 0.05f);
    }
}
