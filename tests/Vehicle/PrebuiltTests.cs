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
        float travel = vehicle.axles!.frontAxle.suspensionTravel;
        Assert.NotEqual(stock, crawler.frontSuspensionType);
        axles.ApplyPrebuilt(crawler);
        Frames(30);
        Assert.Equal(crawler.frontSuspensionType, axles.FrontSuspensionType);
        Assert.True(vehicle.axles.frontAxle.suspensionTravel > travel);
    }

    /// <summary>A Roamer in a lent body stays a Roamer: leaves, and springs of its own.</summary>
    [Fact]
    public void ReadySetupsAreMadeForTheModelAndNotForItsBody()
    {
        SuspensionManager axles = Spawn(new VehiclePreset(12)).carUpgrader!.suspensionManager!;
        axles.PopulatePrebuiltsFromContainer();
        SuspensionPrebuilt style = axles.availablePrebuiltSuspensions.First(static s =>
            s.BuildStyle == SuspensionBuildStyle.AllRounderPro
        );
        float stock = VehicleDataContainer.For(12).setup.suspensionData.AxleDatas[0].suspensionRate;
        float lender = VehicleDataContainer.For(0).setup.suspensionData.AxleDatas[0].suspensionRate;
        Assert.NotEqual(stock, lender);
        float rate = style.frontSuspensionValues![(int)SuspensionSetupCategories.SpringStiffness];
        Assert.InRange(rate / stock, 0.9f, 1.2f);
    }
}
