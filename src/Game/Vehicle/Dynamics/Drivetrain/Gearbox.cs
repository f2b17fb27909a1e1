namespace Vostrane.Game;

/// <summary>
/// The gears and how they are changed. In the list, reverse gears come first, then neutral with a ratio of 0, then the
/// forward gears.
/// </summary>
public sealed class Gearbox(Drivetrain drive)
{
    /// <summary>Selector positions of an automatic gearbox, for players who have chosen the realistic way of shifting.</summary>
    public enum AutoGears
    {
        P = 0,
        R = 1,
        N = 2,
        D = 3,
        Two = 4,
        One = 5,
    }

    public float[] gearRatios { get; private set; } = [-2.66f, 0, 2.66f, 1.91f, 1.39f, 1, 0.71f];
    public int neutral { get; private set; } = 1;
    public int first { get; private set; } = 2;
    public int firstReverse { get; private set; }

    /// <summary>The gear that is engaged, as an index into gearRatios.</summary>
    public int gear { get; private set; } = 1;
    public int nextGear { get; private set; }

    /// <summary>Total ratio between engine and wheels in this step; 0 in neutral.</summary>
    public float ratio { get; private set; }

    /// <summary>Gear ratios and shift points of the fitted gearbox; <see cref="Fit"/> replaces them.</summary>
    public GearboxSpec Spec { get; private set; } = new(0, 0.5f, 6.09f, 1);
    public float finalDriveRatio => Spec.finalDriveRatio;
    public float lowGearRatio { get; private set; } = 2.7f;
    public float lowGearRatioMult => Spec.lowGearRatioMult;
    public float lastGearRatio => gearRatios[^1] * finalDriveRatio;
    public bool automatic { get; private set; } = true;

    /// <summary>
    /// Whether the vehicle's set-up file demands a manual gear lever: there is no automatic then, and every gear change is
    /// immediate.
    /// </summary>
    bool shifter;

    /// <summary>Whether holding the brake at a standstill puts in the reverse gear.</summary>
    public bool autoReverse { get; private set; } = true;
    public AutoGears autoGear { get; private set; }

    /// <summary>How the driver shifts gears. It is stored in the build, and <see cref="ShiftBy"/> sets it here.</summary>
    public GarageManager.ShiftingType shiftingType { get; private set; }

    /// <summary>Whether the gearbox chooses the forward gears itself.</summary>
    public bool IsAutomatic =>
        shiftingType
            is GarageManager.ShiftingType.SimpleAuto
                or GarageManager.ShiftingType.RealisticAuto;
    public bool isCvt { get; private set; }
    public float shiftUpRPM => Spec.shiftUpRPM;
    float shiftDownRPM = 2000;
    public float shiftTime => Spec.shiftTime;
    public bool changingGear { get; private set; }
    bool shiftImmediately;
    bool doingShifting;

    // The gear change under way: whether the gearbox chose it by itself (shiftsByItself), the number of the frame in which it
    // began (shiftFrame), and the game time in seconds at which it ends (shiftEnd).
    bool shiftsByItself;
    long shiftFrame;
    double shiftEnd;

    /// <summary>True after a gear change until <see cref="TakeShift"/> has reported it to the sound.</summary>
    bool shiftTriggered;

    public bool CanShiftAgain { get; private set; } = true;
    float TimeToShiftAgain;

    /// <summary>True after shifting up, until the engine's speed has settled.</summary>
    bool afterUpShift;
    float secondGearMaxSpeed;
    float cvtRatio;

    public void Fit(GearboxSpec gearing) => Spec = gearing;

    /// <summary>Sets the gear ratios, and the engine speed in revolutions per minute below which the gearbox shifts down.</summary>
    public void Fit(float[] ratios, float shiftDownRPM, bool hasShifter) =>
        (gearRatios, this.shiftDownRPM, shifter) = (ratios, shiftDownRPM, hasShifter);

    /// <summary>
    /// Makes the gearbox continuously variable (with a belt instead of gears). Its two gear ratios are then the ends of the
    /// range.
    /// </summary>
    public void UseBelt() => isCvt = true;

    /// <summary>Puts a gear in at once, without the time that shifting takes.</summary>
    public void Engage(int gear) => this.gear = gear;

    public void SetRange(bool low) => lowGearEngaged = low;

    /// <summary>Lets the gearbox shift by itself, or leaves it to the driver.</summary>
    public void ShiftByItself(bool automatic) => this.automatic = automatic;

    public void ReverseByItself(bool reverses) => autoReverse = reverses;

    /// <summary>Moves the selector of an automatic gearbox.</summary>
    public void Select(AutoGears position, bool atOnce = false)
    {
        autoGear = position;
        shiftImmediately |= atOnce;
    }

    /// <summary>
    /// Holds the gearbox in neutral while the driver changes between high and low range, and releases it afterwards.
    /// </summary>
    /// <param name="interrupted">True at the beginning of the change, false at its end.</param>
    /// <param name="gear">Gear to put in: neutral at the beginning, the previous gear at the end.</param>
    public void Interrupt(bool interrupted, int gear) =>
        (changingGear, this.gear) = (interrupted, gear);

    /// <summary>
    /// Sets the gearbox to the state in a recorded drive or in another player's game: the present gear, the next one, whether
    /// it is changing gear, and whether low range is on.
    /// </summary>
    public void Follow(int gear, int next, bool isChanging, bool isLow) =>
        (this.gear, nextGear, changingGear, lowGearEngaged) = (gear, next, isChanging, isLow);

    /// <summary>Ends a gear change, because the clutch has closed.</summary>
    public void EndChange() => changingGear = false;

    /// <summary>Allows the next upshift. Called once the driver has released the throttle since the last one.</summary>
    public void Settle() => afterUpShift = false;

    /// <summary>
    /// Whether a gear was engaged since this method was last called. Each gear change is reported only once, so that its
    /// sound is played once.
    /// </summary>
    public bool TakeShift()
    {
        bool shifted = shiftTriggered;
        shiftTriggered = false;
        return shifted;
    }

    public void FindNeutral()
    {
        int found = Array.LastIndexOf(gearRatios, 0f);
        if (found < 0)
        {
            Log.Error(
                $"Trundlex: Neutral gear (a gear with value 0) is missing in gearRatios array. Neutral gear is mandatory ({drive.Name})"
            );
            return;
        }
        (neutral, first, firstReverse) = (found, found + 1, found - 1);
    }

    public void CalcFinalGearRatio()
    {
        automatic &= !shifter;
        float range = lowGearEngaged ? lowGearRatio * lowGearRatioMult : 1;
        gear = Math.Clamp(gear, 0, gearRatios.Length - 1);
        if (gear == neutral)
            ratio = 0;
        else if (isCvt && gear > neutral)
            ratio = CalcCVTRatio() * finalDriveRatio * range;
        else
            ratio = gearRatios[gear] * finalDriveRatio * range;
    }

    float CalcCVTRatio()
    {
        if (gear < neutral)
            return gearRatios[0];
        if (shiftingType == GarageManager.ShiftingType.RealisticAuto && autoGear == AutoGears.One)
            return 4;
        if (shiftingType == GarageManager.ShiftingType.RealisticAuto && autoGear == AutoGears.Two)
            return 2.61f;
        (float highest, float lowest) = (gearRatios[first], gearRatios[^1]);
        if (drive.Differentials.differentialSpeed > 1)
        {
            float low =
                drive.Engine.minRPM
                / drive.Differentials.differentialSpeed
                / finalDriveRatio
                * 0.11f;
            float high =
                drive.Engine.maxRPM
                / drive.Differentials.differentialSpeed
                / finalDriveRatio
                * 0.097f;
            float wanted = low + (high - low) * Maths.Clamp01(drive.throttle);
            cvtRatio = MathF.Min(MathF.Max(wanted, lowest), highest);
        }
        else
            cvtRatio = highest;
        if (float.IsNaN(cvtRatio))
            Log.Warning(
                $"calculated cvt ratio is NaN, minRatio {lowest}, maxRatio {highest}, differentialSpeed {drive.Differentials.differentialSpeed}, finalDriveRatio {finalDriveRatio}"
            );
        return cvtRatio;
    }

    public void ShiftBy(GarageManager.ShiftingType type)
    {
        shiftingType = type;
        automatic = IsAutomatic;
        autoReverse = type == GarageManager.ShiftingType.SimpleAuto;
    }

    /// <summary>Starts a change to another gear. Ignored while a gear change is under way.</summary>
    public void Shift(int m_gear)
    {
        int last = gearRatios.Length - (isCvt ? 2 : 1);
        if (
            drive.vehicleInfo!.animated
            || m_gear < 0
            || m_gear > last
            || changingGear
            || !drive.clutch.autoClutch && drive.clutch.clutchPosition != 0
        )
            return;
        changingGear = true;
        nextGear = m_gear;
        shiftImmediately =
            m_gear == neutral
            || gear == neutral && (m_gear == first || m_gear == firstReverse)
            || shifter
            || shiftingType == GarageManager.ShiftingType.HPatternManual
            || shiftingType == GarageManager.ShiftingType.SequentialManual
                && drive.Engine.engineUpgradeLevel >= 6
                && drive.throttle > 0.9f;
    }

    /// <summary>Continues a gear change. Returns whether the throttle must be closed for it.</summary>
    public bool IsBetweenGears()
    {
        if (!changingGear)
            return false;
        DoGearShifting();
        return doingShifting;
    }

    void DoGearShifting()
    {
        if (doingShifting)
            return;
        if (shiftImmediately)
        {
            gear = nextGear;
            shiftTriggered = gear != neutral;
            changingGear = false;
            return;
        }
        float duration = nextGear < gear ? shiftTime / 3 : shiftTime;
        if (CalcSpeedAtRPMInGear(drive.Engine.maxRPM, gear) < 45 && finalDriveRatio > 7)
            duration = 0.01f;
        drive.clutch.DisengageClutch();
        (doingShifting, shiftsByItself) = (true, automatic);
        (shiftFrame, shiftEnd) = (Clock.Frame, Clock.Time + duration);
        gear = automatic ? nextGear : neutral;
    }

    /// <summary>Ends a gear change once its time is over; called in each frame.</summary>
    public void FinishShifting()
    {
        if (!doingShifting || Clock.Frame == shiftFrame || Clock.Time < shiftEnd - 1e-6)
            return;
        if (shiftsByItself)
            drive.clutch.EngageClutch();
        else
            gear = nextGear;
        shiftTriggered |= nextGear != neutral;
        drive.clutch.StopOpening();
        changingGear = doingShifting = false;
    }

    /// <summary>Changes gear automatically, depending on the engine's speed and the ground.</summary>
    public void ChooseGear()
    {
        drive.clutch.CloseByItself(true);
        if (!CanShiftAgain)
        {
            TimeToShiftAgain += Clock.FixedStep;
            if (TimeToShiftAgain >= 0.15f + MathF.Min(0.25f * Math.Abs(gear), 1))
                (CanShiftAgain, TimeToShiftAgain) = (true, 0);
        }
        if (changingGear)
            return;
        float t = Maths.Clamp01(drive.throttle);
        float up = shiftDownRPM + 1700 + (shiftUpRPM - 150 - (shiftDownRPM + 1700)) * t;
        float down = shiftDownRPM + t * 0.25f * (drive.Engine.maxPowerRPM - shiftDownRPM);
        bool settling = afterUpShift;
        float band = drive.Engine.maxRPM / 10;
        if (
            afterUpShift
            && drive.clutch.clutchPosition > 0.95f
            && (
                drive.Engine.rpm >= down + band && drive.Engine.rpm >= shiftDownRPM + band
                || drive.Engine.rpm < down - band && drive.Engine.rpm < shiftDownRPM - band
            )
        )
            afterUpShift = false;
        if (drive.Engine.rpm >= up && MayShiftUp())
        {
            if (CanShiftAgain && drive.AnyOnGround() && !isCvt)
            {
                if (gearRatios[gear] > 0)
                {
                    Shift(gear + 1);
                    afterUpShift |= !drive.vehicleInfo!.aiCar;
                }
                else
                    Shift(gear - 1);
            }
            CanShiftAgain = false;
        }
        else if (
            drive.Engine.rpm <= down
            && MayShiftDown(settling)
            && CanShiftAgain
            && drive.AnyOnGround()
        )
        {
            if (drive.velo < CalcSpeedAtRPMInGear(shiftUpRPM, first))
                Shift(first);
            else
                Shift(gearRatios[gear] > 0 ? gear - 1 : gear + 1);
            CanShiftAgain = false;
        }
    }

    bool MayShiftUp()
    {
        float pitch = drive.Object.LocalEulerAngles.X;
        bool levelEnough = pitch is <= 35 or >= 347 || pitch >= 335 && gear <= 2;
        int limit = (shiftingType, autoGear) switch
        {
            (GarageManager.ShiftingType.RealisticAuto, AutoGears.Two) => 3,
            (GarageManager.ShiftingType.RealisticAuto, AutoGears.One) => 2,
            _ => gearRatios.Length,
        };
        return levelEnough
            && (!lowGearEngaged || shiftingType == GarageManager.ShiftingType.RealisticAuto)
            && !SpinsInMud()
            && gear >= 0
            && gear < gearRatios.Length - (isCvt ? 2 : 1)
            && MathF.Abs(drive.Differentials.slipRatio / drive.Differentials.idealSlipRatio * 1.1f)
                <= 1
            && !afterUpShift
            && drive.clutch.clutchPosition != 0
            && drive.clutch.speedDiff < 65
            && !drive.clutch.engaging
            && UnBlockThirdGear()
            && gear < limit
            && (!drive.carController!.tankSteer || MathF.Abs(drive.carController.steering) < 0.1f);
    }

    bool MayShiftDown(bool settling) =>
        !isCvt
        && gear != first
        && gear != firstReverse
        && gear >= 1
        && gear != neutral
        && gear < gearRatios.Length
        && (
            drive.velo < 2
            || drive.clutch.clutchPosition != 0
                && MathF.Abs(drive.clutch.speedDiff) < 90
                && !settling
        );

    /// <summary>Whether wheels spin in mud. Shifting up would then take the power that gets the vehicle out.</summary>
    bool SpinsInMud()
    {
        foreach (Wheel wheel in drive.Differentials.poweredWheels)
            if (wheel.mudding && MathF.Abs(wheel.wheelTireVelo) > 1.2f * wheel.absRoadVelo + 0.5f)
                return true;
        return false;
    }

    /// <summary>
    /// Whether the gearbox may shift up from second gear. On dirty ground, the vehicle must first come close to that gear's
    /// top speed.
    /// </summary>
    bool UnBlockThirdGear()
    {
        secondGearMaxSpeed = CalcSpeedAtRPM(shiftUpRPM) / 3.6f;
        if (gear != 3 || secondGearMaxSpeed < 1.25f * drive.velo)
            return true;
        foreach (Wheel wheel in drive.Differentials.poweredWheels)
            if (wheel.isDirty)
                return false;
        return true;
    }

    float DrivenRadius => drive.axles!.frontAxle.leftWheel is { } wheel ? wheel.radius : 0.35f;

    /// <summary>
    /// Speed in km/h that the vehicle has at a given engine speed in the fourth entry of the gear list. With one reverse
    /// gear, that is second gear.
    /// </summary>
    float CalcSpeedAtRPM(float rpm)
    {
        float q = gearRatios[Math.Min(gearRatios.Length - 1, 3)];
        return q == 0 ? 0 : 2 * DrivenRadius * 0.1885f / (MathF.Abs(q) * finalDriveRatio) * rpm;
    }

    /// <summary>
    /// Returns a measure of the vehicle's speed in a gear at a given engine speed, which the rules for automatic shifting
    /// use. It is about 0.38 times the real speed in metres a second.
    /// </summary>
    float CalcSpeedAtRPMInGear(float rpm, int gear)
    {
        float q = gearRatios[gear];
        return q == 0
            ? 0
            : drive.Engine.RPM2angularVelo
                * 2
                * DrivenRadius
                * 0.1885f
                / (MathF.Abs(q) * finalDriveRatio)
                * rpm;
    }

    /// <summary>
    /// Returns the engine speed in revolutions per minute at which the vehicle drives at a given speed, in km/h, in its
    /// highest gear.
    /// </summary>
    public float CalcRPMAtSpeedInLastGear(float speed)
    {
        float q = MathF.Abs(gearRatios[^1]);
        return speed <= 0 || q == 0
            ? 0
            : speed / (2 * DrivenRadius * 0.1885f / (q * finalDriveRatio));
    }

    public bool lowGearEngaged { get; private set; }
}
