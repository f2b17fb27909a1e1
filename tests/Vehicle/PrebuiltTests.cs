using static Vostrane.Game.DefaultAttachmentData;

namespace Vostrane.Tests;

public class PrebuiltTests : AssemblyTest
{
    [Fact]
    public void ASuspensionThatWasOfferedInAStyleCanBeFittedAgain()
    {
        VehiclePreset build = new(11);
        VehicleInfo vehicle = Spawn(build);
        SuspensionManager axles = vehicle.carUpgrader!.suspensionManager!;
        SuspensionTypes stock = axles.FrontSuspensionType;
        float travel = vehicle.axles!.frontAxle.suspensionTravel;
        axles.BuildStyleToSave = axles.prebuiltToApply = SuspensionBuildStyle.CrawlerPro;
        axles.AddPrebuiltToList();
        axles.AddPrebuiltToList();
        Assert.Single(axles.availablePrebuiltSuspensions);

        build.frontSuspensionType = SuspensionTypes.CompSolidAxleCoilover;
        build.frontSuspensionSetup[(int)SuspensionSetupCategories.SpringLength] += 0.1f;
        vehicle.carUpgrader.Refresh();
        Frames(30);
        Assert.NotEqual(stock, axles.FrontSuspensionType);
        axles.ApplySelectedPrebuilt();
        Frames(30);
        Assert.Equal(stock, axles.FrontSuspensionType);
        Assert.Equal(travel, vehicle.axles.frontAxle.suspensionTravel, 0.001f);

        // Another vehicle takes it over once.
        axles.TransferToSharedPrebuilts();
        axles.TransferFromSharedPrebuilts();
        Assert.Single(axles.availablePrebuiltSuspensions);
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
