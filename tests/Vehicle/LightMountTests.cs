/*
 * Checks that a roof mast with lamp models of its own shows the one that the preset's pattern
 * names, and that CycleLight goes from lamp 1 to none and then to lamp 0.
 */
namespace Vostrane.Tests;

public class LightMountTests : AssemblyTest
{
    [Fact]
    public void AMastShowsTheLampsOfItsOwnThatWereChosen()
    {
        VehiclePreset build = new(11);
        Assert.Null(AttachmentManager.FitTo(build, ["Top7"]));
        build.auxValues[AuxIndex.RoofLightPattern] = 1;
        VehicleInfo car = Spawn(build);
        Frames(120);
        LightManager mount = Assert.Single(car.attachmentManager!.RoofLights);
        Assert.Equal([false, true], mount.Models!.Select(static lamp => lamp.Active));
        mount.CycleLight();
        Assert.Equal([false, false], mount.Models!.Select(static lamp => lamp.Active));
        mount.CycleLight();
        Assert.Equal([true, false], mount.Models!.Select(static lamp => lamp.Active));
    }
}
