/*
 * Checks that the engine and its air supply stay hidden under a whole bonnet, and that the engine
 * shows once the bonnet is knocked off or has a cut-out. Both tests spawn a vehicle from a preset
 * and ask Seen, which walks the tree under EngineBay for active parts with a renderer.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class EngineBayTests : AssemblyTest
{
    /// <summary>The engine and what it breathes through, as far as they are to be seen.</summary>
    static string[] Seen(VehicleInfo vehicle) =>
        [
            .. vehicle
                .Object.Find("EngineBay")!
                .Tree()
                .Where(part => part.ActiveInHierarchy && part.Get<MeshRenderer>() != null)
                .Select(part => part.Name)
                .Where(name =>
                    name is "Engine" or "StockIntake" or "TurboModel" or "SuperchargerModel"
                ),
        ];

    /// <summary>
    /// Level 0 leaves the stock intake; level 3 gives model 11 a supercharger but model 13 a turbo.
    /// </summary>
    [Theory]
    [InlineData(11, 0, "StockIntake")]
    [InlineData(11, 3, "SuperchargerModel")]
    [InlineData(13, 3, "TurboModel")]
    [InlineData(0, 0, "StockIntake")]
    public void ALostBonnetBaresTheEngineWithWhatWasBoughtForIt(int model, int level, string air)
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(model) { engineUpgradeLevel = level });
        Assert.Empty(Seen(vehicle));
        Attachment bonnet = Part(vehicle, AttachmentCategories.Hoods);
        for (int blow = 0; blow < 3; blow++)
            bonnet.Detach(new Vector3(0, 1.1f, 1.5f), bonnet.colliders[0]);
        Frames(2);
        // The order counts: Engine has to come before its air supply in the tree.
        Assert.Equal(["Engine", air], Seen(vehicle));

        GameObject fan = vehicle.Object.Find("EngineBay")!.Tree().First(p => p.Name == "Fan");
        Quaternion before = fan.LocalRotation;
        Frames(3);
        Assert.NotEqual(before, fan.LocalRotation);

        bonnet.Reattach();
        Frames(2);
        Assert.Empty(Seen(vehicle));
    }

    [Fact]
    public void ACutOutBonnetShowsTheEngine()
    {
        VehiclePreset build = new(11);
        build.Remove(AttachmentCategories.Hoods, 0);
        build.Fit(AttachmentCategories.Hoods, 4);
        // Contains leaves open whether the intake shows too.
        Assert.Contains("Engine", Seen(Spawn(build)));
    }
}
