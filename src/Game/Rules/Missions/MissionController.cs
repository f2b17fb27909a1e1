using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Manages all missions of a level: which one is running, and the damage to the player's vehicle in it. Levels without
/// missions have no controller.
/// </summary>
public partial class MissionController : BaseComponent, IRun
{
    public Mission[] missionslist { get; private set; } = [];

    /// <summary>Whether a mission is running, so that no other can start.</summary>
    public bool restrictMissionStarts
    {
        get => Session.Current.missionRuns;
        private set => Session.Current.missionRuns = value;
    }

    /// <summary>The mission in whose marker the player is, or which he is driving.</summary>
    public Mission? activatedMission { get; private set; }

    /// <summary>Sets the mission that will be started, or is being driven; null once it is over.</summary>
    public void Choose(Mission? mission) => activatedMission = mission;

    /// <summary>Marks a mission as running, and gives the player's vehicle its full hit points.</summary>
    public void BeginRun(Mission mission)
    {
        restrictMissionStarts = true;
        activatedMission = lastMission = mission;
        hitPoints = maxHp = mission.Kind.HitPoints(mission);
        begun = Clock.Time;
        MissionSelectionManager.NoteDriven(mission);
    }

    /// <summary>Game time in seconds at which the last mission began.</summary>
    double begun;

    /// <summary>Seconds of the running mission that the player loses if he starts it again.</summary>
    public double Driven => Clock.Time - begun;

    /// <summary>Marks the running mission as ended, so that others can start.</summary>
    public void EndRun() => restrictMissionStarts = false;

    /// <summary>The last mission that was driven, even if it has ended. The player can start it again.</summary>
    public Mission? lastMission { get; private set; }

    /// <summary>Plays the sounds of missions, such as the countdown and the crowd.</summary>
    public SoundManager? soundManager { get; private set; }

    /// <summary>Marker in the level that shows the list of the level's missions to a player who drives into it.</summary>
    GameObject? MissionInfoHalo;

    /// <summary>The controller of the loaded level.</summary>
    public static MissionController? Current { get; private set; }

    /// <summary>State of the running mission, or null if none is running.</summary>
    internal MissionStatus? Status =>
        restrictMissionStarts && activatedMission != null ? activatedMission!.Status : null;

    bool IRun.IsChosen => activatedMission != null;

    bool IRun.IsCrawl => activatedMission is { Kind.IsSlow: true };

    bool IRun.IsDerby => activatedMission is { Kind.HasWay: false };

    protected override void OnCreated()
    {
        PlayerVehicle.Run = Current = this;
        PlayerVehicle.Restarted += FailByRestart;
    }

    protected override void OnFirstFrame()
    {
        GameStateManager.Releaser += Release;
        missionslist = [.. Object.GetAllInChildren<Mission>()];
        MissionInfoHalo = GameObject.FindByName("MissionInfo");
        soundManager = GameObject.FindByName("SoundManager")?.Get<SoundManager>();
        StartRoutine(FindVehicle());
    }

    IEnumerator FindVehicle()
    {
        while (PlayerVehicle.Object == null)
            yield return Wait.Seconds(0.2f);
        TakeVehicle(PlayerVehicle.Object!);
        yield return Wait.Seconds(3);
        if (MultiplayerManager.InRoom)
            HideHalosForMultiplayer();
    }

    void Release()
    {
        Log.Info("MissionController releasing");
        GameStateManager.Releaser -= Release;
        (selCar, engineG) = (null, null);
    }

    protected override void OnDestroyed()
    {
        GameStateManager.Releaser -= Release;
        PlayerVehicle.Restarted -= FailByRestart;
        if (!ReferenceEquals(Current, this))
            return;
        PlayerVehicle.Run = Current = null;
        // Stops a countdown that is still running when the player leaves the level, or it would go on in the menu.
        Countdown.Cancel();
        restrictMissionStarts = false;
    }

    /// <summary>Starts the chosen mission, and hides the markers of all missions.</summary>
    public void startActiveMission()
    {
        foreach (Mission mission in missionslist)
        {
            mission.DisableHalo();
            mission.Enabled = false;
        }
        ShowMissionInfo(false);
        if (activatedMission == null)
            return;
        FollowPlayer();
        PlayerVehicle.Driver.Living()?.ReleaseBrakes();
        activatedMission!.Enabled = true;
        activatedMission.StartMission();
        StartRoutine(DamageDelay());
    }

    /// <summary>If the player has changed to another vehicle, the missions use that one from now on.</summary>
    internal void FollowPlayer()
    {
        if (PlayerVehicle.Object is { } vehicle && vehicle != selCar)
            TakeVehicle(vehicle);
    }

    void ShowMissionInfo(bool show)
    {
        if (MissionInfoHalo == null)
            return;
        if (MissionInfoHalo!.Get<MeshRenderer>() is { } mesh)
            mesh.Visible = show;
        if (MissionInfoHalo.Get<Collider>() is { } trigger)
            trigger.Enabled = show;
    }

    /// <summary>
    /// Fails the running mission because the player returned his vehicle to the start of the level. Story missions continue.
    /// </summary>
    public void failActiveMission()
    {
        if (activatedMission != null && activatedMission is not SpecialMission)
            activatedMission!.FailMission(Mission.Restarted);
    }

    void FailByRestart(float metres)
    {
        if (restrictMissionStarts)
            failActiveMission();
    }

    public Vector3? WayFrom(Vector3 place) =>
        restrictMissionStarts
        && activatedMission is { Kind.HasWay: true, nextMissionObjective: not null } mission
            ? mission.AheadOf(place)
            : null;

    public Vector3? WayBack =>
        restrictMissionStarts
        && activatedMission is { Kind.HasWay: true, nextMissionObjective: not null } mission
            ? mission.WayBack
            : null;

    public IEnumerable<Vector3> WayBehind =>
        restrictMissionStarts
        && activatedMission is { Kind.HasWay: true, nextMissionObjective: not null } mission
            ? mission.WayBehind
            : [];

    public bool MayStandAt(Vector3 place) =>
        !restrictMissionStarts || DerbyAllowedArea.Current.Living()?.HasRoomAt(place) != false;

    public bool IsAstray(Vector3 place) =>
        restrictMissionStarts && activatedMission.Living()?.IsAstray(place) == true;

    public float SpeedAt(Vector3 place) =>
        restrictMissionStarts && activatedMission is { } mission ? mission.SpeedAt(place) : 0;

    /// <summary>Shows the markers of all missions again.</summary>
    public void resetHalos()
    {
        ShowMissionInfo(!MultiplayerManager.InRoom);
        foreach (Mission mission in missionslist)
        {
            mission.Enabled = true;
            mission.EnableHalo();
            mission.RefreshInteractable();
        }
    }

    /// <summary>Hides the markers of races and derbies, because there are no rivals in multiplayer rooms.</summary>
    void HideHalosForMultiplayer()
    {
        foreach (Mission mission in missionslist)
            if (mission.Kind.HasRivals)
            {
                mission.DisableHalo();
                mission.Enabled = false;
                mission.Object.Active = false;
                ShowMissionInfo(false);
            }
    }
}
