/*
 * Turns touch, tilt, gamepad, steering wheel and keyboard into the pedal, steering and gear values
 * that GetInput hands out. Each call starts from zero; a vehicle that isn't driven is held in
 * neutral by its brakes, and otherwise ReadControls gathers the sources and then applies the
 * states that overrule them, such as a burnout, the wait for a start, a wreck or a menu. The order
 * matters, because some sources add to the shared fields and others replace them. Gears are
 * indices into gearRatios: 0 reverse, 1 neutral, 2 first gear.
 */
namespace Vostrane.Game;

/// <summary>Reads the player's controls once a frame. Sources read later replace earlier ones or add to them.</summary>
public partial class MobileCarController
{
    // The driver's steering, pedals and handbrake in this frame, put together from keyboard, gamepad and all other controls.
    float steer;
    float gas;
    float brakes;
    float hand;
    float clutch;
    /// <summary>
    /// Whether a pedal was down at the last check. Cruise and WatchWhileCarried both compare with
    /// it, so that they react to a new press and not to a held pedal.
    /// </summary>
    bool pedalsWereDown;

    public override void GetInput(
        out float throttleInput,
        out float brakeInput,
        out float steerInput,
        out float handbrakeInput,
        out float clutchInput,
        out bool startEngineInput,
        out int targetGear
    )
    {
        (steer, gas, brakes, hand, clutch) = (0, 0, 0, 0, 0);
        (camInputX, camInputY) = (0, 0);
        Drivetrain d = drivetrain!;
        targetGear = d.Gearbox.gear;
        // An undriven frame sets this flag again further down, so the check for the player's
        // vehicle is repeated in each call until the vehicle is driven.
        if (prevdeactivated)
        {
            prevdeactivated = false;
            LoadShiftingType();
            isSelectedController = PlayerVehicle.Driver == this;
        }
        if ((!activated || !isSelectedController))
        {
            d.Gearbox.ReverseByItself(false);
            targetGear = d.Gearbox.neutral;
            prevdeactivated = true;
            (brakes, hand) = (1, 1);
        }
        else
            ReadControls(d, ref targetGear);
        (throttleInput, brakeInput, steerInput) = (gas, brakes, steer);
        (handbrakeInput, clutchInput) = (hand, clutch);
        startEngineInput = d.Engine.rpm < d.Engine.minRPM && d.throttle > 0.15f;
    }

    void ReadControls(Drivetrain d, ref int targetGear)
    {
        ReadSteering();
        nitrousInput = uiNitrousInput;
        bool up = shiftingUp;
        bool down = shiftingDown;
        // While a menu or window takes the input, the vehicle ignores it.
        bool hands = !isMenu && !Engine.Interface.TakesKeys;
        if (hands && Input.PadConnected && SettingsDataManager.controllerEnabled.Value)
            ReadGamepad(ref up, ref down);
        if (hands && DrivingWheel.IsConnected)
            ReadWheel(d, ref up, ref down);
        if (brakesLocked)
        {
            (hand, brakes, clutch) = (0.4f, 0.4f, 1);
            d.Gearbox.ReverseByItself(false);
        }
        if (hands && !Input.IsTyping && !Membership.IsWriting)
            ReadKeys(d, ref up, ref down);
        // Added after the keys, because a held key assigns its value and would wipe out what was
        // added before.
        gas += uiThrottleInput;
        brakes += uiBrakeInput;
        hand += uiHandBrakeInput;
        clutch += uiHandBrakeInput;
        // Sets the automatic clutch and shifting back to normal each frame; the two holds below
        // switch them off again for as long as they apply, so they must come later.
        d.clutch.CloseByItself(true);
        d.Gearbox.ShiftByItself(d.Gearbox.IsAutomatic);
        HoldOnBothPedals(d, ref targetGear);
        // Opens the clutch while the vehicle brakes to a stop in a forward gear, so that the
        // slowing wheels don't drag the engine down with them.
        if (
            brakes == 1
            && gas == 0
            && d.velo < 10
            && Vector3.Dot(body!.Velocity, Object.Forward) > 0.1f
            && d.Gearbox.gear >= 2
        )
            clutch = 1;
        HoldForStart(d, ref targetGear);
        if (deadCar)
            (gas, hand, steer) = (0, 1, 0);
        d.Differentials.DigWithFront(hand > 0.85f && d.Gearbox.lowGearEngaged);
        // The handbrake has opened the clutch by now, and a front dig needs it closed for the
        // engine to go on driving wheels.
        if (d.Differentials.frontDig)
            clutch = 0;
        Cruise();
        if (up != down)
            ShiftBy(d, up, ref targetGear);
        FollowLever(d, ref targetGear);
        // Needs the brakes as all sources have left them. If several refusals apply, the first in
        // the chain is reported: an electric vehicle that waits for the start gets Electric.
        Nitrous.Step(
            nitrousInput >= 0.99f,
            d.Engine.electric ? NitrousRefusal.Electric
                : waitToStart ? NitrousRefusal.Waiting
                : brakes > 0.1f ? NitrousRefusal.Braking
                : NitrousRefusal.None,
            body!.Velocity.Length(),
            PlayerVehicle.Nitrous
        );
        if (Nitrous.IsOn)
            gas = 1;
        d.Engine.InjectNitrous(Nitrous.IsOn ? NitrousPush.Power : 1);
        if (isMenu && !isDummy)
        {
            steer = -(menuSteerSign * menuSteerMult);
            brakes = 1;
            d.Gearbox.ShiftByItself(false);
            d.Gearbox.ReverseByItself(false);
            d.Gearbox.Engage(1);
            LetGo();
        }
        if (gas < 0.1f)
            d.Gearbox.Settle();
    }

    /// <summary>
    /// Steering below which the mouse counts as lying in the middle. It is tiny: with a wide one the least that can be steered
    /// throws a vehicle from side to side at speed.
    /// </summary>
    const float Still = 0.01f;

    void ReadSteering()
    {
        // Tilt steers 1.5 times as much as the device reports, and drift assistance gets the share
        // that the player leaves: a tilt value of 0.4 gives 0.6, so 0.4 of the assistance is
        // added.
        if (steerMode == 0)
        {
            SteerPreInput = 1.5f * Math.Clamp(Input.Tilt.X, -0.85f, 0.85f);
            float drift = CalcDriftAssist();
            steer =
                MathF.Abs(SteerPreInput) < Still
                    ? drift
                    : SteerPreInput + drift * (1 - MathF.Abs(SteerPreInput));
        }
        else if (steerMode == 2 && wheelEnabled)
            steer = steeringWheelAxis + CalcDriftAssist() * (1 - MathF.Abs(steeringWheelAxis));
        steer += uiSteerInput + CalcDriftAssist() * (1 - MathF.Abs(uiSteerInput));
        // Squares the steering but keeps its sign, which makes small movements gentler: 0.5
        // becomes 0.25, while 1 stays 1.
        if (tankSteer)
            steer *= MathF.Abs(steer);
    }

    void ReadGamepad(ref bool up, ref bool down)
    {
        gas += Input.Axis(PadAxis.RightTrigger);
        brakes += Input.Axis(PadAxis.LeftTrigger);
        float stick = Input.Axis(PadAxis.LeftX);
        // Nearly all of the response is squared for fine control around the middle; the small
        // linear part keeps slight movements from vanishing. Half the stick gives 0.025 + 0.2375,
        // about 0.26.
        steer += stick * 0.05f + stick * MathF.Abs(stick) * 0.95f;
        steersByKeys &= MathF.Abs(stick) < 0.1f;
        camInputX = Past(Input.Axis(PadAxis.RightX));
        camInputY = Past(Input.Axis(PadAxis.RightY));
        if (Input.Held(PadButton.LeftShoulder))
            nitrousInput = 1;
        if (Input.Held(PadButton.RightShoulder))
        {
            hand += 1;
            clutch += 1;
        }
        // The gamepad's direction buttons don't switch lights while they move parts or work a winch.
        bool isTaken = controlUIManager is { MovesParts: true } or { WorksWinch: true };
        if (Input.Tapped(PadButton.Up) && !isTaken)
            ToggleHeadlights();
        if (Input.HeldLong(PadButton.Up) && !isTaken)
            BlowHorns();
        if (Input.Pressed(PadButton.South))
            up = true;
        if (Input.Pressed(PadButton.West))
            down = true;
        if (Input.Pressed(PadButton.North))
            ToggleRange();
        if (Input.Pressed(PadButton.Down) && !isTaken)
            ToggleAws();
        if (Input.Pressed(PadButton.East))
            ToggleDiffs();
        if (Input.Pressed(PadButton.Left) && !isTaken && controlUIManager != null)
            controlUIManager!.CycleCruiseControl();
        if (Input.Tapped(PadButton.Right) && !isTaken && controlUIManager != null)
            controlUIManager!.CycleCrawl();
        if (Input.Tapped(PadButton.Select))
            cycleCamera();
        if (Input.HeldLong(PadButton.Select))
            ResetCar();
        if (Input.Released(PadButton.RightStick))
            RelayLookBack(false);
        if (Input.Pressed(PadButton.RightStick))
            RelayLookBack(true);

        // Ignores the small values of a stick at rest. Values beyond the limit pass unscaled, so
        // the output jumps from 0 to just over 0.15.
        static float Past(float value) => MathF.Abs(value) > 0.15f ? value : 0;
    }

    public void BlowHorns()
    {
        foreach (AirHorn horn in Object.GetAllInChildren<AirHorn>())
            horn.Blow();
    }

    /// <summary>The steering wheel's gear paddle that was pulled in the last frame: 1 up, -1 down.</summary>
    int paddle;

    /// <summary>Position of the gear lever of a connected steering wheel: 0 reverse, 1 neutral, 2 first gear.</summary>
    int gate = 1;

    void ReadWheel(Drivetrain d, ref bool up, ref bool down)
    {
        steer += DrivingWheel.Steering;
        steersByKeys &= MathF.Abs(DrivingWheel.Steering) < 0.02f;
        gas += DrivingWheel.Pedal(SettingsDataManager.wheelGas.Value);
        brakes += DrivingWheel.Pedal(SettingsDataManager.wheelBrake.Value);
        clutch += DrivingWheel.Pedal(SettingsDataManager.wheelClutch.Value);
        int pulled =
            DrivingWheel.Held(SettingsDataManager.wheelUp.Value) ? 1
            : DrivingWheel.Held(SettingsDataManager.wheelDown.Value) ? -1
            : 0;
        // Shifts once per pull: the paddles must have been seen released before, so holding one,
        // or changing straight to the other, does nothing.
        if (pulled != 0 && paddle == 0)
            (up, down) = (pulled > 0, pulled < 0);
        paddle = pulled;
        int gear = GateOfLever();
        // As long as the lever rests, its gear isn't sent again, so that a gear chosen by key or
        // paddle isn't overwritten in each frame.
        if (gear == gate)
            return;
        gate = gear;
        // A lever may have more gates than the gearbox has gears: sixth is 7, but with six ratios,
        // reverse and neutral included, it becomes 5, the highest gear.
        targetHPatternGear = Math.Min(gear, d.Gearbox.gearRatios.Length - 1);
        if (controlUIManager != null)
            controlUIManager!.SetHPatternShifterPosFromGear(targetHPatternGear);
    }

    /// <summary>
    /// Gear that the lever of a connected steering wheel is in: 0 reverse, 1 neutral, 2 first gear. Neutral has no switch of
    /// its own.
    /// </summary>
    static int GateOfLever()
    {
        const int Gates = 6;
        if (DrivingWheel.Held(SettingsDataManager.wheelReverse.Value))
            return 0;
        // The setting holds the switch number of first gear, and the other gates must follow it in
        // order: the switch two further on is third gear, which is returned as 4.
        int first = SettingsDataManager.wheelFirst.Value;
        for (int i = 0; i < Gates; i++)
            if (DrivingWheel.Held(first + i))
                return i + 2;
        return 1;
    }

    /// <summary>
    /// Reads the pedals of a vehicle that stands on a carrier. It stays there without the handbrake until its driver presses
    /// a pedal to drive off.
    /// </summary>
    protected override void WatchWhileCarried()
    {
        if (!isSelectedController || drivetrain is not { isSlavedToAnotherVehicle: true } carried)
            return;
        bool hands = !Engine.Interface.TakesKeys && !Input.IsTyping && !Membership.IsWriting;
        bool down =
            uiThrottleInput + uiBrakeInput > 0.1f
            || hands && (Keys.Throttle.Held || Keys.Brake.Held)
            || hands && Input.Axis(PadAxis.RightTrigger) + Input.Axis(PadAxis.LeftTrigger) > 0.1f;
        if (down && !pedalsWereDown)
            carried.DisconnectJointAndReturnOwnership(false);
        pedalsWereDown = down;
    }

    /// <summary>
    /// Created at the first keyboard steering and then kept, because it remembers between frames
    /// how long a key has been held.
    /// </summary>
    KeySteering? keySteering;

    /// <summary>True if the player last steered with the keyboard.</summary>
    bool steersByKeys;

    void SteerByKeys()
    {
        int key =
            Keys.SteerRight.Held ? 1
            : Keys.SteerLeft.Held ? -1
            : 0;
        // After the key is released the keyboard stays in charge, so that KeySteering can
        // countersteer and let its held steering fade, until a steering control on the screen, the
        // gamepad or a connected wheel is moved.
        steersByKeys = key != 0 || steersByKeys && uiSteerInput == 0 && steeringWheelAxis == 0;
        if (!steersByKeys)
            return;
        // With no key held the factor must be 1, because a factor of 0 would cancel the
        // countersteering that Steer still returns.
        float value = key == 0 ? 1 : MathF.Max(Keys.SteerLeft.Value, Keys.SteerRight.Value);
        steer = value * (keySteering ??= new KeySteering(this)).Steer(key);
        steer += CalcDriftAssist() * (1 - MathF.Abs(steer));
    }

    void ReadKeys(Drivetrain d, ref bool up, ref bool down)
    {
        SteerByKeys();
        if (Keys.Throttle.Held)
            gas = Keys.Throttle.Value;
        if (Keys.Brake.Held)
            brakes = Keys.Brake.Value;
        if (Keys.Lights.Pressed)
            ToggleHeadlights();
        if (Keys.Horn.Pressed)
            BlowHorns();
        if (Keys.GearUp.Pressed)
            up = true;
        if (Keys.Crawl.Held || uiCrawlThrottleInput > 0.9f)
            gas = CrawlAssistThrottle(d.signedVelo, d.Differentials.newWheelPoweredAvgSlip, 0.5f);
        if (Keys.GearDown.Pressed)
            down = true;
        if (Keys.Camera.Pressed)
            cycleCamera();
        if (Keys.Reset.Pressed)
            ResetCar();
        if (Keys.Range.Pressed)
            ToggleRange();
        if (Keys.Differentials.Pressed)
            ToggleDiffs();
        if (Keys.Cruise.Pressed && controlUIManager != null)
            controlUIManager!.CycleCruiseControl();
        if (Keys.RearSteering.Pressed)
            ToggleAws();
        if (Keys.Nitrous.Held)
            nitrousInput = 1;
        // RelayLookBack sets lookingBack. While it is true a released key is ignored, as it would
        // turn the view forward again in each frame.
        if (Keys.LookBack.Held || !lookingBack)
            views?.LookBack(Keys.LookBack.Held);
        if (Keys.Handbrake.Held)
            hand = clutch = Keys.Handbrake.Value;
    }

    /// <summary>
    /// Holds the vehicle while both pedals are down near a stop: a burnout, or the engine held ready for a launch.
    /// </summary>
    void HoldOnBothPedals(Drivetrain d, ref int targetGear)
    {
        bool before = burnout;
        burnout = revvingOnBrake = false;
        if (brakes == 1 && gas == 1 && d.velo < 10)
        {
            // Besides brake bias and rear drive, a burnout needs an engine above a quarter of its
            // range: with limits of 800 and 4800 rpm, above 1800. Otherwise the engine just revs
            // with the clutch open.
            if (
                d.carUpgrader != null
                && d.carUpgrader!.Spec.BrakeBias > 0.95f
                && d.Differentials.rwdOn
                && d.Engine.rpm > d.Engine.minRPM + 0.25f * (d.Engine.maxRPM - d.Engine.minRPM)
            )
            {
                clutch = 0;
                burnout = true;
                d.clutch.CloseByItself(false);
                d.Gearbox.ReverseByItself(false);
                d.clutch.EngageClutch();
            }
            else
            {
                clutch = 1;
                revvingOnBrake = true;
                d.Gearbox.ShiftByItself(false);
                d.clutch.CloseByItself(false);
                d.Gearbox.Engage(targetGear = 2);
            }
        }
        // The burnout switched automatic reversing off, and ReadControls doesn't restore that in
        // each frame, so the shifting type is loaded once when the burnout ends.
        if (before && !burnout)
            LoadShiftingType();
    }

    void HoldForStart(Drivetrain d, ref int targetGear)
    {
        if (waitToStart)
        {
            brakes = clutch = 1;
            EndReversing();
            d.Gearbox.ShiftByItself(false);
            d.clutch.CloseByItself(false);
            d.Gearbox.Engage(targetGear = 1);
            prevWaitingForStart = true;
        }
        else if (prevWaitingForStart)
        {
            // Runs in the first frame after the wait. The lever has to be moved along with the
            // gear, because FollowLever would otherwise put the target back to the lever's old
            // position.
            d.Gearbox.Engage(targetGear = 2);
            targetHPatternGear = 2;
            if (d.Gearbox.shiftingType == GarageManager.ShiftingType.RealisticAuto)
                d.Gearbox.Select(Gearbox.AutoGears.D);
            prevWaitingForStart = false;
        }
    }

    void Cruise()
    {
        bool down = gas > 0.75f || brakes > 0.1f;
        // A pedal that has been down since before cruise control was switched on doesn't end it.
        bool pedals = down && !pedalsWereDown;
        pedalsWereDown = down;
        if (cruiseControl && pedals)
        {
            cruiseControl = false;
            if (controlUIManager != null)
                controlUIManager!.SetCruiseControl(false);
        }
        if (uiCrawlThrottleInput > 0.9f && pedals && controlUIManager != null)
            controlUIManager!.RelayUiCrawlGas(0);
        if (cruiseControl)
            ProcessCruiseControl(ref gas);
        else
            cruiseControlVelo = 0;
    }

    void ShiftBy(Drivetrain d, bool up, ref int targetGear)
    {
        if (d.Gearbox.shiftingType == GarageManager.ShiftingType.RealisticAuto)
        {
            Gearbox.AutoGears before = d.Gearbox.autoGear;
            var after = (Gearbox.AutoGears)Math.Clamp((int)before + (up ? 1 : -1), 0, 5);
            d.Gearbox.Select(
                after,
                before != after
                    && (before == Gearbox.AutoGears.R || !up && before == Gearbox.AutoGears.D)
            );
            if (controlUIManager != null)
                controlUIManager!.SetAutoShifterPos((int)d.Gearbox.autoGear);
            return;
        }
        int last = d.Gearbox.gearRatios.Length - 1;
        targetGear = Math.Clamp(targetGear + (up ? 1 : -1), 0, last);
        if (d.Gearbox.shiftingType == GarageManager.ShiftingType.HPatternManual)
        {
            // This gear is kept on its own because FollowLever replaces targetGear with it; a
            // change to targetGear alone would be lost.
            targetHPatternGear = Math.Clamp(targetHPatternGear + (up ? 1 : -1), 0, last);
            if (controlUIManager != null)
                controlUIManager!.SetHPatternShifterPosFromGear(targetHPatternGear);
        }
    }

    void FollowLever(Drivetrain d, ref int targetGear)
    {
        if (d.Gearbox.shiftingType == GarageManager.ShiftingType.HPatternManual)
            targetGear = targetHPatternGear;
        // During the wait for a start, the neutral set by HoldForStart must stand whatever the
        // automatic lever says.
        if (d.Gearbox.shiftingType != GarageManager.ShiftingType.RealisticAuto || waitToStart)
            return;
        switch (d.Gearbox.autoGear)
        {
            case Gearbox.AutoGears.P or Gearbox.AutoGears.N:
                targetGear = d.Gearbox.neutral;
                break;
            case Gearbox.AutoGears.R:
                targetGear = 0;
                break;
            // Two allows nothing above second gear: a target of 5 becomes 3, while 2 and 3 stay.
            case Gearbox.AutoGears.Two when targetGear > 3:
                targetGear = 3;
                break;
            case Gearbox.AutoGears.One:
            // The condition belongs to this label alone. One forces first gear whatever the
            // target, whereas D and Two just lift reverse or neutral to first.
            case Gearbox.AutoGears.D or Gearbox.AutoGears.Two when targetGear <= 1:
                targetGear = 2;
                break;
        }
    }
}
