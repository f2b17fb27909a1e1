/*
 * Plays out what another player's game may do to vehicles, crates and trailers in the local
 * player's game, and checks what comes of it. A test usually enters a room, makes the local player
 * Me, and places things with SpawnFor or as bare GameObjects with a NetworkView. It then plays the
 * other game's messages itself, through Receive, NetworkView.Read, TransformSmoother.Serialize or
 * the room's event handlers. Frames lets the simulation run in between, so the order of messages
 * and frames is part of what is tested. Where a connection is needed, it is opened with a source
 * that yields no link, so that the messages come from the test alone.
 */
using Vostrane.Rooms;

namespace Vostrane.Tests;

public sealed class RoomThingTests : TwoPlayersTest
{
    /// <summary>A new vehicle is taken to come from the level's corner. One that jumps to a crate gets nothing.</summary>
    [Theory]
    [InlineData(10, false, true)]
    [InlineData(10, true, false)]
    [InlineData(100, false, false)]
    public void ACrateIsOpenedByWhoHasDrivenThereAndIsNotMuted(float at, bool isMuted, bool opens)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        // The vehicle stands five units from the crate in all three cases, so nearness alone
        // doesn't decide. From the corner it is about 14 units to (10, 0, 10) but about 141 to
        // (100, 0, 100), which is too far to have been driven in the sixty frames that follow.
        SpawnFor(Other, 5, new Vector3(at, 0, at));
        Frames(60);
        // Muting comes after the sixty frames, so this case differs from the first one only in the
        // mute.
        if (isMuted)
            room.Blocks.BlockUser(Other, false);
        GameObject box = new("Crate") { Position = new Vector3(at, 0, at + 5) };
        box.Add<Crate>();
        NetworkView view = box.Add<NetworkView>();
        view.viewId = 7;
        Receive(view, Other, Calls.OnlineExplode);
        Frames(1);

        // The variable still holds a reference, so the comparison can only be true because a
        // destroyed object counts as equal to null.
        Assert.Equal(opens, box == null);
        // The chat gets its line only along with an opened crate; a refused call must leave no
        // trace there either.
        Assert.Equal(opens, room.Chat.chatHistory.Contains(RoomChat.GameSign));
    }

    /// <summary>A carried vehicle belongs to the carrier's player until it drives off.</summary>
    [Theory]
    [InlineData(Me, true)]
    [InlineData(Other, false)]
    public void WhoCarriesAVehicleCantRemoveIt(int creator, bool stays)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        // The owner is Other in both cases and only the creator changes. Being the owner at the
        // moment, as a carrier is, must therefore not be enough to remove the truck.
        NetworkView truck = new GameObject("Truck").Add<NetworkView>();
        (truck.viewId, truck.creator, truck.owner) = (1001, creator, Other);
        const byte removal = 203;
        way.Hear(Other, removal, new object?[] { truck.viewId });
        Frames(1);

        Assert.Equal(stays, truck != null);
    }

    /// <summary>His game may say anything about the vehicle, but only a position on his own one counts.</summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(300, false)]
    public void WhoCarriesAVehicleOnlyTakesItAlong(float ahead, bool follows)
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 11, new Vector3(100, 0, 100));
        VehiclePreset flatbed = new(5);
        AttachmentManager.FitTo(flatbed, ["-Beds0", "Beds2"]);
        VehicleInfo theirs = SpawnFor(Other, flatbed, new Vector3(100, 0, 112));
        // A kinematic body isn't moved by gravity or collisions, so the truck stays exactly where
        // the next line puts it, on the bed in the flatbed's own coordinates.
        mine.myBody!.Kinematic = true;
        mine.Object.Position = theirs.Object.TransformPoint(new Vector3(0, 1.6f, -2.5f));
        // The carrier's player has to be the owner before his call arrives, and the call names the
        // flatbed by its view id.
        mine.networkView!.owner = Other;
        Receive(mine.networkView, Other, Calls.CheckForSlave, theirs.networkView!.viewId);
        // This is a precondition: if the truck weren't carried, the rest would say nothing about
        // carriers.
        Assert.True(mine.drivetrain!.isSlavedToAnotherVehicle);

        Vector3 place = mine.Position;
        Vector3 told = place + ahead * Vector3.UnitZ;
        // Every value is true, so whichever places stand for broken wheels, they all say broken.
        // None of that may reach the wheels.
        object?[] broken = [.. Enumerable.Repeat((object?)true, 80)];
        object?[] way = [1.0, 1f, told, Quaternion.Identity, Vector3.Zero, Vector3.Zero];
        // The list alternates between a component's name and that component's values, so one
        // message carries both the position and the drivetrain.
        mine.networkView.Read([nameof(TransformSmoother), way, nameof(Drivetrain), broken]);
        Assert.DoesNotContain(mine.axles!.allWheels, static wheel => wheel.Health.isBroken);
        // Three units from the present place are accepted as being taken along, while 300 units
        // count as being led astray.
        Assert.Equal(!follows, mine.drivetrain.IsLedAstray(told));
    }

    /// <summary>His game says that the truck stands still while its wheels turn like saws.</summary>
    [Fact]
    public void ATruckThatStandsStillStaysOnItsWheels()
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 100));
        Vector3 told = theirs.Position;
        // The engine's values say that it runs fast, while the pose sent with them keeps the truck
        // in one place with no velocity. The physics must not turn this contradiction into
        // movement.
        object?[] engine = [754f, 79f, 3, 0f, true, 0, true, 0f, true, 0f];
        object?[] wheel = [300f, 1f, 1.5f, 1.5f, 1.5f, 1.5f, false];
        // Ten engine values, four wheels of seven each and two more at the end make forty values
        // in one flat list, so their order and number matter.
        object?[] drivetrain = [.. engine, .. wheel, .. wheel, .. wheel, .. wheel, 1f, false];
        for (int i = 0; i < 600; i++)
        {
            // The pose gets the connection's current time in each round, but its place stays the
            // one from before the loop.
            object?[] pose = [way.Time, 1f, told, Quaternion.Identity, Vector3.Zero, Vector3.Zero];
            theirs.networkView!.Read([
                nameof(TransformSmoother),
                pose,
                nameof(Drivetrain),
                drivetrain,
            ]);
            Frames(1);
            // The check runs after every frame, so a short hop that ends in the right place fails
            // as well.
            Assert.InRange(Vector3.Distance(told, theirs.Position), 0, 0.3f);
            // The height of the turned up vector is the cosine of the tilt: 1 is upright, and 0.95
            // is about 18 degrees. The upper bound lies a little above 1 to allow for rounding.
            Assert.InRange(
                Vector3.Transform(Vector3.UnitY, theirs.Object.Rotation).Y,
                0.95f,
                1.01f
            );
        }
        GameObject.Destroy(way.Object);
    }

    /// <summary>
    /// The carrier's game says that the vehicle on its bed flies upwards, or both do, or it jumps and lets go of it.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void WhoCarriesAVehicleCantThrowIt(bool liftsBoth, bool jumps)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        VehicleInfo mine = SpawnFor(Me, 11, new Vector3(100, 0, 100));
        VehiclePreset flatbed = new(5);
        AttachmentManager.FitTo(flatbed, ["-Beds0", "Beds2"]);
        VehicleInfo theirs = SpawnFor(Other, flatbed, new Vector3(100, 0, 112));
        mine.Object.SetPose(theirs.Object.TransformPoint(new(0, 1.6f, -2.5f)), Quaternion.Identity);
        mine.networkView!.owner = Other;
        Receive(mine.networkView, Other, Calls.CheckForSlave, theirs.networkView!.viewId);
        Vector3 place = mine.Position;
        Vector3 carrier = theirs.Position;
        float highest = 0;
        for (int i = 0; i < (liftsBoth || jumps ? 240 : 90); i++)
        {
            // The flatbed is thrown upwards for four frames, and in the fifth its player lets go
            // of the load, which by then has been carried along with the jump.
            if (jumps && i < 4)
                theirs.myBody!.Velocity = 20 * Vector3.UnitY;
            if (jumps && i == 4)
                Receive(
                    mine.networkView,
                    Other,
                    Calls.ExecuteDisconnectJointAndReturnOwnership,
                    true
                );
            // The height is taken before this round's message, and the highest value starts at
            // zero, so a truck that only sinks counts as not having risen.
            highest = MathF.Max(highest, mine.Position.Y - place.Y);
            // The flatbed rises by the same i / 9 as the position told below, so the truck's
            // claimed place always fits its carrier's.
            if (liftsBoth)
                theirs.Object.Position = carrier + i / 9f * Vector3.UnitY;
            // The claimed climb goes far beyond the allowed 8 units: 89 / 3 is about 30 when only
            // the truck flies, 239 / 9 about 27 when both do, and 239 / 3 about 80 after the jump.
            Vector3 told = place + i / (liftsBoth ? 9f : 3f) * Vector3.UnitY;
            mine.networkView.Read([
                nameof(TransformSmoother),
                new object?[]
                {
                    way.Time,
                    1f,
                    told,
                    Quaternion.Identity,
                    20 * Vector3.UnitY,
                    Vector3.Zero,
                },
            ]);
            Frames(1);
        }
        Assert.InRange(highest, 0, 8);
        // A low peak isn't enough. At the end the truck must also be slow and within two units of
        // its old height, so it may neither hang in the air nor still be falling.
        Assert.InRange(mine.myBody!.Velocity.Length(), 0, 3);
        Assert.InRange(mine.Position.Y - place.Y, -2, 2);
        GameObject.Destroy(way.Object);
    }

    /// <summary>
    /// The game of a carrier gives its passenger's truck back without putting it down, as it does when its player mutes him.
    /// </summary>
    [Fact]
    public void WhoGetsHisTruckBackIsNotHeldOnTheFlatbed()
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        VehicleInfo mine = SpawnFor(Me, 11, new Vector3(100, 0, 100));
        VehiclePreset flatbed = new(5);
        AttachmentManager.FitTo(flatbed, ["-Beds0", "Beds2"]);
        VehicleInfo theirs = SpawnFor(Other, flatbed, new Vector3(100, 0, 112));
        PlayerVehicle.Select(mine.Object);
        mine.Object.SetPose(theirs.Object.TransformPoint(new(0, 1.6f, -2.5f)), Quaternion.Identity);
        mine.networkView!.owner = Other;
        Receive(mine.networkView, Other, Calls.CheckForSlave, theirs.networkView!.viewId);
        Frames(240);
        Assert.True(mine.drivetrain!.isSlavedToAnotherVehicle);
        // Only the ownership changes here and no call to disconnect arrives, so this game has to
        // notice by itself that the truck is no longer carried.
        mine.networkView.TakeOwner(way, Other, Me);
        Frames(240);
        // Both the flag and the joint must be gone, since either one left over would fail the
        // test.
        Assert.False(mine.drivetrain.isSlavedToAnotherVehicle || mine.Get<FixedJoint>() != null);

        // He drives off, and the flatbed stays below him all the time.
        mine.Get<MobileCarController>()!.TouchThrottle(1);
        for (int i = 0; i < 300; i++)
        {
            // The flatbed isn't moved. Instead the truck is put back above the bed before each
            // frame, so that it never gets clear of it, although its throttle stays pressed.
            mine.Object.Position = theirs.Object.TransformPoint(new Vector3(0, 1.6f, -2.5f));
            Frames(1);
        }
        Assert.True(mine.Guard!.HasEnough);
        GameObject.Destroy(way.Object);
    }

    /// <summary>The game of a passenger moves his truck again, although it still stands on this player's flatbed.</summary>
    [Fact]
    public void APassengerCantThrowHisCarrier()
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        VehiclePreset flatbed = new(5);
        AttachmentManager.FitTo(flatbed, ["-Beds0", "Beds2"]);
        VehicleInfo mine = SpawnFor(Me, flatbed, new Vector3(100, 0, 112));
        VehicleInfo theirs = SpawnFor(Other, 11, new Vector3(100, 0, 100));
        theirs.Object.SetPose(mine.Object.TransformPoint(new(0, 1.6f, -2.5f)), Quaternion.Identity);
        // The roles are swapped here: the flatbed is the local player's, so he owns the
        // passenger's truck while it is carried, and the joint is made in this game.
        theirs.networkView!.owner = Me;
        Receive(theirs.networkView, Other, Calls.CheckForSlave, mine.networkView!.viewId);
        Assert.NotNull(theirs.Get<FixedJoint>());
        // The ownership goes back without a call to disconnect, so the passenger's positions
        // arrive for a truck that was joined to the flatbed a moment ago.
        theirs.networkView.owner = Other;
        Vector3 place = theirs.Position;
        Vector3 stood = mine.Position;
        // The told place climbs to 119 / 12, or about 10 units. If the joint passed that on, the
        // flatbed would leave the half unit that it is allowed below.
        for (int i = 0; i < 120; i++)
        {
            theirs.networkView.Read([
                nameof(TransformSmoother),
                new object?[]
                {
                    way.Time,
                    1f,
                    place + i / 12f * Vector3.UnitY,
                    Quaternion.Identity,
                    5 * Vector3.UnitY,
                    Vector3.Zero,
                },
            ]);
            Frames(1);
        }
        Assert.InRange(Vector3.Distance(mine.Position, stood), 0, 0.5f);
        GameObject.Destroy(way.Object);
    }

    /// <summary>
    /// The truck of a player who isn't at his machine is pulled on to a flatbed by a winch, or the flatbed has a load already.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void OnlyWhoDrivesOnToAFreeFlatbedIsTakenAlong(bool drives, bool isLoaded)
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehiclePreset flatbed = new(5);
        AttachmentManager.FitTo(flatbed, ["-Beds0", "Beds2"]);
        VehicleInfo theirs = SpawnFor(Other, flatbed, new Vector3(100, 0, 112));
        // The flatbed must not be pushed away when the truck is set on it, so a missing joint
        // can't be blamed on a bed that moved.
        theirs.myBody!.Kinematic = true;
        // Any object takes up the bed; it needn't be a vehicle.
        if (isLoaded)
            theirs.drivetrain!.Carry(new GameObject("Wreck"), null);
        Frames(120);
        PlayerVehicle.Select(mine.Object);
        // These twenty frames are the only difference between a player who drives and one who is
        // away. The truck is then put on the bed in the same way for both, as a winch would bring
        // it.
        for (int i = 0; i < 20; i++)
        {
            mine.Get<MobileCarController>()!.PressPedals(drives ? 0.5f : 0, 0, 0, 0);
            Frames(1);
        }
        mine.Object.SetPose(theirs.Object.TransformPoint(new(0, 1.6f, -2.5f)), Quaternion.Identity);
        for (int i = 0; i < 400; i++)
        {
            mine.Get<MobileCarController>()!.PressPedals(0, 0, 0, 1);
            Frames(1);
        }
        // Of the three cases only the second, driving on to an empty bed, may end with a joint.
        Assert.Equal(drives && !isLoaded, mine.Get<FixedJoint>() != null);
    }

    /// <summary>
    /// Two rules are checked with the same pair of players: a repeated ghost call has its effect
    /// once, and a trailer accepts only a winch of the player who pulls it.
    /// </summary>
    [Fact]
    public void AGhostIsMutedOnceAndATrailerHangsOnlyOnItsPullersWinch()
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 112));
        // Calls recorded while the vehicles were made would spoil the count, so it starts here.
        // Fifty equal messages must then lead to a single call.
        calls.Clear();
        for (int i = 0; i < 50; i++)
            Receive(theirs.networkView!, Other, Calls.GhostModeReceive, Other);
        Assert.Single(calls);

        NetworkView trailer = new GameObject("Trailer").Add<NetworkView>();
        trailer.owner = Other;
        VehicleOptimization towable = trailer.Object.Add<VehicleOptimization>();
        // The refused winch has to come first. After an accepted one the trailer would already
        // have a wincher, and a refusal could no longer be seen.
        foreach (int player in (int[])[Me, Other])
        {
            Winch winch = new GameObject("Winch").Add<Winch>();
            // The id lies in the range of the winch's player and the creator agrees with it, so
            // the winch is consistent in itself. The caller is Other both times, and only whose
            // winch he names changes.
            NetworkView view = winch.networkView = winch.Object.Add<NetworkView>();
            (view.viewId, view.creator) = (player * NetworkView.IdsPerPlayer + 50, player);
            Receive(trailer, Other, Calls.DoGetWinched, view.viewId);
            Assert.Equal(player == Other, towable.Wincher != null);
        }
    }

    /// <summary>A player of a room that another one speaks for.</summary>
    sealed record Guest(int myActor) : IMembership
    {
        public bool isMultiplayer => true;
        public bool IsMaster => false;
        public bool showNames => true;
    }

    /// <summary>Two trucks go along right before a driving player, from one address or from two.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnePersonBuildsNoWallOfTrucksBeforeADriver(bool isOnePerson)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        // Players with the same number count as one household. All get -1 in the first case, while
        // each gets a number of his own in the second, such as -2 for player 2.
        way.Conduct.HouseholdOf = player => isOnePerson ? -1 : -player;
        VehicleInfo mine = SpawnFor(Me, 11, new Vector3(100, 0, 100));
        PlayerVehicle.Select(mine.Object);
        VehicleInfo[] wall =
        [
            SpawnFor(Other, 5, new Vector3(97, 0, 108)),
            SpawnFor(Other + 1, 5, new Vector3(103, 0, 108)),
        ];
        mine.drivetrain!.AllowParking(false);
        // The speed is set anew in each frame, so neither friction nor a collision slows the
        // driver, and the wall stays right before him.
        for (int i = 0; i < 200; i++)
        {
            (mine.myBody!.Kinematic, mine.myBody.Velocity) = (false, 10 * Vector3.UnitZ);
            // The offset 6 * k - 3 gives -3 and 3, which keeps one truck on each side, eight units
            // ahead, just as they were spawned.
            for (int k = 0; k < 2; k++)
                wall[k]
                    .smoother!.Serialize(
                        new RoomStream([
                            way.Time,
                            1f,
                            mine.Position + new Vector3(6 * k - 3, 0, 8),
                            Quaternion.Identity,
                            10 * Vector3.UnitZ,
                            Vector3.Zero,
                        ])
                    );
            Frames(1);
        }
        // The first truck stays in both cases. Only the second has to go, and only if it belongs
        // to the same person.
        Assert.Equal([false, isOnePerson], wall.Select(static truck => truck.Presence!.IsAway));
        GameObject.Destroy(way.Object);
    }

    /// <summary>The room's master brings a trailer that belongs to nobody: on a truck's roof, into it, or far from it.</summary>
    [Theory]
    [InlineData(0, 1.8f, true)]
    [InlineData(0, 0.2f, true)]
    [InlineData(0, -0.6f, true)]
    [InlineData(9, 0.2f, false)]
    public void ATrailerLiesOnNobodysTruck(float ahead, float up, bool passes)
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 11, new Vector3(100, 0, 100));
        PlayerVehicle.Select(mine.Object);
        // The first three cases differ only in height, and even a trailer partly sunk into the
        // truck must be evaded. The last is nine units ahead and must stay solid.
        Vector3 place = mine.Position + new Vector3(0, up, ahead);
        GameObject trailer = new("Trailer") { Position = place };
        trailer.Add<RigidBody>().Kinematic = true;
        trailer.Add<NetworkView>().viewId = 7;
        trailer.Add<OthersThing>();
        TransformSmoother smoother = trailer.Get<TransformSmoother>()!;
        smoother.Serialize(
            new RoomStream([1.0, 1f, place, Quaternion.Identity, Vector3.Zero, Vector3.Zero])
        );
        // The current membership is shared by the whole process. The guest, who isn't the master,
        // takes its place for five frames, and the old one returns before the assertion, so that a
        // failed check can't leave the guest behind.
        IMembership? own = Membership.Current;
        Membership.Current = new Guest(Me);
        Frames(5);
        Membership.Current = own;

        Assert.Equal(passes, smoother.IsEvaded);
    }

    /// <summary>Other events can go to a single player, whom somebody could tell another position than the rest.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APositionCountsOnlyIfAllGetIt(bool isMomentary)
    {
        const byte state = 201;
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        GameObject thing = new("Thing");
        thing.Add<RigidBody>().UseGravity = false;
        NetworkView view = thing.Add<NetworkView>();
        view.viewId = Other * NetworkView.IdsPerPlayer + 5;
        view.owner = view.creator = Other;
        TransformSmoother smoother = thing.Add<TransformSmoother>();
        // The view hands a message on to the components it observes, so without this line the
        // smoother would get nothing in either case.
        view.ObservedComponents.Add(smoother);
        object?[] values = [1.0, 1f, Vector3.One, Quaternion.Identity, Vector3.Zero, Vector3.Zero];
        object?[] content = [view.viewId, new object?[] { nameof(TransformSmoother), values }];
        // Sender, code and content are the same in both branches, so the way of arrival alone
        // decides whether the position guides the thing.
        if (isMomentary)
            room.OnMomentary(Other, state, content);
        else
            room.OnEvent(Other, state, content);
        Frames(2);
        Assert.Equal(isMomentary, smoother.IsGuided);
    }

    /// <summary>A thing whose remote call takes a hundredth of a second.</summary>
    sealed class SlowThing : Component
    {
        public int Calls { get; private set; }

        /// <summary>
        /// Both limits lie far above the forty calls of the test, so a call that isn't carried out
        /// was stopped by the time used and not by the number.
        /// </summary>
        [RemoteCall("Slow", By = Callers.Anyone, AtOnce = 1000, PerSecond = 1000)]
        void Work()
        {
            Thread.Sleep(10);
            Calls++;
        }
    }

    [Fact]
    public void WhoseCallsTakeTooMuchTimeHasToWait()
    {
        const byte call = 200;
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        SlowThing thing = new GameObject("Thing").Add<SlowThing>();
        NetworkView view = thing.Object.Add<NetworkView>();
        view.viewId = Other * NetworkView.IdsPerPlayer + 5;
        object?[] content = [view.viewId, "Slow", Array.Empty<object?>()];
        // No frame passes between the calls, so there is no pause in which the sender could earn
        // new time.
        for (int i = 0; i < 40; i++)
            room.OnEvent(Other, call, content);
        int before = thing.Calls;
        // All forty calls would take about 400 milliseconds. Between 4 and 15 of them is roughly
        // 40 to 150, wide enough for a sleep that lasts longer than asked.
        Assert.InRange(before, 4, 15);
        // The time is counted for each sender, so the same call from another player goes through
        // at once.
        room.OnEvent(Other + 1, call, content);
        Assert.Equal(before + 1, thing.Calls);
    }

    /// <summary>
    /// The crate belongs to Other in both cases, so his removal is refused or accepted only by
    /// whether the crate was opened before. The local player's vehicle stands five units away to
    /// open it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheRoomsMasterRemovesOnlyCratesThatWereOpened(bool isOpened)
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        SpawnFor(Me, 5, new Vector3(100, 0, 100));
        GameObject box = new("Crate") { Position = new Vector3(100, 0, 105) };
        box.Add<Crate>();
        NetworkView view = box.Add<NetworkView>();
        (view.viewId, view.owner) = (7, Other);
        if (isOpened)
            Receive(view, Me, Calls.OnlineExplode);
        view.TakeRemoval(Other);
        Frames(2);

        Assert.Equal(isOpened, box == null);
    }

    [Fact]
    public void ATrailerLeavesTheLevelWhileAMutedPlayerMovesIt()
    {
        MultiplayerManager room = EnterRoom();
        room.myActor = Me;
        Vector3 place = new(100, 1, 100);
        GameObject trailer = new("Trailer") { Position = place };
        // Without gravity the trailer can't fall by itself, so its great depth below can only come
        // from the mute.
        trailer.Add<RigidBody>().UseGravity = false;
        NetworkView view = trailer.Add<NetworkView>();
        (view.viewId, view.owner) = (7, Other);
        trailer.Add<OthersThing>();
        trailer
            .Get<TransformSmoother>()!
            .Serialize(
                new RoomStream([1.0, 1f, place, Quaternion.Identity, Vector3.Zero, Vector3.Zero])
            );
        room.Blocks.BlockUser(Other, false);
        Frames(2);
        // The trailer is moved about 5000 units down rather than destroyed, which is why it can
        // come back to its place once the player is unmuted.
        Assert.InRange(trailer.Position.Y, -6000, -4000);
        room.Blocks.UnblockUser(Other, false);
        Frames(2);
        Assert.InRange(Vector3.Distance(trailer.Position, place), 0, 0.5f);
    }

    [Fact]
    public void WhatAnotherGameMakesIsMadeHereOnceAndLeavesWithItsPlayer()
    {
        MultiplayerManager room = EnterRoom();
        RoomConnection way = RoomConnection.Open(room, static _ => Task.FromResult<Link?>(null));
        new GameObject("RoomThings").Add<NetworkAsyncSpawnManager>();
        (int id, Vector3 place) = (Other * NetworkView.IdsPerPlayer + 5, new Vector3(100, 2, 100));
        // A valid message holds what to make, the place, the rotation, the view id and the
        // creator, in this order. The numbers in the cases below are places in this list.
        object?[] thing = [RoadTraffic.Plane, place, Quaternion.Identity, id, Other];

        foreach (
            (int part, object? wrong) in (ReadOnlySpan<(int, object?)>)
                [
                    (0, "Vehicles/5"),
                    (0, "../secret"),
                    (1, new Vector3(float.NaN)),
                    (2, new Quaternion(9, 0, 0, 0)),
                    (3, 1001),
                    (4, 1),
                    (4, null),
                ]
        )
        {
            // Each case spoils one part of a fresh copy, so a refusal can only be due to that
            // part.
            object?[] malformed = [.. thing];
            malformed[part] = wrong;
            room.OnEvent(Other, NetworkAsyncInstantiator.SPAWN_EVENT_CODE, malformed);
        }
        // Making things is put off until the work is stepped. Without this step the list would be
        // empty even if a malformed message had been accepted.
        way.Work.Step();
        Assert.Empty(NetworkView.All);

        room.OnEvent(Other, NetworkAsyncInstantiator.SPAWN_EVENT_CODE, thing);
        way.Work.Step();
        // Exactly one view also proves that none of the malformed messages was merely delayed.
        NetworkView made = Assert.Single(NetworkView.All);
        Assert.Equal((id, Other), (made.viewId, made.creator));
        Assert.Equal(place, made.Position);

        room.OnPlayerLeftRoom(new Player(Other, "gone", "Gone"));
        Frames(2);
        Assert.Empty(NetworkView.All);
    }
}
