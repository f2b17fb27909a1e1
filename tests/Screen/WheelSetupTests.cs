/*
 * Moves the sliders of the wheel setup panel and checks that the sizes reach the real axles of the
 * vehicle in the yard. The constructor sets wheel level 10, refreshes the upgrader, hangs a panel
 * of its own under the canvas and calls Begin; Row then finds a slider by its id. Sizes in the
 * panel are inches, while the wheels on the axles are measured in metres. Whoever changes the
 * level later has to call Refresh and Begin again before reading a slider. The way back to a
 * bought preset is checked on the real menus instead.
 */
using static Vostrane.Game.WheelSetupSliders;

namespace Vostrane.Tests;

public sealed class WheelSetupTests : YardFixture
{
    readonly VehiclePreset build;
    readonly CarUpgrader upgrader;
    readonly WheelSetupMenuManager values;

    public WheelSetupTests()
        : base(1)
    {
        build = GarageManager.Instance.GetActiveVehiclePreset();
        // The level is set before Refresh, and Refresh comes before the panel is built, so that
        // the sliders start with what level 10 allows.
        build.wheelUpgradeLevel = 10;
        upgrader = PlayerVehicle.Upgrader!;
        upgrader.Refresh();
        GameObject panel = new("Panel", Ui.canvasParent, false);
        panel.Add<RectArea>();
        values = panel.AddWheelSetup(Ui, panel);
        panel.Active = true;
        values.Begin();
    }

    SetupSliderManager Row(int id) => values.sliders[id];

    /// <summary>
    /// Looked up through the axles at each call, so that it also gives the present wheel after a
    /// Refresh.
    /// </summary>
    float Radius => upgrader.cAxles!.frontAxle.leftWheel!.radius;

    [Fact]
    public void SizesChangeTheRealWheelsWithinTheLimitsThatTheySetEachOther()
    {
        Assert.False(values.AnythingChanged());
        Assert.True(Row(WheelWidth).slaveLocked);
        float stock = Radius;
        Row(WheelRadius).mySlider!.Value = 999;
        // Stock axles carry 40 inches.
        Assert.Equal(
            (40, true),
            (values.currentValuesFront[WheelRadius], values.AnythingChanged())
        );
        // 40 inches across are 1.016 metres, and half of that is a radius of 0.508. The rear wheel
        // keeps its stock size, as the sliders have changed the front values so far.
        Assert.Equal(40 * 0.0254f / 2, Radius, 0.001f);
        Assert.Equal(stock, upgrader.cAxles!.rearAxle.leftWheel!.radius, 0.001f);
        Assert.True(values.limitedString.Object.Active);
        Row(RimRadius).mySlider!.Value = 999;
        // The rim's upper limit follows from the wheel: 40 / 1.13 is about 35.4 inches.
        Assert.Equal(40 / 1.13f, Row(RimRadius).high, 0.01f);
        float rim = values.currentValuesFront[RimRadius];
        Row(WheelRadius).mySlider!.Value = 0;
        // The rim now holds the wheel up in turn. With a rim of 35.4 inches, a slider pulled to 0
        // stops no lower than about 38.9.
        Assert.InRange(values.currentValuesFront[WheelRadius], rim * 1.1f, 40);
        // The tyre follows the wheel until it is set free.
        Row(WheelWidth).mySlider!.Value = 1;
        (float wheel, float tyre) = Widths();
        Assert.Equal(wheel, tyre);
        Row(WheelWidth).OnInputField("12");
        Assert.Equal((12, 12), Widths());
        Row(WheelWidth).LockSlave(false);
        Row(TireWidth).OnInputField("14");
        Assert.Equal((12, 14), Widths());

        // The rear takes over the front's values, and after Save a Refresh has to build both axles
        // alike from what was stored.
        values.RefreshAllToFront();
        values.Save();
        upgrader.Refresh();
        Assert.False(values.AnythingChanged());
        Assert.Equal(Radius, upgrader.cAxles.rearAxle.leftWheel!.radius, 0.001f);

        (float, float) Widths() =>
            (
                MathF.Round(values.currentValuesFront[WheelWidth], 1),
                MathF.Round(values.currentValuesFront[TireWidth], 1)
            );
    }

    /// <summary>The first levels unlock so few sizes that a twentieth of them is no size of its own.</summary>
    [Theory]
    [InlineData(WheelRadius)]
    [InlineData(WheelWidth)]
    public void AKeyLeadsToTheNextSizeOnAnyLevel(int id)
    {
        build.wheelUpgradeLevel = 1;
        upgrader.Refresh();
        values.Begin();
        float before = values.currentValuesFront[id];
        Interface.SetFocus(Row(id).mySlider);
        Hands.Press(Key.Right);
        float larger = values.currentValuesFront[id];
        // One key press has to move the size by at least a tenth of an inch, and by no more than a
        // whole one.
        Assert.InRange(larger, before + 0.1f, before + 1);
        Hands.Press(Key.Left);
        // The way back needn't end exactly at the start: up to half an inch below it is accepted.
        Assert.InRange(values.currentValuesFront[id], before - 0.5f, larger - 0.1f);
    }

    /// <summary>Ready builds are stored with levels only: what they make of wheels and springs is worked out when it is wanted.</summary>
    [Fact]
    public void TheWayBackLeadsToWhatTheVehicleWasSoldAs()
    {
        GarageManager garage = GarageManager.Instance;
        VehiclePreset bought = yard.FindPreset("PEBBLES", out _, out _)!;
        bought.HandleNewParts();
        garage.AddCustomVehicleToGarage(bought);
        Ui.YardWalk.ReinitGarage();
        Until(() => !Ui.darkening);
        CarUpgrader truck = PlayerVehicle.Upgrader!;
        (float[] wheels, float[] springs) = (
            [.. bought.rearWheelSetup],
            [.. bought.frontSuspensionSetup]
        );
        Assert.InRange(wheels[WheelRadius], 25, 45);
        truck.SuspensionFitting.ResetSuspensionToStock();
        // Stock springs must differ from the bought ones, or the comparison at the end would hold
        // without any reset.
        Assert.NotEqual(springs[0], truck.SuspensionFitting.frontSuspensionValues[0]);

        Ui.Workshop.ShowTireMenu();
        Frames(60);
        WheelsScreen screen = (WheelsScreen)
            Vostrane.Game.Screen.Of(Ui.Menus[(int)UIManager.MenusEnum.WheelModMenu])!;
        screen.wheelSetupMenuManager.SetValueById(WheelRadius, 33);
        screen.ResetWheelsToPreset();
        Frames(60);
        Assert.Equal(wheels, screen.wheelSetupMenuManager.currentValuesRear);
        Assert.False(screen.wheelSetupMenuManager.AnythingChanged());

        Ui.ShowMenuEnum(UIManager.MenusEnum.Suspension);
        SuspensionSetupMenuManager setup = Ui.GetInChildren<SuspensionSetupMenuManager>(true)!;
        setup.ResetToStock();
        Frames(30);
        setup.ResetToPreset();
        Assert.Equal(springs[..2], setup.currentValuesFront[..2]);
    }

    [Fact]
    public void TwinWheelsWaitUntilTheyAreUnlockedOnTheirAxle()
    {
        Assert.False(Row(Dually).myToggle!.Object.Active);
        build.auxValues[AuxIndex.FrontDuallyUnlocked] = 1;
        values.SetSlidersToCurrents(true);
        Row(Dually).myToggle!.IsOn = true;
        Assert.True(upgrader.Spec.FrontWheel.dually);
        Assert.True(values.HasTwins(true));
        values.RefreshAllToFront();
        // The rear axle isn't unlocked, so copying the front to it leaves its twin wheels at 0.
        Assert.Equal((1, 0), (values.currentValuesFront[Dually], values.currentValuesRear[Dually]));
    }
}
