/*
 * Checks which reports of felled trees and moved stones a game accepts from another player, and
 * which it sends itself. Plant builds a tree, Ram drives a vehicle into one, and Receive hands in
 * a TreesFell message as if from the other player; Frames then lets the game run before the
 * outcome is read. A tree that has fallen or been moved shows it by hasClone and treeClone, while
 * its own position stays that of the planted one. Each row of a report holds that planted
 * position, the new position, the rotation and whether it rests.
 */
namespace Vostrane.Tests;

public sealed class FelledTreeTests : TwoPlayersTest
{
    /// <summary>
    /// Keeps the object inactive until model, collider and tree component are all in place, so that
    /// none of them starts on a half-built tree.
    /// </summary>
    static PhysicalTree Plant(Vector3 place)
    {
        GameObject standing = new("Tree", null, false) { Position = place };
        GameObject model = new("Model", standing);
        // Centred at height 3 and 6 high, the trunk reaches from the ground to 6.
        BoxCollider trunk = model.Add<BoxCollider>();
        (trunk.Centre, trunk.Size) = (new Vector3(0, 3, 0), new Vector3(0.3f, 6, 0.3f));
        model.Add<DestructibleTree>().scaleMult = 0.6f;
        PhysicalTree tree = standing.Add<PhysicalTree>();
        standing.Active = true;
        return tree;
    }

    /// <summary>
    /// Sets the speed anew in each of the 60 frames, as the impact and friction would otherwise
    /// slow the vehicle down before the tree gives way. The body must not be kinematic, or its
    /// velocity wouldn't carry it into the tree.
    /// </summary>
    static void Ram(VehicleInfo vehicle)
    {
        vehicle.drivetrain!.AllowParking(false);
        vehicle.myBody!.Kinematic = false;
        for (int i = 0; i < 60; i++)
        {
            vehicle.myBody.Velocity = 12 * vehicle.Object.Forward;
            Frames(1);
        }
        vehicle.myBody.Velocity = default;
    }

    [Fact]
    public void AStoneThatAnotherPlayerMovesDoesNotHurlATruckAway()
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 0, new Vector3(120, 0, 100));
        new GameObject("Level").Add<LevelInfo>();
        PhysicalTree stone = Plant(new Vector3(100, 0, 108));
        stone.isRock = true;
        Frames(5);
        // Taken after the first frames, when the vehicle has settled, so that settling isn't
        // mistaken for a push.
        Vector3 parked = mine.Position;
        // The stone is reported right inside the parked vehicle, first as still moving, then as
        // resting. Neither may create a clone or shift the vehicle by more than 0.05.
        foreach (bool rests in (bool[])[false, true])
        {
            object?[] news = [new object?[] { stone.Position, parked, Quaternion.Identity, rests }];
            // The cast hands over the whole list as one argument instead of spreading its rows
            // over several.
            Receive(theirs.networkView!, Other, Calls.TreesFell, (object)news);
            Frames(120);
        }
        Assert.False(stone.hasClone);
        Assert.InRange(Vector3.Distance(mine.Position, parked), 0, 0.05f);
    }

    /// <summary>Another game says that whatever stands around lies at this player's vehicle now, or before his camera.</summary>
    [Fact]
    public void NobodyIsBuriedUnderTreesAndStones()
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 0, new Vector3(120, 0, 100));
        new GameObject("Level").Add<LevelInfo>();
        PhysicalTree stone = Plant(new Vector3(100, 0, 130));
        PhysicalTree pushedAway = Plant(new Vector3(110, 0, 130));
        stone.isRock = pushedAway.isRock = true;
        PhysicalTree tree = Plant(new Vector3(100, 0, 140));
        PhysicalTree banner = Plant(new Vector3(100, 0, 110));
        Frames(5);
        // Stone, tree and banner are all reported at this one place, 5 from the vehicle; what
        // differs is their kind and rotation.
        Vector3 beside = mine.Position + new Vector3(0, 0, 5);
        Quaternion lying = Angles.ToRotation(90, 0, 0);
        Vector3 away = new(110, 0, 170);
        object?[] news =
        [
            new object?[] { stone.Position, beside, Quaternion.Identity, true },
            new object?[] { pushedAway.Position, away, Quaternion.Identity, true },
            new object?[] { tree.Position, beside, lying, true },
            new object?[] { banner.Position, beside, Quaternion.Identity, true },
        ];
        Receive(theirs.networkView!, Other, Calls.TreesFell, (object)news);
        Frames(120);

        // A stone this close to the vehicle is refused, and so is a tree that is no rock but is
        // said to stand upright there.
        Assert.Equal([false, false], [stone.hasClone, banner.hasClone]);
        // The report puts this tree about 35 from its root. It does fall, but its clone stays
        // within 12.5 of where it grew.
        Assert.InRange(Vector3.Distance(tree.Position, tree.treeClone!.Position), 5, 12.5f);
        // Distance alone doesn't rule out a stone: this one is moved 40, away from the vehicles,
        // and lies where the report says.
        Assert.InRange(Vector3.Distance(away, pushedAway.treeClone!.Position), 0, 0.5f);
    }

    /// <summary>A stranger's game reports tree after tree, until the level would hold thousands of fallen ones.</summary>
    [Fact]
    public void NobodyFellsAWholeForest()
    {
        EnterRoom().myActor = Me;
        VehicleInfo theirs = SpawnFor(Other, 0, new Vector3(120, 0, 100));
        new GameObject("Level").Add<LevelInfo>();
        // A grid of 16 by 16 with 2 between neighbours: tree 17 stands at x 102, z 127.
        PhysicalTree[] forest =
        [
            .. Enumerable
                .Range(0, 256)
                .Select(static i => Plant(new Vector3(100 + i % 16 * 2, 0, 125 + i / 16 * 2))),
        ];
        Frames(5);
        Quaternion lying = Angles.ToRotation(90, 45, 0);
        // Eight reports of 32 trees each, so that the limit has to hold across messages and not
        // just within one.
        foreach (PhysicalTree[] some in forest.Chunk(32))
        {
            object?[] news =
            [
                .. some.Select(tree =>
                    (object?)new object?[] { tree.Position, tree.Position, lying, true }
                ),
            ];
            Receive(theirs.networkView!, Other, Calls.TreesFell, (object)news);
        }
        Frames(300);
        // The lower bound matters as well: a limit that let too few of the 256 trees fall would
        // fail here.
        Assert.InRange(forest.Count(static tree => tree.hasClone), 150, 200);
    }

    [Fact]
    public void ATreeLiesInAllGamesAsInThatOfThePlayerWhoFelledIt()
    {
        EnterRoom().myActor = Me;
        GameObject camera = new("Camera") { Tag = "MainCamera", Position = new Vector3(90, 5, 90) };
        camera.Add<Camera>();
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 0, new Vector3(120, 0, 100));
        new GameObject("Level").Add<LevelInfo>();
        // Each tree stands 6 in front of one of the two vehicles, so each call of Ram reaches just
        // its own tree.
        PhysicalTree felled = Plant(new Vector3(100, 0, 106));
        PhysicalTree touched = Plant(new Vector3(120, 0, 106));
        Frames(5);

        // The room hears only of what the player's own vehicle has felled.
        Ram(mine);
        Frames(300);
        Assert.True(felled.hasClone);
        Assert.Contains(calls, static call => call.StartsWith("TreesFell Others"));
        // Without this, the report about the first tree would spoil the later check that the
        // second causes none.
        calls.Clear();
        // A copy may have gone another way than its vehicle, which didn't touch the tree.
        Ram(theirs);
        // The tree gives way to the copy at once, but stands again after 300 frames, since no
        // report from the vehicle's owner has confirmed it.
        Assert.True(touched.hasClone);
        Frames(300);
        Assert.False(touched.hasClone);
        Assert.DoesNotContain(calls, static call => call.StartsWith("TreesFell"));

        Quaternion lying = Angles.ToRotation(90, 45, 0);
        object?[] news = [new object?[] { touched.Position, touched.Position, lying, true }];
        Receive(theirs.networkView!, Other, Calls.TreesFell, (object)news);
        Frames(120);
        Assert.True(touched.hasClone);
        // A rotation and its negative are the same, hence the absolute value. A product of 0.999
        // allows about 5 degrees of difference, and the upper bound leaves room for rounding.
        Assert.InRange(
            MathF.Abs(Quaternion.Dot(lying, touched.treeClone!.Rotation)),
            0.999f,
            1.001f
        );
        // A fallen tree must remain even when the camera is far away from it.
        camera.Position += new Vector3(0, 500, 0);
        Frames(60);
        Assert.True(touched.hasClone);
    }
}
