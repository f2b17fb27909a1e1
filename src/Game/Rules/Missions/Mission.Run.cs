using System.Collections;

namespace Vostrane.Game;

/// <summary>Starting the mission: from placing the vehicle to the end of the countdown.</summary>
public partial class Mission
{
    Routine? waiter;

    /// <summary>How far, from 0 to 1, the throttle must be pressed to start a mission that waits for it.</summary>
    internal const float Pressed = 0.3f;

    /// <summary>Whether the countdown begins only when the player gives gas, so that nobody is surprised by it.</summary>
    private protected virtual bool StartsByThrottle => false;

    /// <summary>Called when the vehicle stands ready. Story missions override it, so that their character can say something.</summary>
    private protected virtual void Encourage() { }

    /// <summary>Whether the vehicle stands ready now, and the countdown waits for the player to give gas.</summary>
    public bool AwaitsThrottle { get; private set; }

    /// <summary>
    /// Counter that changes whenever the mission starts or ends. Delayed actions compare it, so that those of an earlier
    /// drive don't affect the present one.
    /// </summary>
    int run;

    /// <summary>Starts this mission. Menus call <see cref="MissionController.startActiveMission"/> instead.</summary>
    public virtual void StartMission()
    {
        // Missions with rivals always take place by day.
        if (Kind.HasRivals)
            StartGame
                .Current.Living()
                ?.ShowWhile(
                    night: false,
                    static () =>
                        MissionController.Current
                            is {
                                restrictMissionStarts: true,
                                activatedMission.Kind.HasRivals: true
                            }
                );
        else if (IsByNight)
            StartGame
                .Current.Living()
                ?.ShowWhile(
                    night: true,
                    () => hasExtras || IsLastShow && mControl.Living()?.lastMission == this
                );
        if (Kind.IsRace)
            musicManager.Living()?.StartRaceMusic();
        else
            musicManager.Living()?.StartMissionMusic();
        EnableDerbyAllowed(!Kind.HasWay);
        Results.ReportStart();
        derbyFinished = false;
        StopMissionObjects();
        EndStartWait();
        bool refused = mControl!.restrictMissionStarts || IsSpent;
        // The player may have changed his vehicle since the mission was set up.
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
        // An earlier drive may have been left before its end was over.
        failGraceHappening = waitingToFailMission = waitingToEndDerby = false;
        CrateManager.Current.Living()?.DespawnCrates();
        (playerKills, passed, timer, PaidForPlace) = (0, 0, Limit, 0);
        Trouble = new Trouble();
        putBackAt = float.MinValue;
        WinchesLoosened?.Invoke();
        MissionStart!.Radius = ActiveRadius;
        VehicleInfo vehicle = tPlayer!.Get<VehicleInfo>()!;
        vehicle.forcePosAfterSpawn = false;
        PlaceVehicle(vehicle.myBody!);
        mobileCarController!.LoseControl(false);
        mControl!.BeginRun(this);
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

    /// <summary>
    /// A run whose marker stands at most this many metres beside its route starts on the route. The way from the marker to
    /// the road may lead past a house.
    /// </summary>
    const float BesideRoute = 12;

    /// <summary>Where the player's vehicle starts.</summary>
    Vector3 StartingPlace =>
        Kind == MissionKind.Run
        && Way.Length > 0
        && Way.At(Way.Nearest(Position, 0)) is var place
        && Flat(place - Position).Length() < BesideRoute
            ? place
            : Position;

    /// <summary>Puts the player's vehicle at the mission's start, and keeps it from moving until it has settled.</summary>
    void PlaceVehicle(RigidBody body)
    {
        body.Kinematic = true;
        tPlayer!.Position = StartingPlace;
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

    /// <summary>
    /// Raised to set the drivetrain switches on the driving screen. First value: whether the differentials are locked;
    /// second: whether high range is engaged.
    /// </summary>
    public static event Action<bool, bool>? DriveChosen;

    /// <summary>Raised when all winches must release their ropes.</summary>
    public static event Action? WinchesLoosened;

    /// <summary>Locks the differentials for crawls, and engages high range for all other missions.</summary>
    void SetUpDrive() =>
        DriveChosen?.Invoke(Kind.IsSlow, !Kind.IsSlow || Session.Current.ftueActive);

    /// <summary>
    /// Holds the vehicle until "GO!". Even if the start is cancelled, the vehicle is released and the screen restored.
    /// </summary>
    IEnumerator StartWait()
    {
        RigidBody body = tPlayer!.Get<RigidBody>()!;
        try
        {
            Notices.Current?.Block(true);
            mayRecover = false;
            drivetrain!.Gearbox.Engage(2);
            drivetrain.StopWheels(true);
            body.MaxAngularVelocity = 0.05f;
            mobileCarController!.HoldAtStart(true);
            yield return Wait.RealSeconds(2);
            if (!Session.Current.ftueActive)
                yield return Wait.Seconds(2);
            while (RivalsAreComing)
                yield return null;
            Notices.Current?.Block(false);
            while (Session.Current.ftueActive && Session.Current.ftueMissionPause)
                yield return null;
            AwaitsThrottle = StartsByThrottle;
            if (AwaitsThrottle)
            {
                // The screen needs a frame to show the keys, and the message has to stand clear of them.
                yield return null;
                Encourage();
            }
            while (AwaitsThrottle)
            {
                AwaitsThrottle = mobileCarController!.throttleInput < Pressed;
                yield return null;
            }
            yield return Countdown.Run(this, mControl!.soundManager);
            StopMissionCountdown();
            ReleaseRivals();
            if (Kind.HasClock)
                missionCountdownCoroutine = StartRoutine(MissionCountdown(Limit));
        }
        finally
        {
            AwaitsThrottle = false;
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
            mobileCarController!.HoldAtStart(false);
    }

    /// <summary>Cancels a start while its countdown is still running.</summary>
    void EndStartWait()
    {
        StopRoutine(waiter);
        waiter = null;
        mayRecover = true;
        Countdown.Cancel();
    }

    /// <summary>
    /// Removes what this mission has added to the level, such as objects and rivals, and puts out the fire of the player's
    /// vehicle.
    /// </summary>
    public void StopMissionObjects()
    {
        ToggleAdditionals(false);
        RemoveRivals();
        mControl.Living()?.killFire();
        if (mobileCarController != null)
            mobileCarController!.LoseControl(false);
    }
}
