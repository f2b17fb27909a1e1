/*
 * Checks what a fitted part adds beyond itself: a mount that may carry a spare wheel, luggage, and
 * a mark that shifts the rear axle. The wishes for these stand in the preset, and a change there
 * shows only after the matching call, such as RefreshSpare, ResetWheels, InitRackGear or Refresh.
 * Wheels need frames to be built, so most tests wait before they count rims and tyres under the
 * attachment manager. Knocking a part off and putting it back is checked without waiting.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>What parts bring along for the rest of the vehicle: room for spare wheels, luggage, a longer wheelbase.</summary>
public class SpareTests : AssemblyTest
{
    /// <summary>
    /// The new object hangs under the part, so the place is in the part's own space and not the
    /// vehicle's.
    /// </summary>
    static GameObject On(VehicleInfo vehicle, AttachmentCategories part, Vector3 place) =>
        new("Place", Part(vehicle, part).Object) { LocalPosition = place };

    /// <summary>Rims or tyres that hang on the vehicle's parts.</summary>
    static List<T> Spare<T>(VehicleInfo vehicle)
        where T : Component => vehicle.attachmentManager!.Object.GetAllInChildren<T>();

    [Fact]
    public void ABedCarriesASpareWheelLikeThoseBehind()
    {
        VehiclePreset build = new(11) { bedSpare = true };
        VehicleInfo vehicle = Spawn(build);
        WheelManager wheels = vehicle.Get<WheelManager>()!;
        SpareTireLocation mount = Part(vehicle, AttachmentCategories.Beds)
            .Object.GetInChildren<SpareTireLocation>(true)!;
        GameObject place = mount.Object;
        // The uneven scale two levels up would squash or stretch a spare that simply took it over.
        // Its size is compared with the rear wheel's below.
        place.Parent!.Parent!.LocalScale = new Vector3(2, 1, 0.5f);

        vehicle.carUpgrader!.WheelFitting.RefreshSpare();
        Frames(30);
        // This object stands in when no spare is carried: hidden now, and shown again once the
        // wish is gone.
        Assert.False(mount.IncompatibleObj!.Active);
        Assert.Single(Spare<RimReference>(vehicle));
        MeshRenderer spare = Assert.Single(Spare<TireReference>(vehicle)).TireRenderer!;
        Wheel rear = vehicle.axles!.rearAxle.leftWheel!;
        Assert.Equal(2 * rear.radius, spare.Bounds.Size.Y, 0.07f);
        // The spare has to hang at the mount, with its centre less than one tyre width away.
        Assert.True(Vector3.Distance(spare.Bounds.Centre, place.Position) < rear.width);

        // A change of size reaches it too, and without the wish for one it is gone.
        build.rearWheelSetup[WheelSetupSliders.WheelRadius] += 6;
        vehicle.carUpgrader.Refresh();
        Frames(60);
        // The tyre is looked up again rather than kept from before the refresh, and the rear
        // radius is read anew, so both are the changed size.
        spare = Assert.Single(Spare<TireReference>(vehicle)).TireRenderer!;
        Assert.Equal(2 * rear.radius, spare.Bounds.Size.Y, 0.07f);
        build.bedSpare = false;
        vehicle.carUpgrader.WheelFitting.RefreshSpare();
        Frames(30);
        Assert.Empty(Spare<TireReference>(vehicle));
        Assert.True(mount.IncompatibleObj.Active);
        Assert.False(wheels.instantiatingRearWheels);
    }

    [Fact]
    public void ARearDoorCarriesTheRimAndTyreThatAreFitted()
    {
        VehiclePreset build = new(0);
        VehicleInfo vehicle = Spawn(build);
        WheelManager wheels = vehicle.Get<WheelManager>()!;
        (build.installedRearRim, build.installedRearTires) = (new(5, 0), 3);
        wheels.ResetWheels();
        Frames(60);
        // The spare's objects are named after the fitted IDs, so the names tell which rim and tyre
        // were taken.
        Assert.Equal("5", Assert.Single(Spare<RimReference>(vehicle)).Name);
        Assert.Equal("3", Assert.Single(Spare<TireReference>(vehicle)).Name);

        // It gets dirty with the body.
        vehicle.Dirt.SetDirty(60);
        TireReference spare = Spare<TireReference>(vehicle)[0];
        // Dirt is set from 0 to 100 on the vehicle and read from 0 to 1 on the tyre.
        Assert.Equal(0.6f, spare.Deformer!.dirtiness, 0.01f);
    }

    [Fact]
    public void ASpareWheelComesOffWithItsPart()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(0));
        Frames(60);
        Attachment rear = Part(vehicle, AttachmentCategories.Rear);
        int shown = Shown(rear.Object);
        for (int blow = 0; blow < 3; blow++)
            rear.Detach(new Vector3(0.4f, 0.6f, -1.7f), null);
        // The part stays in place with nothing visible, while the fallen copy carries the tyre.
        Assert.Equal(0, Shown(rear.Object));
        Assert.Single(rear.clone!.GetAllInChildren<TireReference>());
        rear.Reattach();
        Assert.Equal(shown, Shown(rear.Object));

        // Counts what can be seen and not what exists, so hidden renderers give 0.
        static int Shown(GameObject part) =>
            part.GetAllInChildren<MeshRenderer>().Count(renderer => renderer.Visible);
    }

    [Theory]
    [InlineData(7, AttachmentCategories.Top)]
    [InlineData(11, AttachmentCategories.Beds)]
    public void PartsBringTheirLuggageAndTheirPlaceForASpareWheel(
        int model,
        AttachmentCategories part
    )
    {
        VehiclePreset build = new(model) { bedGear = true, roofGear = true };
        VehicleInfo vehicle = Spawn(build);
        Frames(60);
        GameObject holder = Part(vehicle, part).Object;
        RackGear gear = Assert.Single(holder.GetAllInChildren<RackGear>(true));
        Assert.True(gear.Object.Active);
        Assert.Empty(Spare<TireReference>(vehicle));
        // Both wishes are set because the rows cover a roof and a bed. There must still be just
        // one spare.
        build.bedSpare = build.roofSpare = true;
        vehicle.carUpgrader!.WheelFitting.RefreshSpare();
        Frames(30);
        Assert.Single(Spare<TireReference>(vehicle));
    }

    [Fact]
    public void LuggageShowsWhereTheBuildCarriesIt()
    {
        VehiclePreset build = new(11);
        VehicleInfo vehicle = Spawn(build);
        Attachment bed = Part(vehicle, AttachmentCategories.Beds);
        RackGear gear = On(vehicle, AttachmentCategories.Beds, default).Add<RackGear>();
        bed.rackGear = [gear];
        // The last step proves that luggage is also put away again. The roof's wish is the
        // opposite each time, so reading the wrong one fails.
        foreach (bool carried in (bool[])[false, true, false])
        {
            build.bedGear = carried;
            build.roofGear = !carried;
            bed.InitRackGear();
            Assert.Equal(carried, gear.Object.Active);
        }
    }

    [Fact]
    public void ALongBedMovesTheRearAxleToItsMark()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        Wheel rear = vehicle.axles!.rearAxle.leftWheel!;
        float stock = rear.Object.LocalPosition.Z;
        GameObject mark = On(vehicle, AttachmentCategories.Beds, default);
        mark.Add<StretchMarker>();
        // The mark is 0.4 behind the stock axle, worked out in the vehicle's space and then placed
        // in the world.
        mark.Position = vehicle.Object.TransformPoint(new Vector3(0, 0.5f, stock - 0.4f));
        Part(vehicle, AttachmentCategories.Beds).thisAttachmentInfo.forceAdditionalRearStretch =
            true;
        // The second refresh must find the axle at the mark and leave it there, not move it
        // another 0.4 back.
        for (int time = 0; time < 2; time++)
        {
            vehicle.carUpgrader!.Refresh();
            Frames(60);
            Assert.Equal(stock - 0.4f, rear.Object.LocalPosition.Z, 0.02f);
        }
        Assert.True(vehicle.Size.rearDistanceExtended);
    }
}
