/*
 * Writes setup text to a temporary file, has the Setup component load it and reads the values back
 * from the car's other components. Every test gets its own car and file from the constructor, and
 * Dispose deletes the file. Load is the usual way in; changes made afterwards reach the car at
 * once and the file only on saving.
 */
namespace Vostrane.Tests;

public sealed class SetupTests : EngineTest
{
    readonly GameObject car = new("car", null, false);
    readonly Setup setup;
    readonly Drivetrain drivetrain;
    readonly Axles axles;

    public SetupTests()
    {
        car.Add<RigidBody>();
        car.Add<CarDynamics>();
        drivetrain = car.Add<Drivetrain>();
        axles = car.Add<Axles>();
        setup = car.Add<Setup>();
        // A name of its own for each test keeps tests that run side by side from sharing a file.
        setup.filePath = Path.Combine(Path.GetTempPath(), $"vostrane-{Guid.NewGuid()}.txt");
    }

    public override void Dispose()
    {
        // Deleting a file that was never written does no harm, so a test may end before it loads
        // anything.
        File.Delete(setup.filePath);
        base.Dispose();
    }

    void Load(string text)
    {
        File.WriteAllText(setup.filePath, text);
        setup.LoadSetup();
        Assert.False(setup.loadingSetup);
    }

    [Fact]
    public void AxlesShareWhatOnlyALaterOneSays()
    {
        Load(
            """
            [suspensions-frontAxle]
            suspensionTravel=0.3 # metres
            #bumpRate=1
            [suspensions-rearAxle]
            suspensionTravel=0.4
            camber = -1.5
            """
        );
        Assert.Equal(
            (0.3f, 0.4f),
            (axles.frontAxle.Spec.suspensionTravel, axles.rearAxle.Spec.suspensionTravel)
        );
        // Only the rear section names a camber, yet the front axle takes it too. Travel is given
        // for both and stays apart.
        Assert.Equal((-1.5f, -1.5f), (axles.frontAxle.Spec.camber, axles.rearAxle.Spec.camber));
        // The line with bumpRate is commented out, so the value is not 1.
        Assert.Equal(4000, axles.frontAxle.Spec.bumpRate);
    }

    [Fact]
    public void AMalformedValueIsNamedAndTheRestGoesOn()
    {
        Load("[body]\nweight=heavy\ncenterOfMass=(1, 2)\n\n[engine]\nminRPM=900\nmaxRPM\n");
        // The number in brackets is the line in the file, counted from 1 with blank lines
        // included. A line without an equals sign is quoted whole.
        ExpectError($"{setup.filePath}(2): \"heavy\"");
        ExpectError($"{setup.filePath}(3): \"(1, 2)\"");
        ExpectError($"{setup.filePath}(7): \"maxRPM\"");
        Assert.Equal(900, drivetrain.Engine.minRPM);
    }

    [Fact]
    public void AChangedNumberIsWrittenBackBetweenItsComments()
    {
        string text =
            "# Hauler\n[body]\n# heavy\nweight=1500 # empty\nunknown=7\n\n[engine]\nminRPM=900\n";
        Load(text);
        setup.Change("body", "weight", 1600.5f);
        setup.Change("body", "inertiaFactor", 1.25f);
        setup.Change("transmission", "finalDriveRatio", 4);
        Assert.Equal(1600.5f, car.Get<RigidBody>()!.Mass);
        Assert.True(setup.SaveSetup());
        // A new key goes to the end of its section, before the blank line, and a new section to
        // the end of the file. Comments and unknown keys stay.
        Assert.Equal(
            "# Hauler\n[body]\n# heavy\nweight=1600.5 # empty\nunknown=7\ninertiaFactor=1.25\n\n[engine]\nminRPM=900\n\n[transmission]\nfinalDriveRatio=4",
            File.ReadAllText(setup.filePath)
        );
    }

    [Fact]
    public void GearsAndTorqueRows()
    {
        Load(
            """
            [engine]
            maxRPM=0
            torque-curve=1000, 150
            torque-curve=4000, 300
            torque-curve=6500, 0
            maxTorque=999
            [transmission]
            transmissionType=FWD
            gears=2
            gear-ratio-r=-3
            gear-ratio-1=3.5
            gear-ratio-2=1.5
            gear-ratio-10=9
            """
        );
        // The order is reverse, neutral, then the forward gears. With gears=2 the ratio for gear
        // 10 is left out, and it must not pass for gear 1.
        Assert.Equal([-3, 0, 3.5f, 1.5f], drivetrain.Gearbox.gearRatios);
        // 2500 lies midway between the rows at 1000 and 4000, so the torque is (150 + 300) / 2 =
        // 225.
        Assert.Equal(
            (225, 4000),
            (drivetrain.Engine.CalcEngineTorque(1, 2500), drivetrain.Engine.maxRPM)
        );
        Assert.Equal(360, drivetrain.Engine.maxTorque);
        Assert.Equal(Differentials.Transmissions.FWD, drivetrain.Differentials.transmission);
    }

    /// <summary>
    /// The force stops at 10000 either way, a weak push gives none, and inverting only turns the
    /// sign.
    /// </summary>
    [Theory]
    [InlineData(37, false, 10000)]
    [InlineData(-3.9f, false, -1000)]
    [InlineData(1.9f, false, 0)]
    [InlineData(37, true, -10000)]
    public void SteeringWheelsPushBack(float felt, bool inverted, int told)
    {
        ForceFeedback wheel = car.Add<ForceFeedback>();
        Load($"[forcefeedback]\nenabled=True\ninvertForceFeedback={inverted}\n");
        Assert.True(car.Get<CarDynamics>()!.enableForceFeedback);
        wheel.Push(felt);
        Assert.Equal(told, wheel.force);
    }
}
