using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Commands for the whole vehicle: resetting it, restarting, changing the gear range and stopping it when a mission ends.
/// </summary>
public partial class MobileCarController
{
    /// <summary>Position at which the vehicle started the level.</summary>
    Vector3 startpos;

    /// <summary>True while the vehicle still settles after a reset; it can't be reset again until then.</summary>
    public bool resetTimeout;
    public bool togglingRange { get; private set; }
    int oldgear;
    Routine? rangeChange;

    /// <summary>Puts the vehicle back on its wheels, on the nearest dry ground with room for it.</summary>
    /// <param name="near">
    /// Position around which free ground is searched for; null for the vehicle's own, or, if it has lost a mission's route,
    /// for the way back there.
    /// </param>
    public void ResetCar(Vector3? near = null)
    {
        if (resetTimeout)
            return;
        Drivetrain d = drivetrain!;
        d.FindAllMineAndReturn();
        d.AllowParking(false);
        HelpHandling(false);
        deadCar = false;
        DisconnectWinches();
        Vector3 before = Object.Position;
        bool isOnItsWay = near is not null || PlayerVehicle.Run?.WayBack is null;
        near ??= PlayerVehicle.Run?.WayBack;
        if (FreeGround.Near(vehicleInfo!, near ?? before) is not var (place, turn))
        {
            if (PlayerVehicle.StartPlace is not { } start)
                return;
            (place, turn) = (start.Position, start.Rotation);
        }
        body!.Kinematic = true;
        if (vehicleInfo!.carDamage != null)
            vehicleInfo.carDamage!.ResetCountdown();
        vehicleInfo.Health.RepairAfterReset(false);
        // The nose is turned along the mission's route, if there is one.
        if (PlayerVehicle.Run?.WayFrom(place) is { } ahead)
        {
            Vector3 up = Vector3.Transform(Vector3.UnitY, turn);
            turn = Angles.LookRotation(Maths.ProjectOnPlane(ahead - place, up), up);
        }
        Object.SetPose(place, turn);
        body.Velocity = body.AngularVelocity = Vector3.Zero;
        vehicleInfo.HoldDriverStill(5);
        d.Engine.TurnAt(1000, d.Engine.engineAngularVelo);
        d.Gearbox.Engage(2);
        EndReversing();
        if (isSelectedController)
            PlayerVehicle.TellPutBack(Vector3.Distance(before, place));
        if (!isMenu)
            StartRoutine(Settle(isOnItsWay ? 0 : PlayerVehicle.Run!.SpeedAt(place)));
        StartAfresh();
    }

    /// <summary>
    /// Prepares a vehicle that was just put elsewhere for driving on: ends its driving aids, releases its winch ropes and
    /// fills its fuel tanks.
    /// </summary>
    void StartAfresh()
    {
        vehicleInfo!.Moved();
        vehicleInfo.Paint.SetPlate();
        vehicleInfo.ResetAux();
        StartDragTimeout();
        StopHelpers();
        foreach (FuelTank tank in drivetrain!.Engine.fuelTanks)
            tank.Fill();
        drivetrain!.DisconnectJointAndReturnOwnership(true);
        DisconnectWinches();
        vehicleInfo.ignoreCapper = true;
        if (isSelectedController)
            ResetCamera();
    }

    /// <summary>
    /// Ends cruise control and other driving aids, so that a reset vehicle stands still until its driver presses a pedal.
    /// </summary>
    void StopHelpers()
    {
        cruiseControl = false;
        uiCrawlThrottleInput = 0;
        if (controlUIManager == null)
            return;
        controlUIManager!.SetCruiseControl(false);
        controlUIManager.RelayUiCrawlGas(0);
    }

    /// <summary>Releases all winch ropes, so that none pulls at a vehicle that is put elsewhere.</summary>
    void DisconnectWinches()
    {
        if (isSelectedController && controlUIManager != null)
            controlUIManager!.ReleaseWinches();
        vehicleInfo!.Ropes.DisconnectAllMyWinchesLocally();
        vehicleInfo.Ropes.DisconnectSomeoneElsesWinch();
    }

    void HelpHandling(bool on)
    {
        Get<Arcader>()?.Switch(on);
    }

    void ResetCamera() => views?.ResetCamera();

    /// <summary>
    /// Limits the vehicle's spin for a moment after a reset, so that it drops calmly onto its wheels. Then it drives on at
    /// <c>speed</c>, in metres a second.
    /// </summary>
    IEnumerator Settle(float speed)
    {
        if (resetTimeout)
            yield break;
        (resetTimeout, RollsOn) = (true, speed > 0);
        try
        {
            float normal = BodyLimits.GetMaxAngVelo(body!.Mass);
            body.MaxAngularVelocity = 0.05f;
            yield return Wait.Seconds(0.13f);
            body.Kinematic = false;
            body.Continuous = true;
            body.MaxAngularVelocity = normal;
            if (speed > 0)
                Roll(speed);
            drivetrain!.AllowParking(true);
            HelpHandling(SettingsDataManager.arcaderOn.Value);
            yield return Wait.Seconds(5);
        }
        finally
        {
            resetTimeout = false;
        }
    }

    /// <summary>Gives the vehicle a speed in metres a second straight ahead, as if it had already been driving.</summary>
    void Roll(float speed)
    {
        body!.Velocity = speed * Object.Forward;
        foreach (Wheel wheel in allWheels)
            wheel.Spin(speed / wheel.radius);
        Differentials drive = drivetrain!.Differentials;
        drive.TurnAt(speed / allWheels[0].radius, drive.rwdOn);
    }

    /// <summary>Puts the vehicle back at the level's start place.</summary>
    public void RestartCar()
    {
        if (PlayerVehicle.StartPlace is not { } start)
            return;
        deadCar = false;
        drivetrain!.FindAllMineAndReturn();
        DisconnectWinches();
        startpos = start.Position;
        float moved = Vector3.Distance(Object.Position, startpos);
        vehicleInfo!.HoldDriverStill(5);
        Object.SetPose(startpos, Angles.ToRotation(0, start.EulerAngles.Y, 0));
        if (vehicleInfo!.carDamage != null)
            vehicleInfo.carDamage!.ResetCountdown();
        vehicleInfo.Health.RepairAfterReset(true);
        body!.Velocity = body.AngularVelocity = Vector3.Zero;
        Drivetrain d = drivetrain!;
        d.Press(0);
        EndReversing();
        d.Gearbox.Engage(1);
        d.Engine.TurnAt(d.Engine.minRPM, d.Engine.RPM2angularVelo * d.Engine.minRPM);
        ReleaseBrakes();
        LoadShiftingType();
        PlayerVehicle.TellRestart(moved);
        StartAfresh();
    }

    /// <summary>Goes to low (true) or high range, which takes as long as a gear change.</summary>
    public void ToggleRange(bool state)
    {
        if (togglingRange)
            return;
        Drivetrain d = drivetrain!;
        oldgear = d.Gearbox.gear;
        d.Gearbox.Interrupt(togglingRange = true, d.Gearbox.neutral);
        SetRange(state);
        rangeChange = StartRoutine(EndRangeChange());
    }

    IEnumerator EndRangeChange()
    {
        yield return Wait.Seconds(drivetrain!.Gearbox.shiftTime);
        FinishRangeChange();
    }

    void FinishRangeChange()
    {
        drivetrain!.Gearbox.Interrupt(togglingRange = false, oldgear);
    }

    public void ForceRange(bool state)
    {
        StopRoutine(rangeChange);
        if (!togglingRange)
            oldgear = drivetrain!.Gearbox.gear;
        FinishRangeChange();
        SetRange(state);
    }

    void SetRange(bool low)
    {
        drivetrain!.Gearbox.SetRange(low);
        if (Get<Arcader>() is { } help)
            help.Enabled = !low;
    }

    void ToggleRange()
    {
        if (controlUIManager != null)
            controlUIManager!.CycleDriveMode();
        else
            ToggleRange(!drivetrain!.Gearbox.lowGearEngaged);
    }

    void ToggleDiffs()
    {
        if (controlUIManager != null)
            controlUIManager!.ToggleDiffs();
        else
            drivetrain!.Differentials.Lock(!drivetrain.Differentials.lockedDiffs);
    }

    void ToggleAws()
    {
        if (controlUIManager != null)
            controlUIManager!.CycleRearSteer();
        else
            vehicleInfo!.CycleRearSteeringMode(-1);
    }

    public void ToggleHeadlights() => vehicleInfo!.ToggleHeadlights();

    public void SetCam(int index) => views?.SetCamera(index);

    public void cycleCamera() => views?.CycleCam();

    public void RelayLookBack(bool state)
    {
        lookingBack = state;
        views?.LookBack(state);
    }

    const float SlowMotion = 0.25f;

    /// <summary>
    /// Stops the vehicle after a lost run, in slow motion behind the result message. In multiplayer time isn't slowed, as it
    /// is shared by all players.
    /// </summary>
    public void showFailureMenu()
    {
        Lockbrakes();
        PressPedals(0, 1, steerInput, 1);
        drivetrain!.Gearbox.ReverseByItself(false);
        if (!Membership.InRoom)
            Clock.TimeScale = SlowMotion;
    }

    /// <summary>
    /// Stops the vehicle after a mission was finished, in the same way as after a lost one, and puts back its loose parts.
    /// </summary>
    /// <param name="keepsDamage">
    /// Whether its body stays as it is, as after a derby: there it may still burn, and the player wants to see what it went
    /// through.
    /// </param>
    public void showWinMenu(bool keepsDamage)
    {
        showFailureMenu();
        if (!keepsDamage && !isMenu && Session.IsFreeRoam() && vehicleInfo!.carDamage != null)
            vehicleInfo.carDamage!.ResetAttachments();
    }

    void Lockbrakes()
    {
        HoldByBrakes(true);
        Log.Info("called lockbbrakes");
    }

    /// <summary>Releases the brakes when the player drives on after a result message.</summary>
    public void ReleaseBrakes()
    {
        if (!brakesLocked)
            return;
        HoldByBrakes(false);
        LoadShiftingType();
        if (Clock.TimeScale == SlowMotion)
            Clock.TimeScale = 1;
    }
}
