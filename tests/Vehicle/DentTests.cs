namespace Vostrane.Tests;

public class DentTests : AssemblyTest
{
    static MeshRenderer Body(VehicleInfo vehicle) =>
        vehicle.Object.Find("Body")!.GetInChildren<MeshRenderer>()!;

    /// <summary>Rolls into a wall, and goes on pushing against it if it is that slow.</summary>
    static VehicleInfo Crash(float speed, out Mesh whole)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        whole = Body(vehicle).Mesh!;
        GameObject wall = new("Wall") { Position = new Vector3(100, 1, 103.6f) };
        wall.Add<BoxCollider>().Size = new Vector3(1, 3, 1);
        // Nothing breaks in the first seconds of a level.
        while (Clock.Time < 8)
            Frames(1);
        vehicle.Object.SetPose(new Vector3(100, 0, 99.5f), Quaternion.Identity);
        vehicle.drivetrain!.controllingFreeze = vehicle.myBody!.Kinematic = false;
        for (int frame = 0; frame < 90; frame++)
        {
            if (frame == 0 || speed < 1)
                vehicle.myBody.Velocity = new Vector3(0, 0, speed);
            Frames(1);
        }
        GameObject.Destroy(wall);
        return vehicle;
    }

    static float Deepest(Mesh dented, Mesh whole) =>
        dented.Positions.Zip(whole.Positions, Vector3.Distance).Max();

    [Fact]
    public void ADentStaysInTheBuildUntilItIsRepaired()
    {
        VehicleInfo vehicle = Crash(16, out Mesh whole);
        Mesh dented = Body(vehicle).Mesh!;
        Assert.InRange(Deepest(dented, whole), 0.03f, 0.2f);

        vehicle.Object.Position += new Vector3(20, 0, 0);
        // Another vehicle of the model is whole; one from the same build has the same dent.
        VehicleInfo other = Spawn(new VehiclePreset(11));
        Assert.Same(whole, Body(other).Mesh);
        other.Object.Position -= new Vector3(20, 0, 0);
        Mesh again = Body(Spawn(vehicle.vehiclePreset!)).Mesh!;
        Assert.InRange(Deepest(again, dented), 0, 0.002f);

        vehicle.RepairVehicle();
        Assert.Same(whole, Body(vehicle).Mesh);
        Assert.Empty(vehicle.vehiclePreset!.savedHits);
    }

    [Fact]
    public void LeaningOnAWallLeavesNoDent()
    {
        VehicleInfo vehicle = Crash(0.6f, out Mesh whole);
        Assert.Same(whole, Body(vehicle).Mesh);
        Assert.Empty(vehicle.vehiclePreset!.savedHits);
    }

    /// <summary>Objects that show broken glass or lamps.</summary>
    static string[] Broken(VehicleInfo vehicle) =>
        [
            .. vehicle
                .Object.GetAllInChildren<MeshRenderer>()
                .Where(static renderer => renderer.Materials.Exists(VehicleInfo.IsBroken))
                .Select(static renderer => renderer.Name)
                .Order(),
        ];

    static bool Shines(VehicleInfo vehicle, string lamp) =>
        vehicle.Object.Find(lamp)!.GetInChildren<Flare>() != null;

    [Fact]
    public void GlassAndLampsBreakWhereTheyAreHitUntilTheyAreRepaired()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        MeshRenderer pane = vehicle
            .Object.GetAllInChildren<MeshRenderer>()
            .Find(static renderer => renderer.Name == "GlassFront")!;
        Vector3 lamp = vehicle.Object.Find("HeadlightLeft")!.Position;
        int slots = pane.Materials.Count;
        foreach (
            Vector3 place in (Vector3[])[lamp, pane.Bounds.Centre with { Y = pane.Bounds.Max.Y }]
        )
            vehicle.carDamage!.EnqueueHit(
                new PendingHit
                {
                    localPoint = vehicle.Object.InverseTransformPoint(place),
                    relVelocity = new Vector3(0, 0, 12),
                    impulseMagnitude = 25000,
                    cos = 1,
                    derbyMult = 2,
                    sign = -1,
                    attachmentId = (-1, -1),
                }
            );
        Frames(60);
        string[] broken = Broken(vehicle);
        Assert.Contains(pane.Name, broken);
        Assert.DoesNotContain("GlassRear", broken);
        Assert.False(Shines(vehicle, "HeadlightLeft"));
        Assert.True(Shines(vehicle, "HeadlightRight"));
        vehicle.BuildMaterialRegistry(false);
        Assert.Equal(broken, Broken(vehicle));

        vehicle.Object.Position += new Vector3(20, 0, 0);
        VehicleInfo again = Spawn(vehicle.vehiclePreset!);
        Assert.Equal(broken, Broken(again));
        Assert.False(Shines(again, "HeadlightLeft"));

        vehicle.RepairVehicle();
        Assert.Empty(Broken(vehicle));
        Assert.Equal(slots, pane.Materials.Count);
        Assert.True(Shines(vehicle, "HeadlightLeft"));
    }
}
