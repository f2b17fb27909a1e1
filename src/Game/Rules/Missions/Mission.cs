using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A mission in a level: a timed run through checkpoints, a crawl, a race or a derby. It sits on its marker; the
/// marker's parent holds all that belongs to it, and that one's parent is the controller's.
/// </summary>
public partial class Mission : BaseComponent
{
    public MissionKind Kind { get; set; } = MissionKind.Run;

    /// <summary>The mission's number in the level: runs from 1, crawls from 11, races and derbies each by themselves.</summary>
    public int missionIndex;

    /// <summary>The key of the mission's record, made from the scene and the name of the marker's parent.</summary>
    public string missionName { get; private set; } = "";

    /// <summary>Points for getting there, or for winning a race or derby.</summary>
    public int missionReward = 1000;

    /// <summary>The mission can be won only once.</summary>
    public bool singleUse;

    /// <summary>The mission can be won only once, and was.</summary>
    internal bool IsSpent => singleUse && Record.isSpent;

    /// <summary>The player's best results in the mission.</summary>
    internal MissionRecord Record => NativeManager.playerData3.Progress.Of(missionName);

    /// <summary>The time limit in seconds. Races have none.</summary>
    public int timeLimit = 120;

    /// <summary>Seconds to beat for a bonus.</summary>
    public int targetTime;

    /// <summary>Seconds left, as the driving screen shows them.</summary>
    public int timeLeft { get; private set; }

    /// <summary>The player must pass all waypoints of a race in order; cutting the course costs him places.</summary>
    public bool strictPlayerCheckpoints { get; set; }

    public int aiOpponents = 3;

    /// <summary>Rounds of a circuit; a sprint has none.</summary>
    public int circuitLapCount;

    /// <summary>Rounds to drive; 0 in a sprint. Newcomers drive every course as one.</summary>
    public int Laps => circuitLapCount > 1 && !Session.Current.ftueActive ? circuitLapCount : 0;

    /// <summary>The marker closes each round.</summary>
    public bool IsCircuit => Laps > 0;

    /// <summary>The rivals' skill, 0 to 5; -1 leaves it to the level.</summary>
    public int missionAiLevel = -1;

    /// <summary>The rivals' course.</summary>
    public AIWaypoints? aiWP { get; private set; }
    public int catchUpIntensity { get; private set; } = 2;

    /// <summary>Metres from the marker over all checkpoints.</summary>
    public float missionDistance { get; private set; }

    /// <summary>The mission is ready, and so is the player's vehicle.</summary>
    public bool started;

    /// <summary>Vehicles that the player destroyed in this run.</summary>
    public int playerKills;

    /// <summary>The whole run is driven with realistic damage.</summary>
    public bool eligibleforDamageBonus { get; private set; }

    public MissionController? mControl { get; private set; }
    public GameObject? tPlayer { get; private set; }

    /// <summary>Rewards and records of the mission's runs.</summary>
    internal MissionResults Results => field ??= new(this);

    MusicManager? musicManager;
    public MissionSelectionManager? missionSelectionManager { get; private set; }

    public MobileCarController? mobileCarController { get; private set; }
    Drivetrain? drivetrain;
    CarDynamics? carDynamics;

    /// <summary>Megabytes below which a field of rivals is kept small.</summary>
    const int MemoryForLargeFields = 1300;
    const int SmallField = 3;

    /// <summary>Whether this mission is being driven now.</summary>
    bool IsRunning =>
        mControl is { restrictMissionStarts: true } control && control.activatedMission == this;

    protected override void OnCreated()
    {
        CalculateDistance();
        RefreshName();
    }

    /// <summary>Reads the mission's figures from its definition.</summary>
    internal void Take(SerializedMissionInfo info)
    {
        (missionIndex, missionReward) = (info.missionIndex, info.missionReward);
        (timeLimit, targetTime) = (info.timeLimit, info.targetTime);
        (missionAiLevel, circuitLapCount) = (info.aiLevel, info.laps);
        aiOpponents = HasRoomForLargeFields
            ? info.aiOpponents
            : Math.Clamp(info.aiOpponents, 0, SmallField);
    }

    static bool HasRoomForLargeFields =>
        GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 >= MemoryForLargeFields;

    public void RefreshName()
    {
        // The level is still being built, so it isn't the current one yet.
        LevelId level = LevelList.Of(Object.Scene.BuildIndex).Id;
        missionName = PlayerProgress.KeyOf(level.RecordKey, Object.Parent!.Name);
    }

    protected override void OnFirstFrame() => StartRoutine(MakeReady());

    IEnumerator MakeReady()
    {
        GameStateManager.Releaser += Release;
        mControl = GetInParents<MissionController>();
        // Markers don't all get ready in the same frame, but a chosen mission does so at once.
        if (mControl != null && mControl!.activatedMission != this)
            yield return Wait.Seconds(Chance.Effects.Range(0f, 1.5f));
        aiWP = GetInChildren<AIWaypoints>();
        musicManager = GameObject.FindByName("MusicManager")?.Get<MusicManager>();
        missionSelectionManager = GameObject.FindFirst<MissionSelectionManager>(true);
        RefreshName();
        MissionStart = Get<CapsuleCollider>();
        MakeLabel();
        ReadyMarker();
        while (!started)
        {
            if (PlayerVehicle.Object is { } vehicle)
                TakeVehicle(vehicle);
            else
                yield return Wait.Seconds(0.2f);
        }
        BeReady();
    }

    /// <summary>Called when all links are made and the player's vehicle is there.</summary>
    private protected virtual void BeReady() { }

    private protected void TakeVehicle(GameObject vehicle)
    {
        tPlayer = vehicle;
        drivetrain = vehicle.Get<Drivetrain>();
        mobileCarController = vehicle.Get<MobileCarController>();
        carDynamics = vehicle.Get<CarDynamics>();
        started = true;
    }

    void Release()
    {
        GameStateManager.Releaser -= Release;
        drivetrain = null;
        tPlayer = null;
        musicManager = null;
        missionSelectionManager = null;
    }

    protected override void OnDestroyed() => Release();
}
