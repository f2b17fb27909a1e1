/*
 * Plays out ropes between vehicles of different owners by setting up a room with the local player
 * as its actor and spawning vehicles for both sides. What another game would send is fed in
 * directly, through the ropes' methods, Winch.Serialize or Receive, and what this game sends is
 * read from the recorded calls. Frames must run in between, since winches, joints and zones take
 * effect over the following frames. The tests clear the recorded calls just before the step whose
 * messages they check.
 */
using Vostrane.Rooms;

namespace Vostrane.Tests;

/// <summary>Ropes between the player's vehicle and that of somebody else in a room.</summary>
public class WinchRoomTests : TwoPlayersTest
{
    [Fact]
    public void SomebodyElsesWinchPullsThePlayersVehicle()
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 88));
        Assert.Empty(theirs.Ropes.Winches);

        // Their owner tells which winch sits where; the copy makes it.
        theirs.Ropes.FinishWinchSetup(2001, 2005, false, "FrontWinch");
        Frames(60 * 4);
        Winch winch = Assert.Single(theirs.Ropes.Winches);
        Assert.Equal("FrontWinch", winch.Object.Parent!.Name);

        // Then its state comes all the time, and the hook's place with it.
        Vector3 anchor = new(0, 0.5f, -1.7f);
        // The order of the entries is what Winch.Serialize reads. The first says whether the rope
        // is connected, 1001 is the player's vehicle, 2006 the hook's view, and the anchor is in
        // that vehicle's own space.
        object[] state = [true, 1f, 6f, 60000f, -2f, 1001, 7f, 2006, 5f, anchor, 60000f, 20000f];
        theirs.Ropes.GetWinched(1001, 2001, 0);
        Assert.True(mine.beingWinched);
        // Nobody sits in either; they would be parked for good.
        foreach (VehicleInfo vehicle in (VehicleInfo[])[mine, theirs])
        {
            // Parking has to be forbidden as well as the body freed, or the vehicle could be
            // frozen again before the rope moves it.
            vehicle.drivetrain!.AllowParking(false);
            vehicle.myBody!.Kinematic = false;
        }
        float start = mine.Position.Z;
        for (int i = 0; i < 120; i++)
        {
            winch.Serialize(new RoomStream(state));
            // The vehicle moves while it is pulled, so the hook is put back on its anchor before
            // each frame.
            NetworkView.Find(2006)!.Object.Position = mine.Object.TransformPoint(anchor);
            // The puller is kept from gathering speed, so that the distance measured below comes
            // from the player's vehicle being drawn in.
            theirs.myBody!.Velocity = Vector3.Zero;
            Frames(1);
            Assert.InRange(mine.myBody!.Velocity.Length(), 0, 8);
        }
        Assert.Equal(mine.myBody, winch.WinchJoint!.ConnectedBody);
        // The puller stands 12 behind, so being pulled means a falling Z.
        Assert.InRange(mine.Position.Z - start, -8, -0.5f);

        // The player may free himself; the other is asked to let go.
        calls.Clear();
        mine.Ropes.DisconnectSomeoneElsesWinch();
        Assert.Contains("Unwinch Others 2001", calls);
        Assert.False(mine.beingWinched);
        // Nonsense from outside changes nothing.
        winch.Serialize(new RoomStream([true, float.NaN, "x"]));
        state[0] = false;
        // Just the first entry has changed. The rest still names vehicle and hook, yet the joint
        // has to be gone after two frames.
        winch.Serialize(new RoomStream(state));
        Frames(2);
        Assert.True(winch.WinchJoint == null);
    }

    /// <summary>The driver of a changed game, whose winch holds a player who isn't at his machine, races off or takes off.</summary>
    [Theory]
    [InlineData(0, -15)]
    [InlineData(10, 0)]
    public void SomebodyElsesWinchTearsNobodyAlong(float up, float ahead)
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        // A strong winch is wanted here, so the vehicle is spawned from a build with level 10
        // rather than from a bare model number.
        VehiclePreset build = new(5);
        build.auxValues[AuxIndex.WinchLevel] = 10;
        VehicleInfo theirs = SpawnFor(Other, build, new Vector3(100, 0, 88));
        theirs.Ropes.FinishWinchSetup(2001, 2005, false, "FrontWinch");
        Frames(60 * 4);
        theirs.Ropes.GetWinched(1001, 2001, 0);
        mine.drivetrain!.AllowParking(false);
        mine.myBody!.Kinematic = false;
        Vector3 start = theirs.Position;
        Vector3 anchor = new(0, 0.5f, -1.7f);
        object[] state = [true, 0f, 0.4f, 1e9f, -10f, 1001, 7f, 2006, 0f, anchor, 1e9f, 1e9f];
        for (int i = 0; i < 300; i++)
        {
            // Time in seconds at 60 frames each. In the last frame it is about 4.98, so the puller
            // is some 372 behind its start in the first case and nearly 50 up in the second.
            float t = i / 60f;
            theirs.Ropes.Winches[0].Serialize(new RoomStream(state));
            NetworkView.Find(2006)!.Object.Position = mine.Object.TransformPoint(anchor);
            // The place is set outright and the velocity cleared, so the rope meets a puller that
            // jumps along and can't be held back by any load.
            theirs.Object.Position = start + new Vector3(0, up * t, ahead * t * t);
            theirs.myBody!.Velocity = default;
            Frames(1);
            // Neither may carry over to the player's vehicle: its speed stays bounded and it stays
            // near the ground.
            Assert.InRange(mine.myBody.Velocity.Length(), 0, 14);
            Assert.InRange(mine.Position.Y, -1, 2);
        }
    }

    [Theory]
    [InlineData(true, false, "GetWinched Others 2001|1001|0")]
    [InlineData(false, false, "")]
    [InlineData(true, true, "")]
    public void AnotherPlayersVehicleIsHookedOnlyIfHeAllowsIt(
        bool allowed,
        bool inZone,
        string told
    )
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 112));
        (theirs.Health.otherWinchAllowed, theirs.inNoWinchZone) = (allowed, inZone);
        mine.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 2;
        // The level was changed after spawning, so the winch has to be fitted anew and given some
        // frames before it can be fetched.
        mine.carUpgrader!.RefreshWinchObjectNew();
        Frames(10);
        Winch winch = mine.Ropes.GetWinch(false)!;
        // The point lies 2 behind the other vehicle's middle, on the side that faces the player.
        winch.ConnectWinch(theirs.Object, theirs.Position + new Vector3(0, 0.6f, -2));
        calls.Clear();
        Frames(2);
        // With no such call the default is the empty string, which is also what the refused cases
        // expect. In the accepted one the pulled view comes first, then the puller's.
        Assert.Equal(told, calls.FirstOrDefault(call => call.StartsWith("GetWinched"), ""));
        Assert.Equal(told != "", winch.hasWinchTarget);
        // A refusal must be explained in the chat, and an accepted hook must not be followed by
        // that message.
        Assert.Equal(
            told == "",
            room.Chat.chatHistory.EndsWith("> " + Labels.T("CantWinchPlayer"))
        );

        // Who lets go tells whom he held.
        calls.Clear();
        mine.Ropes.DisconnectMyWinchLocally(false);
        // A refused hook held nobody, so letting go must send nothing at all.
        Assert.Equal(told != "" ? ["GetUnWinched Others 2001|1001"] : [], calls);
        Assert.False(theirs.beingWinched || mine.winchingSomeone);
    }

    /// <summary>A wreck on the player's rope races off in another game, which may or may not have given it to him.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyWhatThisGameMovesPullsOnTheRope(bool isGiven)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        mine.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 2;
        mine.carUpgrader!.RefreshWinchObjectNew();
        Frames(10);
        // Made switched off, so that collider, body, view and owner are all in place when the
        // wreck comes alive.
        GameObject wreck = new("Wreck", null, false) { Position = new Vector3(100, 1, 112) };
        BoxCollider box = wreck.Add<BoxCollider>();
        box.Size = Vector3.One;
        RigidBody body = wreck.Add<RigidBody>();
        body.Mass = 1500;
        NetworkView view = wreck.Add<NetworkView>();
        (view.viewId, view.owner) = (7, Other);
        wreck.Add<VehicleOptimization>().mainCollider = box;
        wreck.Active = true;
        Frames(2);
        Winch winch = mine.Ropes.GetWinch(false)!;
        winch.ConnectWinch(wreck, wreck.Position);
        Frames(2);
        Assert.NotNull(winch.WinchJoint);
        // Ownership changes hands with the rope already attached, so the joint has to take notice
        // of it later.
        if (isGiven)
            view.TakeOwner(way, Me, Me);
        Assert.Equal(isGiven, view.IsMine);
        mine.drivetrain!.AllowParking(false);
        mine.myBody!.Kinematic = false;
        float fastest = 0;
        for (int i = 0; i < 60; i++)
        {
            // Set again before each frame, the speed can't be eaten up by the rope: the wreck
            // keeps leaving at 15, away from the player.
            body.Velocity = 15 * Vector3.UnitZ;
            Frames(1);
            fastest = MathF.Max(fastest, mine.myBody.Velocity.Length());
        }
        // The highest speed counts, as the vehicle may have slowed down again by the last frame.
        // Below 1.5 it passes for not pulled.
        Assert.Equal(isGiven, fastest > 1.5f);
        // The connection has an object of its own, which is removed with the test.
        GameObject.Destroy(way.Object);
    }

    [Fact]
    public void TwoMayPullOnePlayerAndNobodysRopeOutlastsHim()
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo friend = SpawnFor(Other, 5, new Vector3(100, 0, 88));
        VehicleInfo stranger = SpawnFor(3, 5, new Vector3(110, 0, 88));
        // The second number is 0 here, so who pulls has to be known from the ropes on which the
        // call arrives.
        foreach (VehicleInfo puller in (VehicleInfo[])[friend, stranger])
            puller.Ropes.GetWinched(1001, 0, 0);
        Frames(2);
        Assert.True(mine.Ropes.IsHeldBy(friend) && mine.Ropes.IsHeldBy(stranger));

        // Nobody lets go first. The loss of the puller alone must end its hold, without touching
        // the other's.
        GameObject.Destroy(stranger.Object);
        Frames(2);
        Assert.True(mine.Ropes.IsHeldBy(friend) && mine.winchedOrWinching);

        GameObject.Destroy(friend.Object);
        Frames(2);
        Assert.False(mine.beingWinched || mine.winchedOrWinching);
    }

    [Fact]
    public void WhoComesBackIsStillMutedAndHearsOfIt()
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        // Muting goes by the lasting id, while the room asks by actor number. The id is therefore
        // known before its owner enters, and has to be matched to a number on entry.
        room.Blocks.AddMutedPlayerId("noisy");
        SpawnFor(Me, 0, new Vector3(100, 0, 100));
        room.OnPlayerEnteredRoom(new Vostrane.Rooms.Player(3, "quiet", "Quiet"));
        room.OnPlayerEnteredRoom(new Vostrane.Rooms.Player(Other, "noisy", "Noisy"));
        Assert.Equal(
            (true, false),
            (room.Blocks.isActorIdBlocked(Other), room.Blocks.isActorIdBlocked(3))
        );

        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 112));
        calls.Clear();
        Receive(theirs.networkView!, Other, Calls.RequestMuteList, Other);
        // The answer names who mutes, then who is muted. The quiet player isn't in it, and no
        // other call may go out.
        Assert.Equal([$"RelayMutePlayer All {Me}|{Other}|True|False"], calls);
    }

    [Fact]
    public void AZoneLetsGoOfWhatIsOnARope()
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        room.registeredSender = mine;
        mine.vehiclePreset!.auxValues[AuxIndex.WinchLevel] = 2;
        mine.carUpgrader!.RefreshWinchObjectNew();
        Frames(10);
        GameObject post = new("Post") { Position = new Vector3(100, 1, 110) };
        post.Add<BoxCollider>();
        mine.Ropes.GetWinch(false)!.ConnectWinch(post, post.Position);
        Frames(3);
        // Without this the check after the zone appears would also pass for a rope that never
        // held.
        Assert.True(mine.Ropes.HasWinchTarget(false));
        NoWinchingZone.Add(
            new LevelVolume("nowinch", new Vector3(101, 6, 100), new Vector3(8, 12, 30), 30, [])
        );
        Frames(3);
        Assert.True(mine.inNoWinchZone);
        Assert.False(mine.Ropes.HasWinchTarget(false));
        Assert.True(NoWinchingZone.Covers(new Vector3(101, 0, 100)));
        // The box reaches 15 along Z, so an unturned one would cover this point. Turned by 30
        // degrees, it has the point about 7.5 off its long axis, where just 4 are covered.
        Assert.False(NoWinchingZone.Covers(new Vector3(101, 0, 114.9f)));
        // Held still by force, the vehicle stays where it is put, 29 from the middle of the zone.
        mine.myBody!.Kinematic = true;
        mine.Object.Position = new Vector3(130, 0, 100);
        Frames(3);
        Assert.False(mine.inNoWinchZone);
    }
}
