using System.Collections;

namespace Vostrane.Game;

/// <summary>A run from its start to its countdown. What rivals, records and screens add stands with them.</summary>
public partial class Mission
{
    /// <summary>The start wait runs.</summary>
    public bool nonStart { get; private set; }
    Routine? waiter;

    /// <summary>Counts starts and ends, so that what was meant for one run never ends another.</summary>
    int run;

    /// <summary>Begins a run of this mission. Menus go through <see cref="MissionController.startActiveMission"/>.</summary>
    public virtual void StartMission()
    {
        if (Kind.HasRivals)
            StartGame.Current.Living()?.MakeDay();
        if (Kind == MissionKind.Race)
            musicManager.Living()?.StartRaceMusic();
        else
            musicManager.Living()?.StartMissionMusic();
        EnableDerbyAllowed(!Kind.HasWay);
        Results.ReportStart();
        derbyFinished = false;
        StopMissionObjects();
        EndStartWait();
        bool refused = mControl!.restrictMissionStarts || IsSpent;
        // Takes the present vehicle, which the player may have changed.
        if (PlayerVehicle.Object is { } vehicle && vehicle != tPlayer)
            TakeVehicle(vehicle);
        if (refused)
            Log.Info($"{missionName} was already completed or is active");
        else
            Begin();
        ToggleAdditionals(true);
        tPlayer!.Get<VehicleInfo>()!.Paint.SetPlate();
        if (Camera.Main is { } camera)
            camera.Get<CarCamerasController>()?.CheckDerby();
        eligibleforDamageBonus = SettingsDataManager.realisticMechanicalDamageInFreeRoam.Value;
        if (refused && !mControl.restrictMissionStarts)
            mControl.resetHalos();
    }

    void Begin()
    {
        run++;
        CrateManager.Current.Living()?.DespawnCrates();
        (playerKills, passed, timer) = (0, 0, timeLimit);
        WinchesLoosened?.Invoke();
        MissionStart!.Radius = ActiveRadius;
        VehicleInfo vehicle = tPlayer!.Get<VehicleInfo>()!;
        vehicle.forcePosAfterSpawn = false;
        PlaceVehicle(vehicle.myBody!);
        mobileCarController!.deadCar = false;
        // Set before the start wait, which asks for it.
        mControl!.restrictMissionStarts = true;
        mControl.Choose(this);
        mControl.lastMission = this;
        mControl.hitPoints = mControl.maxHp = Kind.HitPoints(this);
        Log.Info($"Activating mission {missionName}");
        waiter = StartRoutine(StartWait());
        ShowMarker(false);
        vehicle.ResetCameraToCarPosIfMine();
        SetFirstObjective();
        vehicle.Moved();
        ShowSignage(false);
        SpawnRivals();
        SetUpDrive();
    }

    /// <summary>Puts the vehicle on the marker, held until it is let go.</summary>
    void PlaceVehicle(RigidBody body)
    {
        body.Kinematic = true;
        tPlayer!.Position = Position;
        StartRoutine(WaitForKinematic(body));
        body.AngularVelocity = body.Velocity = Vector3.Zero;
    }

    static IEnumerator WaitForKinematic(RigidBody body)
    {
        yield return Wait.RealSeconds(0.25f);
        if (body == null)
            yield break;
        body.Kinematic = false;
        body.Continuous = true;
    }

    /// <summary>The driving screen's levers for the differentials, and whether the range goes to high.</summary>
    public static event Action<bool, bool>? DriveChosen;

    /// <summary>Fires when all winches must let go.</summary>
    public static event Action? WinchesLoosened;

    /// <summary>Crawls need locked differentials, everything else the high range.</summary>
    void SetUpDrive() =>
        DriveChosen?.Invoke(Kind.IsSlow, !Kind.IsSlow || Session.Current.ftueActive);

    /// <summary>Holds the vehicle until "GO!". However it ends, the vehicle is free and the screen as before.</summary>
    IEnumerator StartWait()
    {
        RigidBody body = tPlayer!.Get<RigidBody>()!;
        try
        {
            Notices.Current?.Block(true);
            nonStart = true;
            mayRecover = false;
            drivetrain!.Gearbox.gear = 2;
            drivetrain.StopWheels(true);
            body.MaxAngularVelocity = 0.05f;
            mobileCarController!.waitToStart = true;
            yield return Wait.RealSeconds(2);
            if (!Session.Current.ftueActive)
                yield return Wait.Seconds(2);
            while (RivalsAreComing)
                yield return null;
            Notices.Current?.Block(false);
            while (Session.Current.ftueActive && Session.Current.ftueMissionPause)
                yield return null;
            yield return Countdown.Run(this, mControl!.soundManager);
            StopMissionCountdown();
            ReleaseRivals();
            if (Kind.HasClock)
                missionCountdownCoroutine = StartRoutine(MissionCountdown(timeLimit));
        }
        finally
        {
            nonStart = false;
            Notices.Current?.Block(false);
            LetGo(body);
        }
        yield return Wait.Seconds(1);
        mayRecover = true;
    }

    void LetGo(RigidBody body)
    {
        if (body == null)
            return;
        body.MaxAngularVelocity = BodyLimits.GetMaxAngVelo(body.Mass);
        drivetrain.Living()?.StopWheels(false);
        if (mobileCarController != null)
            mobileCarController!.waitToStart = false;
    }

    /// <summary>Ends a start that is still being counted down.</summary>
    void EndStartWait()
    {
        StopRoutine(waiter);
        waiter = null;
        mayRecover = true;
        Countdown.Cancel();
    }

    /// <summary>Clears away what this mission has put into the level.</summary>
    public void StopMissionObjects()
    {
        ToggleAdditionals(false);
        RemoveRivals();
        mControl.Living()?.killFire();
        if (mobileCarController != null)
            mobileCarController!.deadCar = false;
    }
}
