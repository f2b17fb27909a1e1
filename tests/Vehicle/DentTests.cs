/*
 * Checks how blows dent a vehicle, break its glass and lamps, and are told to other players. A
 * blow comes from a real crash, from a PendingHit put in the queue of CarDamage, or as a call from
 * another player; it is worked off over the following frames, which is why tests run about 60 of
 * them before they look. Its effects are a new mesh on the body and an entry in savedHits of the
 * build, from which a later vehicle gets the same damage. RepairVehicle empties that list and puts
 * the shared, whole mesh back, so "whole" is tested by reference.
 */
namespace Vostrane.Tests;

public class DentTests : AssemblyTest
{
    /// <summary>
    /// A dent gives the renderer another mesh, so the mesh has to be read from it again after each
    /// blow; one kept from before stays the whole one.
    /// </summary>
    static MeshRenderer Body(VehicleInfo vehicle) =>
        vehicle.Object.Find("Body")!.GetInChildren<MeshRenderer>()!;

    /// <summary>Rolls into a wall, and goes on pushing against it if it is that slow.</summary>
    static VehicleInfo Crash(
        float speed,
        out Mesh whole,
        Action<string, NetworkView.Targets, object[]>? hear = null
    )
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        // Listens before anything can hit. Adding null to an event changes nothing, so tests
        // without a listener need no check.
        vehicle.networkView!.Called += hear;
        whole = Body(vehicle).Mesh!;
        // The wall is 1 deep, so its face is at Z = 103.1, which is 3.6 ahead of the origin of the
        // vehicle once that is set back to 99.5.
        GameObject wall = new("Wall") { Position = new Vector3(100, 1, 103.6f) };
        wall.Add<BoxCollider>().Size = new Vector3(1, 3, 1);
        // Nothing breaks in the first seconds of a level.
        while (GameStateManager.timeSinceLastSceneLoad < 8)
            Frames(1);
        vehicle.Object.SetPose(new Vector3(100, 0, 99.5f), Quaternion.Identity);
        // A vehicle from Spawn is parked and its body is kinematic. It has to be freed from both,
        // or the velocity given below wouldn't carry it into the wall.
        vehicle.drivetrain!.AllowParking(false);
        vehicle.myBody!.Kinematic = false;
        for (int frame = 0; frame < 90; frame++)
        {
            // A fast vehicle is pushed once and then left to the crash. Below 1 m/s the speed is
            // renewed in each of the 90 frames, which makes it lean on the wall.
            if (frame == 0 || speed < 1)
                vehicle.myBody.Velocity = new Vector3(0, 0, speed);
            Frames(1);
        }
        // Clears the place, as tests spawn further vehicles right behind it.
        GameObject.Destroy(wall);
        return vehicle;
    }

    /// <summary>
    /// The farthest that any vertex has moved. Zip ends with the shorter list, so vertices that
    /// were added by splitting are left out; this relies on the first ones keeping their order.
    /// </summary>
    static float Deepest(Mesh dented, Mesh whole) =>
        dented.Positions.Zip(whole.Positions, Vector3.Distance).Max();

    [Fact]
    public void ADentStaysInTheBuildUntilItIsRepaired()
    {
        VehicleInfo vehicle = Crash(16, out Mesh whole);
        Mesh dented = Body(vehicle).Mesh!;
        Assert.InRange(Deepest(dented, whole), 0.03f, 0.2f);

        // Spawn uses the same place again, so each vehicle is moved 20 aside before the next one
        // arrives.
        vehicle.Object.Position += new Vector3(20, 0, 0);
        // Another vehicle of the model is whole; one from the same build has the same dent.
        VehicleInfo other = Spawn(new VehiclePreset(11));
        // The very same mesh object: the dent must have gone into a copy, as vehicles of a model
        // share the whole one.
        Assert.Same(whole, Body(other).Mesh);
        other.Object.Position -= new Vector3(20, 0, 0);
        Mesh again = Body(Spawn(vehicle.vehiclePreset!)).Mesh!;
        // A rounding may decide whether an edge is split: only the corners it was made with come in the same order.
        float apart = dented
            .Positions.Take(whole.Positions.Length)
            .Zip(again.Positions, Vector3.Distance)
            .Max();
        Assert.InRange(apart, 0, 0.002f);

        vehicle.Health.RepairVehicle();
        Assert.Same(whole, Body(vehicle).Mesh);
        Assert.Empty(vehicle.vehiclePreset!.savedHits);

        // A dent that is only on its way then doesn't come after the repair.
        vehicle.carDamage!.EnqueueHit(Hit(new Vector3(0, 1, 2), -Vector3.UnitZ));
        // Two frames are too few for the blow to show, as the next line confirms. So the repair
        // meets a blow that is still waiting and has to drop it too; the 60 frames after it would
        // be ample for it to appear.
        Frames(2);
        Assert.Same(whole, Body(vehicle).Mesh);
        vehicle.Health.RepairVehicle();
        Frames(60);
        Assert.Same(whole, Body(vehicle).Mesh);
    }

    /// <summary>Ground as soft as sand swallows a drop onto the wheels, but not one onto the roof.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(180, true)]
    public void RollingOverOnSoftGroundMarksTheRoof(float roll, bool marked)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        GameObject sand = new("Terrain") { Position = new Vector3(100, 1, 100) };
        sand.Add<TerrainCollider>().SetHeights(new GroundHeights(65), new Vector3(64, 1, 64));
        // One weight of 255 gives the whole terrain to its only material, and that one is marked
        // as deformable.
        SurfaceTypes ground = sand.Add<SurfaceTypes>();
        (ground.size, ground.weightSide, ground.weights) = (64, 1, [new([255])]);
        (ground.materials, ground.deformable) = ([PhysicsMaterial.Default], [true]);
        ground.deformIntensities = [12];
        // Nothing breaks in the first seconds of a level.
        while (GameStateManager.timeSinceLastSceneLoad < 8)
            Frames(1);
        // Dropped from 4 above the sand, either upright or turned over onto its roof. The height
        // is the same, so only the roll can make the difference.
        vehicle.Object.SetPose(new Vector3(130, 5, 130), Angles.ToRotation(0, 0, roll));
        vehicle.drivetrain!.AllowParking(false);
        vehicle.myBody!.Kinematic = false;
        Frames(150);
        Assert.Equal(marked, vehicle.vehiclePreset!.savedHits.Count > 0);
    }

    [Fact]
    public void LeaningOnAWallLeavesNoDent()
    {
        // Blows are told to others only in a room, so without one the last check would prove
        // nothing.
        EnterRoom();
        List<string> told = [];
        VehicleInfo vehicle = Crash(0.6f, out Mesh whole, (call, _, _) => told.Add(call));
        Assert.Same(whole, Body(vehicle).Mesh);
        Assert.Empty(vehicle.vehiclePreset!.savedHits);
        Assert.DoesNotContain(nameof(CarDamage.ApplyRemoteHit), told);
    }

    [Fact]
    public void ANameStaysInFrontOfItsDentedPlate()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(0));
        MeshRenderer name = vehicle
            .Object.GetAllInChildren<MeshRenderer>()
            .First(static renderer => renderer.Name == "PlateText");
        // The name is a child of its plate and has a mesh of its own. Both whole meshes are kept
        // to find out later which vertices belong together.
        MeshRenderer plate = name.Object.Parent!.Get<MeshRenderer>()!;
        (Mesh flat, Mesh whole) = (name.Mesh!, plate.Mesh!);
        Vector3 middle = name.Object.TransformPoint(flat.Bounds.Centre);
        Vector3 place = vehicle.Object.InverseTransformPoint(middle);
        // The blow goes towards the middle of the vehicle: a plate at the front, with Z above 0,
        // is struck along -Z, one at the rear along +Z.
        vehicle.carDamage!.EnqueueHit(Hit(place, new Vector3(0, 0, -MathF.Sign(place.Z))));
        Frames(60);
        Assert.InRange(Deepest(name.Mesh!, flat), 0.02f, 0.3f);
        float side = MathF.Sign(flat.Normals[0].Z);
        for (int i = 0; i < flat.Positions.Length; i++)
        {
            // The letters lie 4 mm in front of the whole plate, on the side that their normals
            // face. Going back by that much gives the point of the plate behind this vertex.
            Vector3 behind = flat.Positions[i] - new Vector3(0, 0, 0.004f * side);
            // Gives -1 if the plate has no vertex there, and the test then fails on the index
            // below.
            int corner = Array.FindIndex(
                whole.Positions,
                p => Vector3.Distance(p, behind) < 0.0001f
            );
            // Depths are compared in local coordinates, as the name has no offset against its
            // plate. From 1 mm to 2 cm in front, the letters neither sink into the dent nor float
            // above it.
            float gap = name.Mesh!.Positions[i].Z - plate.Mesh!.Positions[corner].Z;
            Assert.InRange(gap * side, 0.001f, 0.02f);
        }
    }

    /// <summary>Objects that show broken glass or lamps.</summary>
    static string[] Broken(VehicleInfo vehicle) =>
        [
            .. vehicle
                .Object.GetAllInChildren<MeshRenderer>()
                .Where(static renderer => renderer.Materials.Exists(VehicleMaterials.IsBroken))
                .Select(static renderer => renderer.Name)
                .Order(),
        ];

    /// <summary>
    /// The glow of a lamp is a Flare below its object, which is gone when the lamp is broken.
    /// </summary>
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
        // Broken glass may change the list of materials, so its length is kept to see whether the
        // repair restores it.
        int slots = pane.Materials.Count;
        // Two blows are queued together: on the left headlight and on the top edge of the
        // windscreen. The rear glass and the right lamp are the proof that damage stays local.
        foreach (
            Vector3 place in (Vector3[])[lamp, pane.Bounds.Centre with { Y = pane.Bounds.Max.Y }]
        )
            vehicle.carDamage!.EnqueueHit(
                Hit(vehicle.Object.InverseTransformPoint(place), -Vector3.UnitZ)
            );
        Frames(60);
        string[] broken = Broken(vehicle);
        Assert.Contains(pane.Name, broken);
        Assert.DoesNotContain("GlassRear", broken);
        Assert.False(Shines(vehicle, "HeadlightLeft"));
        Assert.True(Shines(vehicle, "HeadlightRight"));
        // Painting goes over the renderers again and must not cover up what is broken.
        vehicle.Paint.RefreshChildrenRenderers();
        Frames(30);
        Assert.Equal(broken, Broken(vehicle));

        vehicle.Object.Position += new Vector3(20, 0, 0);
        // Only the build is handed over, so the broken pane and lamp have to come back from its
        // saved hits.
        VehicleInfo again = Spawn(vehicle.vehiclePreset!);
        Assert.Equal(broken, Broken(again));
        Assert.False(Shines(again, "HeadlightLeft"));

        vehicle.Health.RepairVehicle();
        Assert.Empty(Broken(vehicle));
        Assert.Equal(slots, pane.Materials.Count);
        Assert.True(Shines(vehicle, "HeadlightLeft"));
    }

    /// <summary>
    /// A strong frontal blow of 12 m/s along the given direction, which should have length 1. Only
    /// place and direction vary, so the tests can be compared. The vehicles here aren't turned, so
    /// directions of the vehicle and of the world agree.
    /// </summary>
    static PendingHit Hit(Vector3 localPoint, Vector3 way) =>
        new()
        {
            localPoint = localPoint,
            relVelocity = way * 12,
            impulseMagnitude = 25000,
            cos = 1,
            derbyMult = 2,
            sign = -1,
            attachmentId = (-1, -1),
        };

    /// <summary>Large triangles are split for a dent; where they only lie side by side, no gap may open.</summary>
    [Fact]
    public void ADentedBoxStaysClosed()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        MeshRenderer body = Body(vehicle);
        Mesh box = body.Mesh = Shapes.Box(new Vector3(1.6f, 1, 3));
        // On the upper front edge, 0.1 from the corner: half the box is 0.8, 0.5 and 1.5. The dent
        // thus crosses from one face to others, where a gap could open.
        Vector3 corner = body.Object.TransformPoint(new Vector3(0.7f, 0.5f, 1.5f));
        vehicle.carDamage!.EnqueueHit(
            Hit(vehicle.Object.InverseTransformPoint(corner), -Vector3.UnitZ)
        );
        Frames(60);
        Mesh dented = body.Mesh!;
        // Makes sure that triangles were split at all; an untouched box would be closed anyway.
        Assert.True(dented.Positions.Length > 4 * box.Positions.Length);
        // Counts each edge with its direction. In a closed surface, an edge that one triangle runs
        // from A to B is run from B to A by its neighbour. The keys are positions, not indices, so
        // vertices that faces keep separately at one place count as the same.
        Dictionary<(Vector3, Vector3), int> edges = [];
        foreach (int[] part in dented.Parts)
            for (int i = 0; i < part.Length; i++)
            {
                Vector3 from = dented.Positions[part[i]];
                // The third corner of a triangle leads back to its first: the indices 3, 4, 5 give
                // the edges 3-4, 4-5 and 5-3.
                Vector3 to = dented.Positions[part[i % 3 == 2 ? i - 2 : i + 1]];
                edges[(from, to)] = edges.GetValueOrDefault((from, to)) + 1;
            }
        // If only one of two neighbours is split at M, one side has A to B and the other B to M
        // and M to A. None of these has its opposite, and the test fails.
        Assert.DoesNotContain(
            edges,
            edge => edges.GetValueOrDefault((edge.Key.Item2, edge.Key.Item1)) != edge.Value
        );
    }

    [Fact]
    public void InARoomOthersSeeTheSameDent()
    {
        VehicleInfo copy = Spawn(new VehiclePreset(11));
        copy.Object.Position += new Vector3(20, 0, 0);
        // Makes this vehicle the copy of one that player 2 drives, so that blows reach it only by
        // calls.
        copy.networkView!.owner = copy.networkView.creator = 2;
        EnterRoom();
        VehicleInfo vehicle = Crash(16, out Mesh whole, OnCall);
        float own = Deepest(Body(vehicle).Mesh!, whole);
        Assert.InRange(Deepest(Body(copy).Mesh!, whole), 0.9f * own, 1.1f * own);
        Assert.Equal(vehicle.carDamage!.collisionAttachmentId, (0, 0));

        void OnCall(string call, NetworkView.Targets to, object[] values)
        {
            // Other calls of the crashing vehicle are of no interest to its copy.
            if (call != nameof(CarDamage.ApplyRemoteHit))
                return;
            // Its owner's state comes all the time, and with it how much blows count for him.
            RoomStream state = new();
            // This runs while Crash is still under way and its result isn't assigned yet, so the
            // vehicle is searched for as the one that isn't the copy.
            GameObject.FindAll<VehicleInfo>().Find(v => v != copy)!.Serialize(state);
            copy.Serialize(new RoomStream(state.Values));
            Receive(copy.networkView, 2, call, values);
        }
    }

    [Fact]
    public void NobodyDentsATruckFromAfar()
    {
        VehicleInfo mine = Spawn(new VehiclePreset(11));
        VehicleInfo theirs = Spawn(new VehiclePreset(11), new Vector3(100, 0, 150));
        theirs.networkView!.owner = theirs.networkView.creator = 2;
        // The ids of player 2 start at twice the number of ids per player; the view has to lie in
        // that range to count as his.
        theirs.networkView.viewId = 2 * NetworkView.IdsPerPlayer + 1;
        EnterRoom();
        Vector3 blow = new(0, 0, -9);
        // In the order of ApplyRemoteHit's parameters. The same values are sent three times, so
        // only the situation around them changes: 50 away, 7 away, and after contact.
        object[] hit = [new Vector3(0, 1, 2), blow, blow, 9000f, 1f, -1, -1, false];
        Receive(mine.networkView!, 2, Calls.ApplyRemoteHit, hit);
        Frames(60);
        Assert.Empty(mine.vehiclePreset!.savedHits);

        // Nor from nearby, as long as the two haven't touched.
        theirs.Object.Position = new Vector3(100, 0, 107);
        Receive(mine.networkView!, 2, Calls.ApplyRemoteHit, hit);
        Frames(60);
        Assert.Empty(mine.vehiclePreset.savedHits);

        theirs.drivetrain!.AllowParking(false);
        theirs.myBody!.Kinematic = false;
        for (int i = 0; i < 90; i++)
        {
            // The speed is renewed in each frame, so that the other truck covers the distance and
            // really touches this one.
            theirs.myBody.Velocity = new Vector3(0, 0, -3);
            Frames(1);
        }
        Receive(mine.networkView!, 2, Calls.ApplyRemoteHit, hit);
        Frames(60);
        Assert.NotEmpty(mine.vehiclePreset.savedHits);
    }

    /// <summary>
    /// Each row has just one value that is impossible: no number, infinite, or a place far outside
    /// any vehicle.
    /// </summary>
    [Theory]
    [InlineData(float.NaN, 1, 0.9f, 9000)]
    [InlineData(2, float.PositiveInfinity, 0.9f, 9000)]
    [InlineData(2, 1, float.NaN, 9000)]
    [InlineData(2, 1, 0.9f, float.NaN)]
    [InlineData(1e30f, 1, 0.9f, 9000)]
    public void NumbersFromAnotherMachineMustBeOnesThatAHitCanHave(
        float place,
        float speed,
        float cos,
        float impulse
    )
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        Hit(place, speed, cos, impulse);
        Frames(60);
        Assert.Empty(vehicle.vehiclePreset!.savedHits);

        // A cosine of 7 and the largest float are finite, so this blow is taken but limited: its
        // impulse must end up at 1e5 or less and no vertex farther than 5 from the origin.
        Hit(2, 1, 7, float.MaxValue);
        Frames(60);
        // Single also requires that nothing of the refused blow turned up later.
        Assert.InRange(Assert.Single(vehicle.vehiclePreset.savedHits).impulseMagnitude, 1, 1e5f);
        Assert.All(Body(vehicle).Mesh!.Positions, p => Assert.InRange(p.Length(), 0, 5));

        // Takes over the name of the shared helper within this test. The speed is a factor: 1
        // stands for 9 m/s towards the rear.
        void Hit(float z, float v, float c, float i) =>
            vehicle.carDamage!.ApplyRemoteHit(
                new Vector3(0, 1, z),
                new Vector3(0, 0, -9 * v),
                new Vector3(0, 0, -9 * v),
                i,
                c,
                -1,
                -1,
                false
            );
    }
}
