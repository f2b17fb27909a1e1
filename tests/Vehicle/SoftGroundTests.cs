namespace Vostrane.Tests;

/// <summary>Trucks on ground that gives way.</summary>
public sealed class SoftGroundTests : GameFixture
{
    const float Grass = 220;
    const float Mud = 260;

    readonly TerrainDeformer ground;

    public SoftGroundTests()
    {
        ModelTemplates.Install();
        LevelList.Register();
        VehicleSpawner.presetForNextLevel = new VehiclePreset(0);
        Scenes.Load(LevelList.ProvingGround);
        for (int i = 0; i < 900 && !PlayerVehicle.IsReady; i++)
            Hands.Frame();
        ground = GameObject.FindByName("Terrain")!.Get<TerrainDeformer>()!;
    }

    [Fact]
    public void HeavyTrucksPressDeeperTracks()
    {
        float light = Drive(1, Grass - 5).Depth;
        float heavy = Drive(5, Grass + 5).Depth;
        Assert.InRange(light, 0.004f, 0.02f);
        Assert.InRange(heavy, 1.4f * light, 0.04f);
    }

    [Fact]
    public void FinerPhysicsDontMakeMudDeeper()
    {
        float usual = Drive(4, Mud - 4).Way;
        SettingsDataManager.physLevel.Value = 3;
        float fine = Drive(4, Mud + 4).Way;
        SettingsDataManager.physLevel.Value = 0;
        Assert.InRange(fine, 0.7f * usual, 1.2f * usual);
    }

    /// <summary>Drives north for four seconds: the mean depth of the track in metres, and the way driven.</summary>
    (float Depth, float Way) Drive(int model, float x)
    {
        GameObject truck = VehicleFactory.Create(model, new Vector3(x, 0, 60), 0);
        while (truck.Get<VehicleInfo>()!.spawning)
            Hands.Frame();
        PlayerVehicle.Select(truck);
        truck.Get<CarDynamics>()!.SetController("axis");
        MobileCarController driver = truck.Get<MobileCarController>()!;
        List<Vector3> track = [];
        Wheel wheel = truck.Get<Axles>()!.rearAxle.leftWheel!;
        for (int frame = 0; frame < 240; frame++)
        {
            driver.TouchThrottle(0.6f);
            Hands.Frame();
            if (wheel.onGroundDown)
                track.Add(wheel.newContavo.wheelHit.point);
        }
        Assert.True(truck.Position.Z > 70, $"it stands at {truck.Position}");
        float way = truck.Position.Z - 60;
        GameObject.Destroy(truck);
        Hands.Frame();
        return (track.Average(ground.DepthAt), way);
    }
}
