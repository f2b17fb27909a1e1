using System.Collections;

namespace Vostrane.Game;

/// <summary>A level's missions together: which of them runs, and how the player's vehicle fares in it. Levels without missions have none.</summary>
public partial class MissionController : BaseComponent, IRun
{
    public Mission[] missionslist { get; private set; } = [];

    /// <summary>A mission runs and keeps others from starting.</summary>
    public bool restrictMissionStarts
    {
        get => Session.Current.missionRuns;
        set => Session.Current.missionRuns = value;
    }

    /// <summary>The mission whose marker the player stands in, or which he drives.</summary>
    public Mission? activatedMission { get; private set; }

    /// <summary>Keeps in mind which mission would be started, or is driven; null once it is over.</summary>
    public void Choose(Mission? mission) => activatedMission = mission;

    /// <summary>The mission started or won last.</summary>
    public Mission? lastMission;

    /// <summary>Beeps and cheers.</summary>
    public SoundManager? soundManager { get; private set; }

    /// <summary>The place where the level shows the list of its missions.</summary>
    GameObject? MissionInfoHalo;

    /// <summary>The loaded level's controller.</summary>
    public static MissionController? Current { get; private set; }

    /// <summary>The state of the running mission; null without one.</summary>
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
        // A running countdown would go on showing its number in the menu.
        Countdown.Cancel();
        restrictMissionStarts = false;
    }

    /// <summary>Begins the chosen mission and hides all others.</summary>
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

    /// <summary>Takes over the new vehicle when the player has changed to another.</summary>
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
    /// Fails the active mission because the player went back to the start. People who wait for help don't mind.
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

    /// <summary>Shows all markers again.</summary>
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

    /// <summary>Hides the markers of races and derbies, since rooms have no rivals.</summary>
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
