/*
 * Lets two trucks meet in a room and checks what the collision, rope and reported-way rules do to
 * them. The tests enter the room as Me, spawn the trucks with SpawnFor, and step the game with
 * Frames; in those with a truck of his own, that truck is selected as the player's vehicle. The
 * other truck has no driver, so the tests set its pose, velocity, rope or reports by hand. Results
 * are read from positions and from flags such as beingWinched. Bounds are tied to the frames run
 * before them, so changing one means checking the other.
 */
namespace Vostrane.Tests;

/// <summary>A parked truck in a room, and others that drive into it.</summary>
public sealed class ParkedTruckTests : TwoPlayersTest
{
    /// <summary>A stranger may say that his winch holds the truck, so that it doesn't count as parked.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AParkedTruckGivesWayToABumpButNotToWhoGoesOnPushing(bool isWinched)
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 80));
        PlayerVehicle.Select(mine.Object);
        // The truck gets 120 frames to come to rest before its place is taken, so that settling
        // isn't counted as a push.
        Frames(120);
        Vector3 parked = mine.Position;
        if (isWinched)
            theirs.Ropes.GetWinched(Me * NetworkView.IdsPerPlayer + 1, 0, 0);
        // Makes sure that the claim took hold; otherwise the second case would only repeat the
        // first.
        Assert.Equal(isWinched, mine.beingWinched);

        Bump();
        Assert.InRange(Vector3.Distance(mine.Position, parked), 0.2f, 0.9f);
        // The distance is still measured from the first place, so five more bumps may not add up:
        // the truck stays within 0.9 of where it was parked.
        for (int i = 0; i < 5; i++)
            Bump();
        Assert.InRange(Vector3.Distance(mine.Position, parked), 0.2f, 0.9f);

        // At the wheel one is bumped like anywhere.
        mine.Get<MobileCarController>()!.TouchThrottle(0.1f);
        Frames(30);
        Assert.False(mine.Parked!.HoldsFast);

        void Bump()
        {
            // Each run starts 12 behind the first parked place, not behind where the truck is now,
            // so all bumps begin alike.
            theirs.Object.SetPose(parked - 12 * Vector3.UnitZ, Quaternion.Identity);
            theirs.myBody!.Kinematic = false;
            theirs.myBody.Velocity = 18 * Vector3.UnitZ;
            Frames(120);
        }
    }

    [Fact]
    public void WhoBlocksTheWayIsPassedThroughAfterAWhile()
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        // Of the same height: the low nose of this model reaches under the beds of high trucks.
        VehicleInfo theirs = SpawnFor(Other, 0, new Vector3(100, 0, 108));
        PlayerVehicle.Select(mine.Object);
        mine.Get<MobileCarController>()!.TouchThrottle(1);
        // The blocker stands at 108. After 180 frames the truck is still short of it, at 106 at
        // most; 600 frames later it is beyond 112, thus through it.
        Block(180);
        Assert.InRange(mine.Position.Z, 100, 106);
        Block(600);
        Assert.InRange(mine.Position.Z, 112, 1000);

        // Nothing pushes the other away.
        void Block(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                // Place and speed are set again before each frame, or the pushing truck would
                // shove the blocker along and get ahead without passing through.
                theirs.Object.Position = new Vector3(100, 0, 108);
                theirs.myBody!.Velocity = default;
                Frames(1);
            }
        }
    }

    /// <summary>A stranger hooks on to a truck, leaves when its driver takes off the rope, and comes again.</summary>
    [Fact]
    public void WhoTakesOffARopeIsRidOfItsOwnerUnderAnyNumber()
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 112));
        PlayerVehicle.Select(mine.Object);
        int id = Me * NetworkView.IdsPerPlayer + 1;
        theirs.Ropes.GetWinched(id, 0, 0);
        Assert.True(mine.beingWinched);
        mine.Ropes.DisconnectSomeoneElsesWinch();
        // First the same owner number, then a new one: the refusal must not hang on the number,
        // which changes when someone comes again.
        foreach (int number in (int[])[Other, 9])
        {
            theirs.networkView!.owner = theirs.networkView.creator = number;
            theirs.Ropes.GetWinched(id, 0, 0);
            Assert.False(mine.beingWinched);
        }
        // After 1260 frames the refusal has run out, and the same call hooks on again, though the
        // owner still has the number 9.
        Frames(21 * 60);
        theirs.Ropes.GetWinched(id, 0, 0);
        Assert.True(mine.beingWinched);
    }

    /// <summary>
    /// At -12 the holder stands at 88, behind a truck that drives towards greater Z, and the rope
    /// comes off. At 12 he stands ahead, at 112, and it stays.
    /// </summary>
    [Theory]
    [InlineData(-12, false)]
    [InlineData(12, true)]
    public void ARopeHoldsNobodyBackForLong(float ahead, bool stays)
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 0, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 5, new Vector3(100, 0, 100 + ahead));
        PlayerVehicle.Select(mine.Object);
        theirs.Ropes.GetWinched(Me * NetworkView.IdsPerPlayer + 1, 0, 0);
        mine.Get<MobileCarController>()!.TouchThrottle(1);
        for (int i = 0; i < 8 * 60; i++)
        {
            // Full throttle without ever gaining speed, as if the rope held the truck back, for
            // 480 frames.
            mine.myBody!.Velocity = default;
            Frames(1);
        }
        Assert.Equal(stays, mine.beingWinched);
    }

    /// <summary>A truck that turns like a top would strike others like a bat.</summary>
    [Theory]
    [InlineData(0.1f, true)]
    [InlineData(1, false)]
    public void ATruckThatWhirlsTouchesNobody(float turned, bool touches)
    {
        EnterRoom().myActor = Me;
        VehicleInfo theirs = SpawnFor(Other, 0, new Vector3(100, 0, 100));
        Frames(120);
        // Twelve reports from one place that differ only in heading, by 0.1 or by 1 radian from
        // one to the next. Only the faster turning must count as a jump.
        for (int i = 0; i < 12; i++)
            theirs.smoother!.Serialize(
                new RoomStream([
                    1.0,
                    1f,
                    theirs.Position,
                    Quaternion.CreateFromAxisAngle(Vector3.UnitY, i * turned),
                    Vector3.Zero,
                    Vector3.Zero,
                ])
            );
        Assert.Equal(touches, !theirs.smoother!.Way.HasJustJumped);
    }

    [Fact]
    public void NobodyIsWeighedDownOrTakenAwayByATruckOnHisRoof()
    {
        EnterRoom().myActor = Me;
        VehicleInfo mine = SpawnFor(Me, 11, new Vector3(100, 0, 100));
        VehicleInfo theirs = SpawnFor(Other, 0, new Vector3(100, 0, 112));
        PlayerVehicle.Select(mine.Object);
        Vector3 parked = mine.Position;
        for (int i = 0; i < 300; i++)
        {
            // Put back 2 above the parked place before each frame, so the truck stays overhead
            // whatever the physics does. The one below may shift by 0.1 at most.
            theirs.Object.Position = parked + new Vector3(0, 2, 0);
            theirs.myBody!.Velocity = default;
            theirs.Get<MobileCarController>()!.PressPedals(0, 0, 0, 1);
            Frames(1);
        }
        Assert.Null(theirs.Get<FixedJoint>());
        Assert.InRange(Vector3.Distance(mine.Position, parked), 0, 0.1f);
    }
}
