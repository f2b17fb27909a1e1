/*
 * Runs winches in the simulated world, from fitting them by the build to pulling trucks, trees and
 * posts. Most tests take a truck from Fitted, something to hold on to and a rope from Hook, then
 * set winchSpeed and let frames pass; 60 frames count as a second. They assert ranges of speed,
 * distance and tension rather than exact values, since the outcome comes from physics. A rope has
 * to be hooked and given frames before its joint, line or tension can be read.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class WinchTests : AssemblyTest
{
    /// <summary>
    /// The level is written into the build before spawning, so the truck comes with its winches and
    /// needs no refresh.
    /// </summary>
    static VehicleInfo Fitted(int model, int level, Vector3? at = null)
    {
        VehiclePreset build = new(model);
        build.auxValues[AuxIndex.WinchLevel] = level;
        return Spawn(build, at);
    }

    static GameObject Post(Vector3 at)
    {
        GameObject post = new("Post") { Position = at };
        post.Add<BoxCollider>().Size = new Vector3(0.4f, 4, 0.4f);
        return post;
    }

    /// <summary>
    /// Connecting takes effect within the next frames, so the winch is handed back after two of
    /// them and with its target confirmed.
    /// </summary>
    static Winch Hook(VehicleInfo vehicle, GameObject target, Vector3 at, bool rear = false)
    {
        Winch winch = vehicle.Ropes.GetWinch(rear)!;
        winch.ConnectWinch(target, at);
        Frames(2);
        Assert.True(winch.hasWinchTarget);
        return winch;
    }

    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(1, 0, 1, 1)]
    [InlineData(10, 0, 1, 1)]
    [InlineData(10, 1, 0, 0)]
    public void TheBuildDecidesWhichWinchesThereAre(int level, int removed, int front, int rear)
    {
        VehiclePreset build = new(11);
        build.auxValues[AuxIndex.WinchLevel] = level;
        build.auxValues[AuxIndex.WinchRemoved] = removed;
        VehicleInfo truck = Spawn(build);
        Assert.Equal(
            (front, rear),
            (truck.Ropes.Winches.Count(w => !w.isRear), truck.Ropes.Winches.Count(w => w.isRear))
        );
        // Asked for twice at once, they are fitted once.
        truck.carUpgrader!.RefreshWinchObjectNew();
        // No frame lies between the two requests, so the second arrives before the first can have
        // finished.
        truck.carUpgrader.RefreshWinchObjectNew();
        Frames(8);
        // Switched-off children are counted too, or a hidden duplicate would go unnoticed.
        Assert.Equal(front + rear, truck.Object.GetAllInChildren<Winch>(true).Count);
        if (front == 0)
            return;
        Winch winch = truck.Ropes.GetWinch(false)!;
        // The first winch stalls at one and a half times its truck's weight, the strongest at three times that.
        Assert.Equal(
            (level == 1 ? 1.5f : 3) * 9.81f * truck.carUpgrader.Stock.Weight,
            1.5f * winch.winchForce,
            10f
        );
        if (level == 1)
            return;
        Assert.Equal(2.5f, winch.winchSpeedMult);
        // Models count from 0, so level 10 shows number 9.
        Assert.Equal(9, winch.Object.Get<ModelManager>()!.selectedModel);
        Assert.Equal(
            "VisualAttachments/RearAttachments/RearWinch",
            CarUpgrader.GetPathToVehicleInfo(truck.Ropes.GetWinch(true)!.WinchPos)
        );
        Assert.Equal(".", CarUpgrader.GetPathToVehicleInfo(truck.Object));
    }

    /// <summary>
    /// So far behind a ram's plate that its hook doesn't stick through, but on top of a bumper, whose number plate stays
    /// readable.
    /// </summary>
    [Theory]
    [InlineData("Front7", -0.21f, -0.19f)]
    [InlineData("Front6", -0.1f, 0.1f)]
    [InlineData("Front5", -0.21f, -0.19f)]
    public void AWinchStandsWhereTheFrontPartLeavesRoom(string part, float least, float most)
    {
        VehiclePreset build = new(1);
        build.auxValues[AuxIndex.WinchLevel] = 3;
        // Null means the part was fitted; otherwise the truck would be measured without it.
        Assert.Null(AttachmentManager.FitTo(build, [part]));
        VehicleInfo truck = Spawn(build);
        Winch winch = truck.Ropes.GetWinch(false)!;
        Vector3 mount = winch.Object.Parent!.Get<WinchRef>()!.ModelPos!.Position;
        // Measured along the truck's own nose, so that height and sideways shift don't count.
        // Negative is behind the mount.
        float ahead = Vector3.Dot(winch.Object.Position - mount, truck.Object.Forward);
        Assert.InRange(ahead, least, most);
        // Parts that leave the number plate elsewhere have nothing more to check.
        if (truck.Paint.PlateOnBumper is not { } number)
            return;
        GameObject hook = winch.ToHideWhenWinchConnected!;
        Assert.True(truck.Object.InverseTransformPoint(winch.Object.Position).Y > number.Y + 0.06f);
        // The hook's bounds are in world space, so the plate's place is taken there too before the
        // heights are compared.
        Assert.True(
            hook.GetInChildren<MeshRenderer>()!.Bounds.Min.Y
                > truck.Object.TransformPoint(number).Y + 0.065f
        );
    }

    [Fact]
    public void AParkedTruckIsPulledToAPostAndStaysThere()
    {
        VehicleInfo truck = Fitted(11, 3);
        // Ten straight ahead of the winch, at its own height, so the pull is level and the
        // distance known.
        Vector3 hook = truck.Ropes.GetWinch(false)!.WinchPos!.Position + new Vector3(0, 0, 10);
        Winch winch = Hook(truck, Post(hook), hook);
        // The joint allows one more than the 10 to the post. That slack is why there is no tension
        // until the winch turns.
        Assert.Equal(11, winch.winchJointMaxDistance, 0.1f);
        Frames(60);
        Assert.Equal(0, winch.Tension);
        winch.winchSpeed = 1;
        float fastest = 0;
        for (int i = 0; i < 480; i++)
        {
            Frames(1);
            fastest = MathF.Max(fastest, truck.myBody!.Velocity.Length());
        }
        Assert.InRange(winch.actualWinchDistance, 0, 1.5f);
        Assert.InRange(fastest, 1, 3.5f);
        // Eight seconds are enough to arrive, and a truck that still shook or swung at the post
        // would fail here.
        Assert.InRange(truck.myBody!.Velocity.Length(), 0, 0.05f);
        winch.Disconnect();
        Assert.True(winch.WinchJoint == null && winch.Rope == null);
        Assert.True(winch.ToHideWhenWinchConnected!.Active);
    }

    [Theory]
    [InlineData(0.3f, -12, false)]
    [InlineData(-9, -5, false)]
    [InlineData(6, 0, false)]
    [InlineData(-0.5f, 11, true)]
    [InlineData(0.4f, 10, false)]
    public void TheRopeRunsRoundTheBody(float x, float z, bool rear)
    {
        VehicleInfo truck = Fitted(11, 10);
        // The place is given in the truck's own space, with positive Z ahead. Some cases put the
        // post on the far side from the winch in use, so a straight rope would cut through the
        // body.
        Vector3 hook = truck.Object.TransformPoint(new Vector3(x, 1.2f, z));
        Winch winch = Hook(truck, Post(hook), hook, rear);
        Frames(40);
        Vector3[] points = winch.Rope!.Get<LineRenderer>()!.Points;
        // The line ends at the winch, so the last point is the one to compare.
        Assert.InRange(Vector3.Distance(points[^1], winch.WinchPos!.Position), 0, 0.05f);
        // Shrunk by 0.2, so a rope that just touches the outside passes.
        Bounds body = truck.Size.BodyBounds.Grown(-0.2f);
        // Forty samples for each stretch: i = 85 is stretch 2, an eighth of the way along.
        for (int i = 0; i < 40 * (points.Length - 1); i++)
        {
            Vector3 at = Vector3.Lerp(points[i / 40], points[i / 40 + 1], i % 40 / 40f);
            // The height is replaced by that of the body's middle, so a rope passing over or under
            // the body fails as well.
            Vector3 here = truck.Object.InverseTransformPoint(at) with { Y = body.Centre.Y };
            Assert.False(body.Contains(here), $"The rope is in the body at {here}");
        }
    }

    /// <summary>Locked tyres hold half of a truck's weight: whichever pulls, the light one slides to the heavy one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OfTwoParkedTrucksTheLighterSlides(bool heavyPulls)
    {
        VehicleInfo heavy = Fitted(5, 4);
        VehicleInfo light = Fitted(0, 4, new Vector3(100, 0, 118));
        // Both need time to settle and park; the test is about trucks that were frozen before the
        // pull.
        Frames(300);
        Assert.True(heavy.myBody!.Kinematic && light.myBody!.Kinematic);
        (Vector3 stays, Vector3 slides) = (heavy.Position, light.Position);
        (VehicleInfo puller, VehicleInfo pulled) = heavyPulls ? (heavy, light) : (light, heavy);
        // The heavy one's nose looks at the light one's tail.
        Vector3 hook = pulled.Ropes.GetWinch(heavyPulls)!.WinchPos!.Position;
        Winch winch = Hook(puller, pulled.Object, hook, !heavyPulls);
        winch.winchSpeed = 1;
        Frames(420);
        Assert.InRange(Vector3.Distance(stays, heavy.Position), 0, 0.3f);
        Assert.InRange(Vector3.Distance(slides, light.Position), 4, 15);
        // Let go, both stand as before.
        winch.Disconnect();
        Frames(300);
        Assert.True(heavy.myBody.Kinematic && light.myBody.Kinematic);
    }

    [Fact]
    public void ATruckHangsStillOnASteepSlopeForAMinute()
    {
        // Too steep and too smooth for any tyre.
        GameObject slope = new("Slope")
        {
            Position = new Vector3(100, 20, 160),
            LocalEulerAngles = new Vector3(-50, 0, 0),
        };
        // The box is 1 thick, so its top is 0.5 above its middle and the truck, placed at 0.6,
        // starts just clear of it.
        slope.Add<BoxCollider>().Size = new Vector3(20, 1, 60);
        VehicleInfo truck = Fitted(5, 6, new Vector3(100, 0, 100));
        truck.Object.SetPose(slope.TransformPoint(new Vector3(0, 0.6f, -5)), slope.Rotation);
        // Any speed left from spawning would go on after the move and jerk the rope.
        truck.myBody!.Velocity = truck.myBody.AngularVelocity = Vector3.Zero;
        Vector3 hook = slope.TransformPoint(new Vector3(0, 1.5f, 8));
        Winch winch = Hook(truck, Post(hook), hook);
        // Fifteen seconds to swing and stretch until it rests; the minute is measured from there.
        Frames(900);
        Vector3 rests = truck.Position;
        float most = 0;
        for (int i = 0; i < 3600; i++)
        {
            Frames(1);
            most = MathF.Max(most, truck.myBody.Velocity.Length());
        }
        // Without friction the rope would carry sin 50, about 0.77 of the weight. Friction lowers
        // that, and more than the full weight would mean the rope is pulling against itself.
        Assert.InRange(winch.Tension, 0.3f * 9.81f * truck.myBody.Mass, 9.81f * truck.myBody.Mass);
        Assert.InRange(most, 0, 0.05f);
        // Slow creeping would stay below the speed limit, so the distance over the whole minute is
        // checked too.
        Assert.InRange(Vector3.Distance(rests, truck.Position), 0, 0.1f);
    }

    [Fact]
    public void TwoHeavyTrucksPullEachOtherWithoutGainingEnergy()
    {
        VehicleInfo one = Fitted(5, 10);
        VehicleInfo other = Fitted(5, 10, new Vector3(100, 0, 122));
        // Free of parking, both can move, which is the harder case for two ropes that wind in at
        // once.
        other.drivetrain!.AllowParking(false);
        one.drivetrain!.AllowParking(false);
        Vector3 tail = other.Ropes.GetWinch(true)!.WinchPos!.Position;
        Winch pull = Hook(one, other.Object, tail);
        Vector3 nose = one.Ropes.GetWinch(false)!.WinchPos!.Position;
        Winch back = Hook(other, one.Object, nose, true);
        pull.winchSpeed = back.winchSpeed = 1;
        float fastest = 0;
        for (int i = 0; i < 900; i++)
        {
            Frames(1);
            fastest = MathF.Max(
                fastest,
                MathF.Max(one.myBody!.Velocity.Length(), other.myBody!.Velocity.Length())
            );
        }
        // At least 1 shows that they did pull; the ceiling catches ropes that feed speed into each
        // other.
        Assert.InRange(fastest, 1, 12);
        Assert.InRange(one.myBody!.Velocity.Length() + other.myBody!.Velocity.Length(), 0, 0.3f);
        // An upward part of 0.9 allows a lean of about 26 degrees, so neither may end up tipped
        // over.
        Assert.InRange(MathF.Min(one.Object.Up.Y, other.Object.Up.Y), 0.9f, 1);
        Assert.InRange(one.Position.Y, -0.5f, 1);
    }

    /// <summary>A young birch comes down, an old spruce stands.</summary>
    [Theory]
    [InlineData(0.5f, true)]
    [InlineData(1.6f, false)]
    public void AWeakTreeGivesWay(float size, bool falls)
    {
        VehicleInfo truck = Fitted(11, 4);
        // Switched off until trunk, size and tree are in place, so they start with their final
        // values.
        GameObject standing = new("Tree", null, false) { Position = new Vector3(100, 0, 115) };
        GameObject model = new("Model", standing);
        BoxCollider trunk = model.Add<BoxCollider>();
        (trunk.Centre, trunk.Size) = (new Vector3(0, 3, 0), new Vector3(0.3f, 6, 0.3f));
        model.Add<DestructibleTree>().scaleMult = size;
        PhysicalTree tree = standing.Add<PhysicalTree>();
        standing.Active = true;
        Frames(2);
        // The trunk's near side is at 114.85, so the hook sits right in front of it, 1 above the
        // ground.
        Winch winch = Hook(truck, model, new Vector3(100, 1, 114.8f));
        // Frozen to its place, the truck gives no inch.
        truck.drivetrain!.AllowParking(false);
        truck.myBody!.Kinematic = true;
        winch.winchSpeed = 1;
        Frames(420);
        // Fallen means leaning 60 degrees or more. The standing tree must lean at most 8 degrees,
        // but the upper limit just short of 1 demands that it bends a little under the load.
        Assert.InRange(tree.treeClone!.Up.Y, falls ? -1 : 0.99f, falls ? 0.5f : 0.99999f);
        winch.Disconnect();
        Frames(120);
        // Once released, a tree that stood goes back to having no clone, while a fallen one keeps
        // it.
        Assert.Equal(falls, tree.hasClone);
    }

    [Fact]
    public void ARopeLetsGoWhenItsAnchorIsGone()
    {
        VehicleInfo truck = Fitted(11, 3);
        GameObject post = Post(new Vector3(100, 1, 110));
        Winch winch = Hook(truck, post, post.Position);
        Assert.True(truck.Ropes.IsWinchConnectedToTransform(post));
        GameObject.Destroy(post);
        // Nothing calls Disconnect; the winch has to notice the loss by itself and tidy up as it
        // would then.
        Frames(2);
        Assert.False(winch.hasWinchTarget);
        Assert.True(winch.WinchJoint == null && winch.Rope == null);
        Assert.True(winch.ToHideWhenWinchConnected!.Active);
        // Nobody pulls himself out by his own bumper.
        winch.ConnectWinch(truck.Object.Find("Body")!, truck.Position);
        Frames(2);
        Assert.False(winch.hasWinchTarget);
    }
}
