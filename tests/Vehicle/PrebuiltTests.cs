/*
 * Picks ready-made suspension setups by their build style and checks what they hold and what they
 * change on a spawned vehicle. The list of setups has to be populated before one is looked up, and
 * First throws if the style isn't among them.
 */
using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class PrebuiltTests : AssemblyTest
{
    [Fact]
    public void AReadySetupIsFittedWithItsAxlesAndValues()
    {
        VehicleInfo vehicle = Spawn(new VehiclePreset(11));
        SuspensionManager axles = vehicle.carUpgrader!.suspensionManager!;
        axles.PopulatePrebuiltsFromContainer();
        SuspensionPrebuilt crawler = axles.availablePrebuiltSuspensions.First(static s =>
            s.BuildStyle == SuspensionBuildStyle.CrawlerPro
        );
        SuspensionTypes stock = axles.FrontSuspensionType;
        float travel = vehicle.axles!.frontAxle.Spec.suspensionTravel;
        // If the stock type were the same, the check after fitting would pass without anything
        // having been fitted.
        Assert.NotEqual(stock, crawler.frontSuspensionType);
        axles.ApplyPrebuilt(crawler);
        Frames(30);
        Assert.Equal(crawler.frontSuspensionType, axles.FrontSuspensionType);
        Assert.True(vehicle.axles.frontAxle.Spec.suspensionTravel > travel);
    }

    /// <summary>A Roamer in a lent body stays a Roamer: leaves, and springs of its own.</summary>
    [Fact]
    public void ReadySetupsAreMadeForTheModelAndNotForItsBody()
    {
        CarUpgrader roamer = Spawn(new VehiclePreset(12)).carUpgrader!;
        SuspensionManager axles = roamer.suspensionManager!;
        axles.PopulatePrebuiltsFromContainer();
        SuspensionPrebuilt style = axles.availablePrebuiltSuspensions.First(static s =>
            s.BuildStyle == SuspensionBuildStyle.AllRounderPro
        );
        float stock = roamer.Stock.Front.suspensionRate;
        float lender = Spawn(new VehiclePreset(0)).carUpgrader!.Stock.Front.suspensionRate;
        // The two stock rates must differ, or the ratio below couldn't tell which model the setup
        // was made for.
        Assert.NotEqual(stock, lender);
        // The values are an array indexed by setup category. The rate may lie from a tenth below
        // to a fifth above the model's own.
        float rate = style.frontSuspensionValues![(int)SuspensionSetupCategories.SpringStiffness];
        Assert.InRange(rate / stock, 0.9f, 1.2f);
    }
}
