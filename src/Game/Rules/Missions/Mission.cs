using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A mission in a level: a run through checkpoints, a crawl, a race or a derby. The component is on the mission's marker. The
/// marker's parent object holds everything that belongs to the mission, and is itself a child of the mission controller.
/// </summary>
public partial class Mission : BaseComponent
{
    public MissionKind Kind { get; set; } = MissionKind.Run;

    /// <summary>The mission's number in the level. Runs count from 1, crawls from 11, races and derbies from 1 each.</summary>
    public int missionIndex;

    /// <summary>
    /// Key of the mission's record in the save, made of the level and the mission's name, such as "Forest_WestFord".
    /// </summary>
    public string missionName { get; private set; } = "";

    /// <summary>Points for reaching the end, or for winning a race or derby.</summary>
    public int missionReward = 1000;

    /// <summary>Whether the mission can be won only once.</summary>
    public bool singleUse;

    /// <summary>True if the mission can be won only once, and has been won.</summary>
    internal bool IsSpent => singleUse && Record.isSpent;

    /// <summary>The player's best results in the mission.</summary>
    internal MissionRecord Record => NativeManager.playerData3.Progress.Of(missionName);

    /// <summary>The time limit in seconds. Races have none.</summary>
    public int timeLimit = 120;

    /// <summary>The time limit for monster trucks; 0 if it follows from the usual one.</summary>
    int monsterLimit;

    /// <summary>Whether the player is advised to fit snow tyres.</summary>
    internal bool WantsSnowTyres { get; private set; }

    /// <summary>Whether a run's target can be reached with a truck as it is bought.</summary>
    internal bool IsForStock { get; private set; }

    /// <summary>The time limit in seconds for the vehicle that the player drives now.</summary>
    internal virtual int Limit => Kind.LimitOf(timeLimit, monsterLimit);

    /// <summary>Time in seconds in which the player must finish the mission to get a bonus.</summary>
    public int targetTime;

    /// <summary>
    /// Seconds that were left on the mission's clock when it last counted down. Unlike <see cref="timer"/>, it isn't set to
    /// the full time limit at the start.
    /// </summary>
    public int timeLeft { get; private set; }

    /// <summary>
    /// Whether the player must drive through all waypoints of a race in order. If he takes a short cut, his progress isn't
    /// counted until he drives through the part that he left out.
    /// </summary>
    public bool strictPlayerCheckpoints { get; set; }

    public int aiOpponents = 3;

    /// <summary>Number of laps of a circuit. Sprints have none.</summary>
    public int circuitLapCount;

    /// <summary>Number of laps to drive; 0 in a sprint. In the tutorial for new players, every course is a sprint.</summary>
    public int Laps => circuitLapCount > 1 && !Session.Current.ftueActive ? circuitLapCount : 0;

    /// <summary>Whether the course is a circuit, whose laps end at the mission's marker.</summary>
    public bool IsCircuit => Laps > 0;

    /// <summary>Skill of the rivals, 0 to 5. For -1 the level's default is used.</summary>
    public int missionAiLevel = -1;

    /// <summary>The rivals' course.</summary>
    public AIWaypoints? aiWP { get; private set; }

    /// <summary>
    /// True once the mission is ready to be started: it has been set up, and has found the player's vehicle. Despite the
    /// name, it may not have begun.
    /// </summary>
    public bool started;

    /// <summary>Number of vehicles that the player has destroyed in this mission.</summary>
    public int playerKills { get; private set; }

    public void CountKills(int kills) => playerKills = kills;

    /// <summary>True if realistic damage has been switched on during the whole mission, which earns a bonus.</summary>
    public bool eligibleforDamageBonus { get; private set; }

    public MissionController? mControl { get; private set; }
    public GameObject? tPlayer { get; private set; }

    /// <summary>Handles the mission's rewards and records.</summary>
    internal MissionResults Results => field ??= new(this);

    MusicManager? musicManager;
    public MissionSelectionManager? missionSelectionManager { get; private set; }

    public MobileCarController? mobileCarController { get; private set; }
    Drivetrain? drivetrain;
    CarDynamics? carDynamics;

    /// <summary>Memory in megabytes below which the number of rivals is limited to <see cref="SmallField"/>.</summary>
    const int MemoryForLargeFields = 1300;
    const int SmallField = 3;

    /// <summary>Whether this mission is being driven now.</summary>
    bool IsRunning =>
        mControl is { restrictMissionStarts: true } control && control.activatedMission == this;

    /// <summary>Whether this mission is being driven now, and its countdown is over.</summary>
    internal bool IsUnderWay => IsRunning && mobileCarController is { waitToStart: false };

    protected override void OnCreated() => RefreshName();

    /// <summary>Takes the mission's number, rewards, times and other values from its definition.</summary>
    internal void Take(SerializedMissionInfo info)
    {
        (missionIndex, missionReward) = (info.missionIndex, info.missionReward);
        (timeLimit, targetTime) = (info.timeLimit, info.targetTime);
        (monsterLimit, WantsSnowTyres) = (info.monsterLimit, info.wantsSnowTyres);
        IsForStock = info.isForStock;
        (missionAiLevel, circuitLapCount) = (info.aiLevel, info.laps);
        aiOpponents = HasRoomForLargeFields
            ? info.aiOpponents
            : Math.Clamp(info.aiOpponents, 0, SmallField);
    }

    static bool HasRoomForLargeFields =>
        GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20 >= MemoryForLargeFields;

    public void RefreshName()
    {
        // Asks for the level of this object's own scene. While that scene is still being built, the game names the previous
        // level as the current one.
        LevelId level = LevelList.Of(Object.Scene.BuildIndex).Id;
        missionName = PlayerProgress.KeyOf(level.RecordKey, Object.Parent!.Name);
    }

    protected override void OnFirstFrame() => StartRoutine(MakeReady());

    IEnumerator MakeReady()
    {
        GameStateManager.Releaser += Release;
        mControl = GetInParents<MissionController>();
        // Waits for a random time, so that the markers of a level aren't all set up in the same frame. A mission that the
        // player has already chosen is set up at once.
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

    /// <summary>
    /// Called once the mission is set up and the player's vehicle exists. Story missions override it, to find out their price
    /// and whether they are on offer now.
    /// </summary>
    private protected virtual void BeReady()
    {
        // The sign was written before anybody knew with what the player would come.
        if (Limit != timeLimit)
            MissionTextScript.Living()?.SetMissionText(new MissionOffer(this));
    }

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
