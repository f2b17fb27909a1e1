/*
 * Checks vehicle formulas against known figures: wheel mass, friction, brake shares, wheel order,
 * centre of mass, tyre pressure and ground layers. Each test builds the few components it needs,
 * sets or fits them and reads the result back. No frames are run, so a result has to be there as
 * soon as the calls return.
 */
namespace Vostrane.Tests;

public sealed class WheelFormulaTests : EngineTest
{
    /// <summary>
    /// xUnit makes a new instance for each case, so no test sees another's components. The car
    /// starts switched off.
    /// </summary>
    readonly GameObject car = new("car", null, false);

    [Theory]
    [InlineData(0.2f, 0.5f, 7.9f)]
    [InlineData(0.4064f, 0.8f, 49.603f)]
    [InlineData(0.762f, 1.2f, 210.536f)]
    [InlineData(0.9f, 2.0f, 554.399f)]
    public void WheelsWeighWhatTheirSizeSays(float rim, float tyre, float mass) =>
        Assert.Equal(mass, new WheelMassInterpolator().EstimateWheelMass(tyre, 1, 1, rim), 0.01f);

    [Fact]
    public void FrictionPeaksWhereTheCurveSays()
    {
        FrictionPreset preset = new("test", 10, 1.5f, 0.8f, 0);
        float peak = preset.curve.Evaluate(preset.peakSlip);
        // With shape 1.5 the right angle is reached where the arctangent is 60 degrees, at a slip
        // of about 0.173.
        Assert.Equal(0.8f, peak, 0.01f);
        // The formula's peak lies where shape x atan(stiffness x slip) is a right angle.
        Assert.Equal(MathF.Tan(MathF.PI / 3) / 10, preset.peakSlip, 0.011f);
        // At slip 1 the angle is 1.5 x atan(10), about 126 degrees, which is past the peak.
        Assert.True(preset.curve.Evaluate(1) < peak);
    }

    /// <summary>
    /// The figures fit 1500 x min(1, twice the share): at 0.65 the front is capped at 1500 and the
    /// rear gets 1500 x 0.7 = 1050. At 1.4 the rear gets nothing rather than a negative torque.
    /// </summary>
    [Theory]
    [InlineData(0.65f, 1500, 1050)]
    [InlineData(0.3f, 900, 1500)]
    [InlineData(1.4f, 1500, 0)]
    public void BrakesAreShared(float balance, float front, float rear)
    {
        Wheel f = new GameObject("F", car).Add<Wheel>();
        Wheel r = new GameObject("R", car).Add<Wheel>();
        CarDynamics dynamics = car.Add<CarDynamics>();
        dynamics.axles = car.Add<Axles>();
        dynamics.axles.frontAxle.wheels = [f];
        dynamics.axles.rearAxle.wheels = [r];
        dynamics.axles.rearAxle.Fit(new() { handbrakeFrictionTorque = 700 });
        dynamics.Fit(
            new SetupText(
                FormattableString.Invariant($"[brakes]\nfrontRearBrakeBalance={balance}"),
                "test"
            )
        );
        dynamics.SetBrakes();
        Assert.Equal(front, f.brakeFrictionTorque, 0.01f);
        Assert.Equal(rear, r.brakeFrictionTorque, 0.01f);
        Assert.Equal((0, 700), (f.handbrakeFrictionTorque, r.handbrakeFrictionTorque));
    }

    [Fact]
    public void TheMiddleWheelsOfSixComeLast()
    {
        Axles axles = car.Add<Axles>();
        Wheel[] wheels = [.. "123456".Select(n => new GameObject($"{n}", car).Add<Wheel>())];
        (axles.frontAxle.leftWheel, axles.frontAxle.rightWheel) = (wheels[0], wheels[1]);
        (axles.rearAxle.leftWheel, axles.rearAxle.rightWheel) = (wheels[2], wheels[3]);
        axles.otherAxles = [new Axle { leftWheel = wheels[4], rightWheel = wheels[5] }];
        // Fitting limits the camber: -20 is read back as -15.
        axles.rearAxle.Fit(new() { camber = -20 });
        axles.SetWheels();
        Assert.Equal(wheels, axles.allWheels);
        Assert.Equal(WheelPos.REAR_MID_RIGHT, wheels[5].wheelPos);
        Assert.Equal(5, wheels[5].thisWheelId);
        Assert.Equal(-15, axles.rearAxle.Spec.camber);
    }

    [Fact]
    public void WeightsMoveTheCentreOfMass()
    {
        car.Add<RigidBody>();
        VariableCenterOfMass masses = car.Add<VariableCenterOfMass>();
        car.Active = true;
        GameObject rack = new("rack", car) { LocalPosition = new Vector3(0, 1.5f, 2) };
        rack.Add<MassAffector>();
        masses.Weigh(1400);
        masses.Balance(new Vector3(0, 0.5f, 0), true);
        // Parts that are switched off weigh nothing.
        rack.Active = false;
        Assert.Equal(1400, masses.CalculateMass());
        rack.Active = true;
        Assert.Equal(1500, masses.CalculateMass());
        Vector3 offset = masses.CalculateRelativeCenterOfMassOffset();
        // The rack adds 100 to 1400. In height that gives (1400 x 0.5 + 100 x 1.5) / 1500 - 0.5 =
        // 1/15, and lengthwise 100 x 2 / 1500 = 2/15.
        Assert.Equal(new Vector3(0, 1 / 15f, 2 / 15f), offset, (a, b) => (a - b).Length() < 1e-4f);
    }

    /// <summary>Who lets air out for the dunes must not be held by them.</summary>
    [Fact]
    public void SoftTyresRollLighterOnSandThanOnDirt()
    {
        float sand = TyreAir.On(0.25f, false, true, true).Rolling;
        Assert.InRange(sand, 1, 1.4f);
        Assert.True(TyreAir.On(0.25f, false, true).Rolling > 2);
    }

    [Theory]
    [InlineData(0, 1.1f, 1.03f)]
    [InlineData(0.13f, 1.2f, 1.0352f)]
    [InlineData(0.25f, 0.9415f, 1.04f)]
    [InlineData(1, 0.92f, 0.98f)]
    public void InflationChangesGrip(float pressure, float forward, float sideways)
    {
        TyreAir air = TyreAir.On(pressure, false, false);
        Assert.Equal(forward, air.Ahead, 0.001f);
        Assert.Equal(sideways, air.Aside, 0.001f);
    }

    [Fact]
    public void TheStrongestLayerIsTheGround()
    {
        SurfaceTypes ground = car.Add<SurfaceTypes>();
        (ground.size, ground.weightSide) = (20, 2);
        // One array per layer, one entry per cell of 10 x 10, with x running before z. The third
        // cell is won by 128 against 127; in the last all are 0 and layer 0 is the answer.
        ground.weights = [new([100, 0, 127, 0]), new([155, 0, 128, 0]), new([0, 255, 0, 0])];
        int At(float x, float z) => TerrainSurface.GetMainTexture(new Vector3(x, 0, z), ground);
        Assert.Equal([1, 2, 1, 0], [At(5, 5), At(15, 5), At(5, 15), At(15, 15)]);
        // Beyond the border counts what lies at the first cell.
        Assert.Equal(1, At(-5, 50));
    }
}
