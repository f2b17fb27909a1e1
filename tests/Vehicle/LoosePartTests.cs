/*
 * Checks how vehicle parts come loose, hang on a hinge, drop off, go dark or are put back. Each
 * test spawns a vehicle from a preset and looks up an attachment by its category. Most then strike
 * it with Detach, three blows being enough, or crash the vehicle into a wall. A part that carries
 * another holds until the carried one is gone. What hangs or lies loose is the attachment's clone,
 * while the attachment itself keeps the state that Reattach undoes.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class LoosePartTests : AssemblyTest
{
    [Fact]
    public void ABumperHangsThenFallsAndCanBePutBack()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        Attachment bumper = Part(vehicle, AttachmentCategories.Front);
        Vector3 corner = new(0.8f, 0.6f, 2.6f);
        // Two blows must leave the bumper on and the third must loosen it, so the flag is read
        // after the second and again after the third.
        bumper.Detach(corner, bumper.colliders[0]);
        bumper.Detach(corner, bumper.colliders[0]);
        Assert.False(bumper.detached);
        bumper.Detach(corner, bumper.colliders[0]);
        Assert.True(bumper.detached);

        // Two seconds of swinging must not carry it away.
        Frames(120);
        GameObject loose = bumper.clone!;
        Assert.True(Vector3.Distance(loose.Position, vehicle.Position) < 1.5f, "it hangs");
        // Detach has only hung the bumper on its hinge. Damage breaks that hinge, and 4 x 500 is
        // enough for it.
        for (int blow = 0; blow < 4; blow++)
            bumper.Damage(500);
        Assert.True(bumper.hinge == null);
        // The vehicle is moved, not the bumper: a part still tied to it would be dragged along.
        // The mesh's lowest point near height 0 then shows that it fell to the ground.
        vehicle.Object.Position -= new Vector3(0, 0, 10);
        Frames(90);
        Assert.True(Vector3.Distance(loose.Position, vehicle.Position) > 5, "it stays behind");
        Assert.InRange(loose.GetInChildren<MeshRenderer>()!.Bounds.Min.Y, -0.2f, 0.3f);

        bumper.Reattach();
        Assert.False(bumper.detached);
        Assert.True(bumper.clone == null);
        Assert.True(bumper.renderers[0].Visible);
    }

    /// <summary>Three slow crashes, or one so fast that the body touches the wall in the same step as the bumper.</summary>
    [Theory]
    [InlineData(9, 3, true)]
    [InlineData(27, 1, true)]
    [InlineData(32, 1, true)]
    [InlineData(40, 1, false)]
    public void CrashesLoosenTheBumper(float speed, int crashes, bool hangs)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        Attachment bumper = Part(vehicle, AttachmentCategories.Front);
        // The wall spans x 100 to 101.2 and the vehicle comes along x 100, so just one side of its
        // front is hit. The near face is at z 105.5.
        GameObject wall = new("Wall") { Position = new Vector3(100.6f, 1, 106) };
        wall.Add<BoxCollider>().Size = new Vector3(1.2f, 2, 1);
        // Nothing breaks in the first seconds of a level.
        while (GameStateManager.timeSinceLastSceneLoad < 8)
            Frames(1);
        for (int crash = 0; crash < crashes; crash++)
        {
            // With three crashes this also proves that the first two were not enough.
            Assert.False(bumper.detached);
            // The same start for each crash: parking and the kinematic state are lifted so that
            // the speed can carry it, and the spin left from the crash before is cleared.
            vehicle.Object.SetPose(new Vector3(100, 0, 100), Quaternion.Identity);
            vehicle.drivetrain!.AllowParking(false);
            vehicle.myBody!.Kinematic = false;
            vehicle.myBody!.Velocity = new Vector3(0, 0, speed);
            vehicle.myBody.AngularVelocity = Vector3.Zero;
            Frames(60);
        }
        Assert.True(bumper.detached);
        // A part torn off at once counts as detached too; the hinge tells the two outcomes apart.
        Assert.Equal(hangs, bumper.hinge != null);
        if (!hangs)
            return;

        // Put elsewhere, the vehicle takes the bumper along and isn't pulled back by it.
        vehicle.Object.SetPose(new Vector3(60, 0, 130), Quaternion.Identity);
        // With its speeds at zero, whatever the vehicle gains in the next ten frames would come
        // from the bumper tugging at it.
        vehicle.myBody!.Velocity = vehicle.myBody.AngularVelocity = Vector3.Zero;
        vehicle.Moved();
        Frames(10);
        Assert.InRange(vehicle.myBody.Velocity.Length(), 0, 1);
        Assert.InRange(Vector3.Distance(bumper.clone!.Position, vehicle.Position), 0, 1.5f);
    }

    /// <summary>Blows tear the hoops off first; only then the bumper that carried them can come off.</summary>
    [Fact]
    public void ABumperOutlivesItsHoops()
    {
        // The preset is changed before the spawn: front part 0 makes way for part 4, whose hoops
        // are an attachment of their own.
        VehiclePreset build = new(11);
        build.Remove(AttachmentCategories.Front, 0);
        build.Fit(AttachmentCategories.Front, 4);
        VehicleInfo vehicle = Spawn(build);
        Attachment bumper = Part(vehicle, AttachmentCategories.Front);
        Attachment hoops = bumper.Object.Find("Front4/Hoops")!.Get<Attachment>()!;
        // The three blows that loosen a bare bumper do nothing while the hoops are on it.
        Strike(bumper);
        Assert.False(bumper.detached);
        Strike(hoops);
        Assert.True(hoops.detached);
        for (int blow = 0; blow < 4; blow++)
            hoops.Damage(500);
        Strike(bumper);
        Assert.True(bumper.detached);

        // Putting the hoops back brings their bumper back as well, and it is unbreakable again
        // beneath them.
        hoops.Reattach();
        Assert.False(hoops.detached || bumper.detached || bumper.breakable);
        Assert.All(bumper.renderers, static piece => Assert.True(piece.Visible));

        static void Strike(Attachment part)
        {
            for (int blow = 0; blow < 3; blow++)
                part.Detach(new Vector3(0.4f, 0.8f, 2.6f), part.colliders[0]);
        }
    }

    [Fact]
    public void ATailgateOutlivesTheSpareWheelOnItThenHangsOnItsFoot()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(13));
        Attachment gate = Part(vehicle, AttachmentCategories.Tailgate);
        Attachment spare = vehicle.attachmentManager!.GetSpawnedAttachment(
            (int)AttachmentCategories.Rear,
            6
        )!;
        Strike(gate);
        Assert.False(gate.detached);
        Strike(spare);
        for (int blow = 0; blow < 4; blow++)
            spare.Damage(500);
        Strike(gate);
        Assert.True(gate.detached);
        // The hinge must sit at the gate's lower edge, within 0.05, and not at the point struck
        // 0.9 up.
        Bounds box = gate.renderers[0].LocalBounds;
        Assert.Equal(box.Min.Y, gate.hinge!.AnchorA.Y, 0.05f);

        static void Strike(Attachment part)
        {
            for (int blow = 0; blow < 3; blow++)
                part.Detach(new Vector3(0.2f, 0.9f, -2.4f), part.colliders[0]);
        }
    }

    [Fact]
    public void LampsThatComeOffGoDark()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(30));
        // The lamps are lit first, or the dark clone would prove nothing.
        vehicle.hlc!.ToggleLights(true, false);
        Attachment lamps = Part(vehicle, AttachmentCategories.Headlights);
        for (int blow = 0; blow < 3; blow++)
            lamps.Detach(new Vector3(0.6f, 0.7f, 2), lamps.colliders[0]);
        Material lit = vehicle.Materials.existingHeadlightMats[0];
        // The clone's material is found by name. It must go dark on its own while the vehicle's
        // material of that name keeps glowing.
        Material dark = lamps
            .clone!.GetAllInChildren<MeshRenderer>()
            .SelectMany(static piece => piece.Materials)
            .First(worn => worn!.Name == lit.Name)!;
        Assert.Equal(0, dark.GetColor("_EmissionColor").R);
        Assert.True(lit.GetColor("_EmissionColor").R > 1);
    }

    [Fact]
    public void FlagsStandOnTheirMountAndFlyOnceTheVehicleStands()
    {
        VehiclePreset build = new(24);
        build.SetOwnedAndInstalled((int)AttachmentCategories.Mid, 9, true);
        VehicleInfo vehicle = Spawn(build);
        List<Cloth> flags = vehicle.Object.GetAllInChildren<Cloth>();
        Assert.Equal(2, flags.Count);
        Assert.All(flags, static flag => Assert.True(flag.Enabled && flag.Position.Y > 1));
        // Copying the mount alone must bring both flags along, so they have to hang beneath that
        // part.
        GameObject copy = Part(vehicle, AttachmentCategories.Mid).Object.Copy();
        Assert.Equal(2, copy.GetAllInChildren<Cloth>(true).Count);
    }
}
