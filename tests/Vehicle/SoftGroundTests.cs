namespace Vostrane.Tests;

/// <summary>Trucks on ground that gives way.</summary>
public sealed class SoftGroundTests : GameFixture
{
    /// <summary>The strips of the proving ground by their middle, and a place near their southern end.</summary>
    const float Dirt = 180;
    const float Gravel = 140;
    const float Mud = 260;
    const float Start = 110;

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
        float light = Drive(1, Gravel - 5).Depth;
        float heavy = Drive(5, Gravel + 5).Depth;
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

    /// <summary>On a track that turned to mud, every race would be slower than the one before.</summary>
    [Fact]
    public void ARaceTrackStaysFirmHoweverManyTrucksPass()
    {
        float fresh = Drive(1, Dirt - 6).Way;
        for (int pass = 0; pass < 60; pass++)
        for (float x = Dirt + 4; x <= Dirt + 8; x += 0.13f)
        for (float z = Start - 3; z <= Start + 40; z += 0.27f)
            ground.DestroyTerrain(new Vector3(x, 0, z), 0.3f, 1, true, 40);
        Assert.InRange(Drive(1, Dirt + 6).Way, 0.9f * fresh, 1.1f * fresh);
    }

    /// <summary>Drives north for four seconds: the mean depth of the track in metres, and the way driven.</summary>
    (float Depth, float Way) Drive(int model, float x)
    {
        GameObject truck = VehicleFactory.Create(model, new Vector3(x, 0, Start), 0);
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
        Assert.True(truck.Position.Z > Start + 10, $"it stands at {truck.Position}");
        float way = truck.Position.Z - Start;
        GameObject.Destroy(truck);
        Hands.Frame();
        return (track.Average(ground.DepthAt), way);
    }
}
