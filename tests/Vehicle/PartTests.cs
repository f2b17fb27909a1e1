/*
 * Spawns whole vehicles from presets, changes or knocks off their bolt-on parts, lets frames pass
 * and reads the outcome from the running objects. A preset is filled before the spawn, as that is
 * when its parts are built; later changes go through the vehicle's attachment manager or through a
 * single part's Detach and Reattach. Some effects are checked at once and others only after a
 * number of frames, so the frame counts belong to what is tested. Several tests compare against a
 * second, unchanged vehicle or an earlier reading, not a fixed number.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

/// <summary>Bolt-on parts as the workshop handles them.</summary>
public class PartTests : AssemblyTest
{
    /// <summary>
    /// Gives the IDs in the order of the spawned list, which the sequence comparisons in the tests
    /// rely on. The vehicle must have an attachment manager.
    /// </summary>
    static int[] Fitted(VehicleInfo vehicle, AttachmentCategories category) =>
        [
            .. vehicle
                .attachmentManager!.SpawnedAttachments[(int)category]
                .Select(part => part.thisAttachmentInfo.attachmentID),
        ];

    [Fact]
    public void A_previewed_part_blinks_and_stays()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        AttachmentManager parts = vehicle.attachmentManager!;
        GameObject bumper = Part(vehicle, AttachmentCategories.Front).Object;
        parts.StartFlashing(bumper);
        // Only changes are noted, starting from the state right after the call. Forty frames must
        // therefore give two blinks and end with the bumper shown.
        List<bool> seen = [bumper.Active];
        for (int frame = 0; frame < 40; frame++)
        {
            Frames(1);
            if (bumper.Active != seen[^1])
                seen.Add(bumper.Active);
        }
        Assert.Equal([true, false, true, false, true], seen);

        parts.StartFlashing(bumper);
        // Nine frames in, the bumper is in a hidden phase. Stopping here proves that it is shown
        // again and not left as the blink had it.
        Frames(9);
        Assert.False(bumper.Active);
        parts.StopAllFlashing();
        Assert.True(bumper.Active);
    }

    [Fact]
    public void A_cabin_weighs_on_the_truck_until_it_falls_off()
    {
        VehicleInfo stock = Spawn(new VehiclePreset(11));
        VehiclePreset build = new(11);
        build.Fit(AttachmentCategories.Top, 11);
        build.Remove(AttachmentCategories.Top, 18);
        VehicleInfo truck = Spawn(build, new Vector3(110, 0, 100));
        // Once the cabin is off, the mass is the stock one again, so all of the 240 is the
        // cabin's.
        Assert.Equal(240, truck.myBody!.Mass - stock.myBody!.Mass, 1f);
        Attachment cabin = Part(truck, AttachmentCategories.Top);
        for (int blow = 0; blow < 3; blow++)
            cabin.Detach(new Vector3(0.8f, 1.5f, -2), cabin.colliders[0]);
        Frames(10);
        Assert.Equal(stock.myBody.Mass, truck.myBody.Mass, 1f);
        cabin.Reattach();
        Frames(10);
        Assert.Equal(240, truck.myBody.Mass - stock.myBody.Mass, 1f);
    }

    /// <summary>One model serves all bodies, however far their axles are apart.</summary>
    [Fact]
    public void A_bumper_sits_before_the_front_wheels_of_a_longer_body_too()
    {
        float reach = Reach(0);
        // The range keeps two equally wrong distances from passing the comparison below.
        Assert.InRange(reach, 0.6f, 1.5f);
        Assert.Equal(reach, Reach(6), 0.01f);

        static float Reach(int body)
        {
            VehiclePreset build = new(14, true, body);
            build.Remove(AttachmentCategories.Front, 0);
            build.Fit(AttachmentCategories.Front, 6);
            // Body 0 stands at x 100 and body 6 at 112, so the two vehicles don't touch.
            VehicleInfo vehicle = Spawn(build, new Vector3(100 + 2 * body, 0, 100));
            GameObject bumper = Part(vehicle, AttachmentCategories.Front).Object;
            return bumper.GetInChildren<MeshRenderer>()!.Bounds.Max.Z
                - vehicle.axles!.frontAxle.leftWheel!.Position.Z;
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_camper_clears_the_cab_of_every_body(int variant)
    {
        VehiclePreset build = new(11, true, variant);
        // This changes the preset, so it has to come before the spawn.
        Assert.Null(AttachmentManager.FitTo(build, ["Top11"]));
        VehicleInfo vehicle = Spawn(build);
        MeshRenderer camper = Part(vehicle, AttachmentCategories.Top)
            .Object.GetInChildren<MeshRenderer>()!;
        string file = Resources.FileOf("Vehicles/11/bodies", ".txt")!;
        TextSection cab = SectionText.Read(file, file).Section($"{variant}");
        float roof = cab.Numbers("up", 3)[^1];
        float back = cab.Numbers("along", 6)[1];
        // The mesh points go from the camper's space through the world into the vehicle's, where
        // they can be held against the cab's numbers.
        Vector3[] points =
        [
            .. camper.Mesh!.Positions.Select(p =>
                vehicle.Object.InverseTransformPoint(camper.Object.TransformPoint(p))
            ),
        ];
        // What hangs behind the cab, and the bunk over it.
        Assert.All(
            points.Where(p => p.Y < roof),
            p => Assert.True(p.Z < back, $"{p} is in the cab")
        );
        // Without a point this far forward, a camper with no bunk would pass the check above.
        Assert.Contains(points, static p => p.Z > 0.4f);
    }

    [Fact]
    public void Parts_are_fitted_once_however_often_they_are_asked_for()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        AttachmentManager parts = vehicle.attachmentManager!;
        // The preview takes the place of the fitted part in the list. It isn't installed, so the
        // load below brings part 0 back.
        parts.PreviewAttachment((int)AttachmentCategories.Front, 1, false);
        Assert.Equal([1], Fitted(vehicle, AttachmentCategories.Front));

        // Two runs at once wait for each other.
        parts.LoadInstalledAttachments();
        parts.LoadInstalledAttachments();
        Assert.True(parts.spawning);
        Frames(60);
        Assert.False(parts.spawning);
        // If both runs had spawned their parts, this would read 0, 4, 0, 4.
        Assert.Equal([0, 4], Fitted(vehicle, AttachmentCategories.Fascia));
        Assert.Equal([0], Fitted(vehicle, AttachmentCategories.Front));
    }

    [Fact]
    public void A_light_bar_comes_off_with_its_bumper()
    {
        VehiclePreset build = new(7);
        build.auxValues[AuxIndex.FrontLightPattern] = 1;
        VehicleInfo vehicle = Spawn(build);
        Attachment bumper = Part(vehicle, AttachmentCategories.Front);
        GameObject bar = Assert.Single(vehicle.attachmentManager!.FrontLights).SpawnedLight!;
        for (int blow = 0; blow < 3; blow++)
            bumper.Detach(new Vector3(0.8f, 0.6f, 2.6f), bumper.colliders[0]);
        Assert.False(bar.ActiveInHierarchy);
        Frames(2);
        // The bar goes along with the fallen copy of the bumper, but without any flare, even an
        // inactive one.
        Assert.NotNull(bumper.clone!.Find(bar.Name));
        Assert.Null(bumper.clone.GetInChildren<Flare>(true));
        bumper.Reattach();
        Assert.True(bar.ActiveInHierarchy);
    }

    /// <summary>
    /// UninstallAttachment isn't told which part to take, so the exhaust has to be previewed first.
    /// </summary>
    static void TakeOffExhaust(AttachmentManager parts)
    {
        int exhaust = (int)AttachmentCategories.Exhaust;
        parts.PreviewAttachment(exhaust, parts.GetFirstInstalledAttachment(exhaust), false);
        parts.UninstallAttachment(false);
        Frames(2);
    }

    [Fact]
    public void Only_a_silencer_silences()
    {
        AttachmentManager parts = Spawn(new VehiclePreset(11)).attachmentManager!;
        Assert.True(parts.hasMuffler);
        TakeOffExhaust(parts);
        Assert.False(parts.hasMuffler);
    }

    [Fact]
    public void The_exhaust_ends_where_the_fitted_pipes_do()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(16));
        GameObject[] outlets = vehicle.Exhausts.ExhaustOutlets;
        Assert.True(outlets.All(outlet => outlet.Active));
        // Measured in the vehicle's own space, so that its movement during the frames between
        // doesn't count as a moved outlet.
        Vector3 left = vehicle.Object.InverseTransformPoint(outlets[0].Position);
        Vector3 right = vehicle.Object.InverseTransformPoint(outlets[1].Position);
        Assert.Equal(-left.X, right.X, 0.01f);

        TakeOffExhaust(vehicle.attachmentManager!);
        Assert.Equal([true, false], outlets.Select(outlet => outlet.Active));
        Assert.NotEqual(left, vehicle.Object.InverseTransformPoint(outlets[0].Position));
    }
}
