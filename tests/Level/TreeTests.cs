/*
 * Lets a truck meet what stands beside or on the road: trees, posts, low wood, straw, tents, a
 * fence, a parked lorry and tyres. Each test places its obstacle relative to Vehicle, runs a fixed
 * number of frames under throttle or with a set speed, and then looks at how far the truck got and
 * what became of the obstacle. PhysicalTree swaps the standing model for a falling clone, and both
 * it and Flattened restore themselves once the camera is far away, which is why those tests make a
 * camera of their own.
 */
namespace Vostrane.Tests;

public sealed class TreeTests : VehicleTest
{
    [Fact]
    public void ATreeGivesWayToATruckAndStandsAgainWhenNobodyIsNear()
    {
        GameObject camera = new("Camera") { Tag = "MainCamera", Position = Vehicle.Position };
        camera.Add<Camera>();
        Vector3 place = Vehicle.Position + 14 * Vehicle.Forward;
        // Made inactive, so that the collider, the scale and the PhysicalTree are all in place
        // before the tree is switched on.
        GameObject standing = new("Tree", null, false) { Position = place with { Y = 0 } };
        GameObject model = new("Model", standing);
        BoxCollider trunk = model.Add<BoxCollider>();
        (trunk.Centre, trunk.Size) = (new Vector3(0, 3, 0), new Vector3(0.3f, 6, 0.3f));
        model.Add<DestructibleTree>().scaleMult = 0.6f;
        PhysicalTree tree = standing.Add<PhysicalTree>();
        standing.Active = true;
        Frames(30);
        Assert.False(tree.hasClone);

        Drive(throttle: 1);
        Frames(300);
        Assert.True(tree.hasClone);
        Assert.False(model.Active);
        // An upright trunk has 1 here. At most 0.6 means that it leans by 53 degrees or more, and
        // the lower limit allows for one that lies pointing slightly downhill.
        Assert.InRange(tree.treeClone!.Up.Y, -0.5f, 0.6f);
        // Distance past the tree along the truck's own direction; being pushed aside or stopped at
        // the trunk gives too little.
        Assert.InRange(Vector3.Dot(Vehicle.Position - place, Vehicle.Forward), 3, 100);
        Assert.InRange(Speed, 5, 40);

        // The truck stays where it is; moving the camera 200 up is enough to count as nobody near.
        camera.Position += new Vector3(0, 200, 0);
        Frames(40);
        Assert.False(tree.hasClone);
        Assert.True(model.Active);
        Assert.True(tree.treeClone == null);
    }

    /// <summary>
    /// A truck that stands before a tree and pushes gets past it, even if the falling trunk is caught halfway and the truck
    /// hangs on it.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    public void ATreeGivesWayToATruckThatPushesFromAStandstill(float caughtAt)
    {
        // Only 2.6 m ahead, so the truck has no run-up and must topple the trunk by pushing.
        Vector3 place = (Vehicle.Position + 2.6f * Vehicle.Forward) with { Y = 0 };
        GameObject standing = new("Tree", null, false) { Position = place };
        GameObject model = new("Model", standing);
        BoxCollider trunk = model.Add<BoxCollider>();
        (trunk.Centre, trunk.Size) = (new Vector3(0, 6, 0), new Vector3(0.4f, 12, 0.4f));
        model.Add<DestructibleTree>().scaleMult = 1.3f;
        standing.Add<PhysicalTree>();
        standing.Active = true;
        // A bar behind the tree catches the trunk. At height 4 and 8 m away it is about 8.9 m from
        // the foot, within reach of a trunk 12 m long, which then hangs at some 27 degrees above
        // the ground. With 0 there is no bar and the trunk falls freely.
        if (caughtAt > 0)
            new GameObject("Neighbour") { Position = place + new Vector3(0, caughtAt, 8) }
                .Add<BoxCollider>()
                .Size = new Vector3(4, 0.5f, 0.5f);
        Frames(30);
        Drive(throttle: 0.4f);
        Frames(720);
        Assert.InRange(Vector3.Dot(Vehicle.Position - place, Vehicle.Forward), 3, 200);
    }

    [Theory]
    [InlineData("Lantern")]
    [InlineData("Floodlight")]
    [InlineData("StreetLamp")]
    public void ALampPostFallsAndGoesOutUnderATruck(string kind)
    {
        Vector3 place = (Vehicle.Position + 14 * Vehicle.Forward) with { Y = 0 };
        GameObject post = ModelTemplates
            .LoadOrStandIn("Props/" + kind)
            .Copy(place, Quaternion.Identity);
        GameObject lamp = post.Find("Lamp")!;
        Frames(30);
        // The lamp has to burn before the blow, or finding it out afterwards would prove nothing.
        Assert.True(lamp.Active);

        Drive(throttle: 1);
        Frames(300);
        Assert.False(lamp.Active);
        // The fall is read from the clone, as the post itself stays where it was put.
        Assert.InRange(post.Get<PhysicalTree>()!.treeClone!.Up.Y, -0.5f, 0.6f);
        Assert.InRange(Vector3.Dot(Vehicle.Position - place, Vehicle.Forward), 3, 100);
    }

    /// <summary>
    /// A truck that leans on a thin post drives on over it at once: neither the falling post nor the one on the ground holds it.
    /// </summary>
    [Theory]
    [InlineData("FeatherYellow", 0.5f)]
    [InlineData("BendLeft", 0.9f)]
    public void AThinPostHoldsNobody(string kind, float aside)
    {
        // Set off to one side by world axes, so the truck meets the post off its middle. Progress
        // is measured along Z below for the same reason.
        Vector3 place = (Vehicle.Position + new Vector3(aside, 0, 2.6f)) with { Y = 0 };
        GameObject post = ModelTemplates
            .LoadOrStandIn("Props/" + kind)
            .Copy(place, Quaternion.Identity);
        Frames(30);
        Drive(throttle: 0.3f);
        // The number of frames is part of the test: a truck that gets over only after hanging on
        // the post for a while isn't 5 m past it by then.
        Frames(285);
        Assert.InRange(Vehicle.Position.Z - place.Z, 5, 200);
        Assert.InRange(post.Get<PhysicalTree>()!.treeClone!.Up.Y, -0.5f, 0.6f);
    }

    /// <summary>
    /// A stump between the wheels, where a truck was put down or came to a stop, doesn't hold it; who meets one with his wheels
    /// drives over it, and over a log too.
    /// </summary>
    [Theory]
    [InlineData("Stump", 0, 0, 0)]
    [InlineData("Stump", 12, 0, 4)]
    [InlineData("Stump", 12, 0.75f, 4)]
    [InlineData("Stump", 25, 0.75f, 14)]
    [InlineData("Log", 25, 0, 14)]
    [InlineData("Log", 12, 0, 4)]
    public void LowWoodHoldsNobody(string wood, float ahead, float aside, float speed)
    {
        // With nothing ahead and no speed the stump is right below the truck, which has to pull
        // away from a standstill. An offset of 0.75 to the side puts the wood in the way of the
        // wheels instead of between them.
        Vector3 place = (Vehicle.Position + new Vector3(aside, 0, ahead)) with { Y = 0 };
        ScatterSolids woods = new GameObject("Woods").Add<ScatterSolids>();
        woods.Take(ModelTemplates.LoadOrStandIn("Nature/" + wood), [new(place, 0, 1.1f)]);
        Body.Velocity = speed * Vehicle.Forward;
        Drive(throttle: 0.5f);
        float leastUp = 1;
        float highest = 0;
        // The worst lean and the greatest height are gathered in every frame, because a truck that
        // was thrown up may be level again by the end.
        for (int frame = 0; frame < 420; frame++)
        {
            Frames(1);
            leastUp = MathF.Min(leastUp, Vehicle.Up.Y);
            highest = MathF.Max(highest, Vehicle.Position.Y);
        }
        // An Up.Y of 0.8 is a lean of about 37 degrees. The three conditions share one message, so
        // a failure shows all the values together.
        Assert.True(
            Vehicle.Position.Z > place.Z + 8 && leastUp > 0.8f && highest < 2,
            $"{Vehicle.Position.Z - place.Z} m past it, leaning to {leastUp}, up to {highest} m"
        );
    }

    [Theory]
    [InlineData("Bales", 1.8f, 0, 0.25f)]
    [InlineData("Bales", 1.8f, 90, 0.25f)]
    [InlineData("Bales", 1.8f, 40, 1)]
    [InlineData("StallRed", 1, 0, 0.25f)]
    [InlineData("PitBlue", 1, 180, 1)]
    public void StrawAndTentsGiveWayToWhoeverDrivesIntoThem(
        string model,
        float scale,
        float turn,
        float throttle
    )
    {
        GameObject camera = new("Camera") { Tag = "MainCamera", Position = Vehicle.Position };
        camera.Add<Camera>();
        Vector3 place = (Vehicle.Position + 9 * Vehicle.Forward) with { Y = 0 };
        GameObject stack = ModelTemplates
            .LoadOrStandIn("Props/" + model)
            .Copy(place, Angles.ToRotation(0, turn, 0));
        stack.LocalScale = new Vector3(scale);
        // Counted while the stack is whole, to be compared with what is there after it has been
        // restored.
        int solid = stack.GetAllInChildren<BoxCollider>().Count;
        Frames(30);
        Flattened straw = stack.Get<Flattened>()!;
        Assert.False(straw.IsBurst);

        Drive(throttle: throttle);
        Frames(400);
        Assert.True(straw.IsBurst);
        Assert.InRange(Vector3.Dot(Vehicle.Position - place, Vehicle.Forward), 5, 200);
        // No more than about 11 degrees of lean: the truck has to go through the stack, not climb
        // over it.
        Assert.InRange(Vehicle.Up.Y, 0.98f, 1);

        // Without the camera nearby the stack is whole again within two frames, with as many boxes
        // as before.
        camera.Position += new Vector3(0, 400, 0);
        Frames(2);
        Assert.False(straw.IsBurst);
        Assert.Equal(solid, stack.GetAllInChildren<BoxCollider>().Count);
    }

    [Fact]
    public void AFenceBreaksLooseOnlyWhenHitHardEnough()
    {
        GameObject piece = new("Fence") { Position = Vehicle.Position + 9 * Vehicle.Forward };
        piece.Add<BoxCollider>().Size = new Vector3(3, 1.2f, 0.1f);
        Fence fence = piece.Add<Fence>();
        (fence.MinImpactForce, fence.MassOfFinalObject) = (6000, 30);
        // The fence begins without a body. Gentle driving over 60 frames must not give it one;
        // full throttle then has to, with the mass from MassOfFinalObject.
        Drive(throttle: 0.15f);
        Frames(60);
        Assert.True(piece.Get<RigidBody>() == null);
        Drive(throttle: 1);
        Frames(240);
        Assert.Equal(30, piece.Get<RigidBody>()!.Mass);
    }

    [Theory]
    [InlineData(15, 0, 0.01f)]
    [InlineData(38, 1, 30)]
    public void AParkedLorryIsShovedAwayByAHeavyBlowOnly(float speed, float least, float most)
    {
        Vector3 place = (Vehicle.Position + 14 * Vehicle.Forward) with { Y = 0 };
        // Turned by 90 degrees, so it stands across the truck's way.
        GameObject lorry = ModelTemplates
            .LoadOrStandIn("Props/ParkedTruck")
            .Copy(place, Angles.ToRotation(0, 90, 0));
        Frames(30);
        // Set once and with no throttle, so the lorry gets a single blow of known speed and isn't
        // pushed on.
        Body.Velocity = speed * Vehicle.Forward;
        Frames(240);
        // At 15 it may move by a centimetre at most, at 38 by at least a metre. Either way it
        // stays within about 18 degrees of upright.
        Assert.InRange(Vector3.Distance(lorry.Position, place), least, most);
        Assert.True(lorry.Up.Y > 0.95f);
    }

    [Fact]
    public void APileOfTyresFallsApartAndWhatLiesFlatIsDrivenOver()
    {
        Vector3 place = Vehicle.Position + 12 * Vehicle.Forward;
        GameObject pile = ModelTemplates
            .LoadOrStandIn("Props/TyreStack")
            .Copy(place with { Y = 0 }, Quaternion.Identity);
        Frames(60);
        // Until it is hit, the stack is one object without separate tyres.
        Assert.Empty(GameObject.FindAll<TireColliderDisabler>());

        Body.Velocity = 12 * Vehicle.Forward;
        Frames(90);
        // Compared with == because a destroyed object equals null that way while the variable
        // still holds it; Assert.Null would look at the reference.
        Assert.True(pile == null);
        List<TireColliderDisabler> tyres = GameObject.FindAll<TireColliderDisabler>();
        Assert.Equal(4, tyres.Count);
        // The truck is held still, so that it doesn't keep stirring the tyres while they come to
        // rest.
        Drive(handbrake: 1);
        Frames(900);
        // Those that lie flat and alone are out of the way; others stay solid.
        Assert.Contains(tyres, static tyre => !tyre.Get<RigidBody>()!.DetectCollisions);
        Assert.All(
            tyres,
            static tyre =>
            {
                Assert.InRange(tyre.Position.Y, -0.1f, 1);
                Assert.InRange(tyre.Get<RigidBody>()!.Velocity.Length(), 0, 0.1f);
            }
        );
    }
}
