/*
 * Checks parts that slide or turn, from a single AuxControl to a car carrier, a tipper and a
 * crane. A control moves its transformToMove between minValue and maxValue, keeps the way covered
 * as a fraction and passes that fraction on to its additionalControls. The small tests build
 * controls with Make and hand them to a controller with Start; the others take them from a spawned
 * vehicle through RefreshAuxControls. Push holds an input for some seconds and lets go, while
 * SetPercentage sets the place outright.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class MovingPartTests : AssemblyTest
{
    [Fact]
    public void ASlideGoesToItsEndAndTakesItsFollowerAlong()
    {
        // The follower runs downwards from 80 to -10, so at half way it stands at 80 - 0.5 x 90 =
        // 35.
        AuxControl follower = new()
        {
            transformToMove = new GameObject("Follower"),
            type = AuxControlType.Rotation,
            Axis = Axis.X,
            minValue = 80,
            maxValue = -10,
        };
        AuxControl slide = Make(AuxControlType.Position, Axis.Y, 0, 2);
        slide.additionalControls = [follower];
        Start(slide);
        // An input of 0.04 is too small to move anything, even over a second; the -0.06 further
        // down does count.
        Push(slide, 0.04f, 1);
        Assert.Equal(0, slide.movementPercentage);
        Push(slide, 1, 1);
        Assert.Equal(0.5f, slide.movementPercentage, 2);
        Assert.Equal(35, follower.transformToMove!.LocalEulerAngles.X, 0);
        // Two more seconds would bring it to 3, but it stops at its end, 2.
        Push(slide, 1, 2);
        Assert.Equal((1, 2), (slide.movementPercentage, slide.transformToMove!.LocalPosition.Y));
        // The speed follows the input: 0.06 for one second takes 0.06 off the 2.
        Push(slide, -0.06f, 1);
        Assert.Equal(1.94f, slide.transformToMove.LocalPosition.Y, 2);
        // The fraction is kept as given, even above 1, and reaches the follower so. The piece
        // itself stays at its end.
        slide.SetMovementByPercentage(1.5f);
        Assert.Equal((1.5f, 1.5f), (slide.movementPercentage, follower.rotationPercentage));
        Assert.Equal(2, slide.transformToMove.LocalPosition.Y);
        slide.Reset();
        Assert.Equal(0, slide.transformToMove.LocalPosition.Y);
    }

    [Theory]
    [InlineData(-45, 45, 60, 45, 1)]
    [InlineData(-45, 45, -15, -15, 1 / 3f)]
    [InlineData(0, 90, -5, 0.1f, 0)]
    [InlineData(0, -20, -10, -10, 0.5f)]
    [InlineData(0, -20, 30, 0.1f, 0)]
    public void ATurnStaysBetweenItsLimits(
        float min,
        float max,
        float at,
        float kept,
        float percentage
    )
    {
        // Within the limits the angle stays and gives its fraction: -15 between -45 and 45 is 30 /
        // 90 = 1/3. Beyond 45 it is put at 45, but beyond a limit of 0 it is put at 0.1. Limits
        // may also run downwards, as from 0 to -20, where -10 is one half.
        AuxControl turn = Make(AuxControlType.Rotation, Axis.X, min, max);
        turn.transformToMove!.LocalEulerAngles = new Vector3(at, 30, 0);
        Start(turn);
        Vector3 angles = turn.transformToMove.LocalEulerAngles;
        // The signed difference from 0 is compared, because an angle of -15 may be read back as
        // 345.
        Assert.Equal(kept, Angles.Difference(0, angles.X), 0.01f);
        // The turn about X must leave the other axes alone.
        Assert.Equal(30, angles.Y, 0.01f);
        Assert.Equal(percentage, turn.rotationPercentage, 0.01f);
    }

    [Fact]
    public void OtherPlayersSeeAPartMoveByItsStream()
    {
        AuxControl theirs = Make(AuxControlType.Position, Axis.Z, 0, 2);
        AuxControl copy = Make(AuxControlType.Position, Axis.Z, 0, 2);
        AuxController sender = Start(theirs);
        AuxController receiver = Start(copy);
        theirs.SetMovementByPercentage(0.75f);
        // An empty stream is written to, one made from values is read from; the same Serialize
        // does both.
        RoomStream sent = new();
        sender.Serialize(sent);
        receiver.Serialize(new RoomStream(sent.Values));
        // What is no number, or is missing, changes nothing.
        receiver.Serialize(new RoomStream([float.NaN]));
        receiver.Serialize(new RoomStream([]));
        Assert.Equal(0.75f, receiver.lastMovementPercentage[0]);
        Assert.Equal(0.75f, receiver.currentMovementPercentage[0]);
    }

    /// <summary>The real bed: down to the ground, with a vehicle on it that goes along, and back again.</summary>
    [Fact]
    public void ACarrierTakesAVehicleUp()
    {
        VehiclePreset build = new(5);
        build.Remove(AttachmentCategories.Beds, 0);
        build.Fit(AttachmentCategories.Beds, 2);
        VehicleInfo truck = Spawn(build);
        List<AuxControl> controls = truck.RefreshAuxControls();
        Assert.Equal(2, controls.Count);
        // The ramp isn't a control of its own but follows the first one.
        GameObject ramp = controls[0].additionalControls[0].transformToMove!;
        // The new place holds at once, as the bounds are read without a frame in between.
        foreach (AuxControl control in controls)
            control.SetPercentage(1);
        Bounds low = ramp.GetInChildren<MeshRenderer>()!.Bounds;
        Assert.InRange(low.Min.Y, -0.1f, 0.1f);
        truck.ResetAux();
        Assert.InRange(ramp.Position.Y, 1.2f, 1.7f);

        // The car is set down above the bed; three seconds let it drop and be tied to the truck.
        VehicleInfo car = Spawn(new VehiclePreset(0), new Vector3(100, 1.6f, 97.5f));
        Frames(180);
        Assert.True(car.drivetrain!.isSlavedToAnotherVehicle);
        GameObject deck = controls[0].transformToMove!;
        // The car's place is kept in the deck's own space, so it stays the same just as long as
        // the car moves with the deck.
        Vector3 place = deck.InverseTransformPoint(car.Position);
        Push(controls[0], 1, 7);
        Push(controls[1], 1, 4);
        Assert.InRange(Vector3.Distance(place, deck.InverseTransformPoint(car.Position)), 0, 0.1f);
        // The tilt of about 10 degrees shows that the deck really moved, with the car on it, while
        // the truck below stayed level.
        Assert.InRange(Angles.Difference(0, car.Object.EulerAngles.X), -12, -8);
        Assert.InRange(truck.Object.Up.Y, 0.99f, 1.01f);

        // The truck takes it along.
        float start = car.Position.Z;
        truck.drivetrain!.AllowParking(false);
        truck.myBody!.Kinematic = false;
        truck.myBody.Velocity = new Vector3(0, 0, 6);
        // A third of a second at 6 m/s is 2 m at most, hence the wide range for the car.
        Frames(20);
        Assert.InRange(car.Position.Z - start, 0.5f, 3);
        Assert.InRange(Vector3.Distance(place, deck.InverseTransformPoint(car.Position)), 0, 0.15f);

        // Nobody has to hold the handbrake on the way, but who wants to drive off can.
        PlayerVehicle.Select(car.Object);
        // Being selected must not free the car within a second; touching the throttle must, within
        // five frames.
        Frames(60);
        Assert.Equal(0, car.Get<MobileCarController>()!.handbrakeInput);
        Assert.True(car.drivetrain.isSlavedToAnotherVehicle);
        car.Get<MobileCarController>()!.TouchThrottle(1);
        Frames(5);
        Assert.False(car.drivetrain.isSlavedToAnotherVehicle);
    }

    [Fact]
    public void WhoDrivesUpACarrierIsStoppedAtItsUpperEnd()
    {
        VehiclePreset build = new(5);
        build.Remove(AttachmentCategories.Beds, 0);
        build.Fit(AttachmentCategories.Beds, 2);
        VehicleInfo truck = Spawn(build);
        // The truck is held fast, so that the car can't push it away.
        truck.myBody!.Kinematic = true;
        foreach (AuxControl control in truck.RefreshAuxControls())
            control.SetPercentage(1);
        VehicleInfo car = Spawn(new VehiclePreset(0), new Vector3(100, 0, 87));
        PlayerVehicle.Select(car.Object);
        MobileCarController driver = car.Get<MobileCarController>()!;
        for (int i = 0; i < 360; i++)
        {
            // The gas is given below 2.5 m/s only. Six seconds at that pace are 15 m, which would
            // take the car from 87 to about 102 if nothing stopped it near 95.
            driver.TouchThrottle(car.myBody!.Velocity.Length() < 2.5f ? 1 : 0);
            Frames(1);
        }
        Assert.InRange(car.Position.Z, 94, 96);
        Assert.InRange(car.Position.Y, 0.8f, 1.3f);
    }

    /// <summary>What is hung on truck parts: a tub tips backwards, and a crane lifts its hook high over the bed.</summary>
    [Fact]
    public void ATubTipsAndACraneLifts()
    {
        VehiclePreset build = new(11);
        build.Remove(AttachmentCategories.Beds, 0);
        build.Fit(AttachmentCategories.Beds, 4);
        VehicleInfo tipper = Spawn(build);
        AuxControl tub = Assert.Single(tipper.RefreshAuxControls());
        Bounds low = BoundsOf(tub);
        Push(tub, 1, 8);
        Bounds high = BoundsOf(tub);
        // The top rises while the lowest edge sinks, but stays clear of the ground: the tub tips
        // and isn't merely lifted.
        Assert.InRange(high.Max.Y, low.Max.Y + 0.8f, low.Max.Y + 2.5f);
        Assert.InRange(high.Min.Y, 0.5f, low.Min.Y);

        build = new VehiclePreset(11);
        build.Fit(AttachmentCategories.Mid, 13);
        VehicleInfo truck = Spawn(build, new Vector3(110, 0, 100));
        List<AuxControl> crane = truck.RefreshAuxControls();
        Assert.Equal(3, crane.Count);
        // The hook follows the second control, and it must still hang upright after the crane has
        // moved.
        GameObject hook = crane[1].additionalControls[0].transformToMove!;
        float before = hook.Position.Y;
        Push(crane[1], 1, 6);
        Push(crane[2], 1, 4);
        Assert.InRange(hook.Position.Y, before + 1, before + 2.5f);
        Assert.InRange(hook.Up.Y, 0.98f, 1);

        static Bounds BoundsOf(AuxControl control) =>
            control.transformToMove!.GetInChildren<MeshRenderer>()!.Bounds;
    }

    static AuxControl Make(AuxControlType type, Axis axis, float min, float max) =>
        new()
        {
            transformToMove = new GameObject("Piece"),
            type = type,
            Axis = axis,
            minValue = min,
            maxValue = max,
        };

    static AuxController Start(AuxControl control)
    {
        // The part is made inactive and switched on last, so that the controller starts with its
        // controls already in place.
        GameObject part = new("Part", null, false);
        AuxController controller = part.Add<AuxController>();
        controller.Controls = [control];
        part.Active = true;
        return controller;
    }

    static void Push(AuxControl control, float input, float seconds)
    {
        // The input stays in force over the frames that follow, so it has to be set back to 0 or
        // the part would go on moving. One second is 60 frames.
        control.HandleInput(input);
        Frames((int)(seconds * 60));
        control.HandleInput(0);
    }
}
