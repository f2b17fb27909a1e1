using System.Collections;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Lane of a drag strip: its start lights, and the run from the start line (the stage beam) to the finish.</summary>
public sealed partial class DragLaneManager : Component, IObserved
{
    /// <summary>
    /// Seconds from one amber light to the next. <see cref="LongestRun"/> is the number of seconds after which a run ends
    /// even if the vehicle hasn't reached the finish.
    /// </summary>
    const float Beat = 0.5f;
    const float LongestRun = 45;

    /// <summary>Seconds after which a run over the mile ends without a finish: many trucks need a minute for it.</summary>
    const float LongestMile = 120;

    /// <summary>Seconds that a result stays on the boards.</summary>
    const float ResultTime = 30;

    /// <summary>Seconds for which the red light stays on after a false start, before the driver may try again.</summary>
    const float Penalty = 3;

    /// <summary>Brake pedal position, from 0 to 1, beyond which the vehicle is held on the start line.</summary>
    const float Held = 0.99f;

    /// <summary>
    /// Seconds on the stage beam after which the place is reserved for the waiting vehicle. Others that enter are moved
    /// behind the strip.
    /// </summary>
    const float Reserving = 1;

    public DragStripManager? myManager;

    /// <summary>
    /// The lane's starting place. While a vehicle waits there for the green light, others that drive into it are moved behind
    /// the strip.
    /// </summary>
    public BadBoyDetector start = null!;
    double stagedAt;
    NetworkView? networkView;

    // Whether a wheel was in one of the lane's zones in the last physics step. preStaged: the beam just before the start
    // line; staged: the start line itself; busy: the track from there to the finish.
    public bool preStaged { get; private set; }
    public bool staged { get; private set; }
    public bool busy { get; private set; }

    /// <summary>The lane's side: "left" or "right".</summary>
    string laneSideName = "";

    /// <summary>Whether fast runs are entered in the leaderboards.</summary>
    bool ranked = true;

    bool preOn;
    bool stageOn;
    bool queuedFalseStart;

    /// <summary>
    /// True once the vehicle has left the start line in this run. It keeps the start from being logged and reported to the
    /// other players twice.
    /// </summary>
    public bool firedStartMessage { get; private set; }

    /// <summary>True if the drag strip starts both lanes together; false if this lane starts alone.</summary>
    public bool forced { get; private set; }

    /// <summary>Whether the start lights may begin to count down. False while they are doing so.</summary>
    public bool startAllowed { get; private set; } = true;

    /// <summary>Seconds since the vehicle left the start line.</summary>
    public float raceTimer { get; private set; }
    public bool raceOn { get; private set; }

    // Game time at which the light turned green (startTime), and at which the vehicle left the start line (offStageTime).
    double startTime;
    double offStageTime;

    /// <summary>
    /// timer: seconds since the green light. reactionTimer: seconds from the green light until the vehicle left the start
    /// line, negative after a false start.
    /// </summary>
    public double timer;
    public double reactionTimer { get; private set; }

    /// <summary>True for some seconds after a run, while the lane's board still shows the result.</summary>
    bool graceOn;

    /// <summary>Whether the run is the player's own. Always true outside of multiplayer rooms.</summary>
    public bool myLane { get; private set; }

    /// <summary>
    /// The vehicle that uses the lane: the last one that was detected in the light beam just before the start line.
    /// </summary>
    public VehicleInfo? sender { get; private set; }

    /// <summary>Time of the run in seconds, as sent by the game of the player who drove it.</summary>
    float receivedTime;

    /// <summary>
    /// The vehicle's distance in metres from its start, measured every <see cref="DragRun.Step"/> seconds. The account
    /// service uses it to detect impossible times.
    /// </summary>
    readonly List<float> way = [];
    Vector3 launchPlace;

    Routine? run;
    Routine? grace;
    Drivetrain? held;
    bool sprayed;

    internal bool IsTaken => preStaged || staged;

    string StripName => Object.Parent!.Name;

    /// <summary>Lets the drag strip start this lane together with the other one.</summary>
    internal void StartTogether() => forced = true;

    /// <summary>Notes whether a wheel is in the beam before the start line.</summary>
    internal void SetPreStaged(bool isThere) => preStaged = isThere;

    /// <summary>Notes whether a wheel is on the start line.</summary>
    internal void SetStaged(bool isThere) => staged = isThere;

    /// <summary>Notes whether a vehicle is on the track between the start line and the finish.</summary>
    internal void SetBusy(bool isThere)
    {
        busy = isThere;
        if (isThere)
            onTrackAt = Clock.Time;
    }

    /// <summary>
    /// Seconds for which a vehicle can stand at the start in a room. After that the next one gets the lane. Whoever wants to
    /// race needs much less, as the lights go on by themselves.
    /// </summary>
    const float LongestHeld = 25;

    /// <summary>
    /// Seconds without a wheel on the track after which a race counts as over, whatever the driver's game says.
    /// </summary>
    const float LongestOffTrack = 4;
    double onTrackAt;

    /// <summary>Game time at which the last race began in this game.</summary>
    double racedAt = double.NegativeInfinity;

    float Longest => Kind.Metres > 1000 ? LongestMile : LongestRun;

    bool IsRacing =>
        raceOn && Clock.Time < onTrackAt + LongestOffTrack && Clock.Time < racedAt + Longest;

    /// <summary>Distance in metres from the start beyond which a vehicle has left the lane, unless it races.</summary>
    const float Away = 15;

    /// <summary>Game time at which the vehicle that uses the lane last came to its start.</summary>
    double heldSince;

    /// <summary>
    /// Whether the lane's zones react to a vehicle. In a room, they react only to the one that came first until it has left,
    /// so that nobody can disturb its run.
    /// </summary>
    internal bool Heeds(VehicleInfo? vehicle) =>
        !MultiplayerManager.InRoom
        || sender.Living() is not { } first
        || vehicle == first
        || !IsRacing
            && (
                Clock.Time > heldSince + LongestHeld
                || Vector3.Distance(first.Position, start.Position) > Away
            );

    /// <summary>Gives the lane to the vehicle that has come to the start.</summary>
    internal void TakeIn(VehicleInfo? vehicle)
    {
        bool isNew = vehicle != null && vehicle != sender;
        if (vehicle != null)
            sender = vehicle;
        if (!MultiplayerManager.InRoom || vehicle.Living()?.Get<NetworkView>() is not { } view)
            return;
        if (isNew)
        {
            ResetLights();
            heldSince = Clock.Time;
        }
        myLane = view.IsMine;
        // The lane's times and lights come from the game of the player who drives in it.
        if (networkView != null)
            networkView!.owner = view.owner;
    }

    /// <summary>Marks the run as over. Called when the vehicle has reached the finish.</summary>
    internal void EndRun() => raceOn = false;

    protected override void OnFirstFrame()
    {
        networkView = Get<NetworkView>();
        networkView.Living()?.ObservedComponents.Add(this);
        myLane = !MultiplayerManager.InRoom;
        laneSideName = Name.Contains("Left") ? "left" : "right";
        ranked &= LevelList.Current.IsRanked;
        ResetLights();
        RoomNotice.Doubted += SeesDriver;
    }

    protected override void OnDestroyed()
    {
        RoomNotice.Doubted -= SeesDriver;
        LetGo();
    }

    /// <summary>Whether a notice about a run comes from the player who uses this lane.</summary>
    bool SeesDriver(string notice, VehicleInfo by) =>
        notice != RoomNotice.CrateThere && by == sender;

    protected override void OnFrame()
    {
        // After a false start the driver may line up again once the penalty is over.
        if (preStaged && raceOn && queuedFalseStart && timer > Penalty)
        {
            ResetLights();
            preStaged = true;
        }
        if (preStaged != preOn)
        {
            if (preStaged && (graceOn || raceTimer > 5 || !busy && startAllowed && raceTimer == 0))
            {
                ResetLights();
                preStaged = true;
            }
            preOn = preStaged;
            Show(PreStage, preOn, amber);
        }
        if (staged && !stageOn)
        {
            Show(Stage, stageOn = true, amber);
            if (!raceOn && !graceOn && !forced)
                StartCountDown(-1);
        }
        else if (!staged && stageOn)
        {
            Show(Stage, stageOn = false, amber);
            if (!firedStartMessage)
                Launch();
        }
        HoldOnBeam();
        if (!MultiplayerManager.InRoom)
            return;
        if (!staged)
            stagedAt = Clock.Time;
        if (sender.Living() is { } user && Vector3.Distance(user.Position, start.Position) > Away)
            heldSince = Clock.Time;
        bool waits =
            staged && Clock.Time - stagedAt > Reserving && Clock.Time < heldSince + LongestHeld;
        if (waits != start.Object.Active)
            start.KeepFor(waits ? sender.Living() : null);
    }

    /// <summary>Holds the vehicle on the start line while its brake is pressed, so that it can't creep forward.</summary>
    void HoldOnBeam()
    {
        bool holds =
            staged
            && sender is { } driver
            && driver != null
            && driver.Get<MobileCarController>() is { } hands
            && (PedalOf(hands) > Held || hands.handbrakeInput > Held);
        if (!holds)
        {
            LetGo();
            return;
        }
        held = sender!.drivetrain;
        held!.isHeldOnBeam = held.body!.Kinematic = true;
    }

    /// <summary>
    /// How far the driver presses the brake pedal, from 0 to 1. If an automatic gearbox has engaged reverse, that is the
    /// throttle input, because the two pedals are then swapped.
    /// </summary>
    static float PedalOf(MobileCarController hands) =>
        hands.reverse ? hands.throttleInput : hands.brakeInput;

    void LetGo()
    {
        if (held != null)
            held!.isHeldOnBeam = held.body!.Kinematic = false;
        held = null;
    }

    void Launch()
    {
        offStageTime = Clock.Time;
        reactionTimer = offStageTime - startTime;
        firedStartMessage = true;
        way.Clear();
        launchPlace = sender.Living()?.Position ?? Position;
        ReportLaunch();
    }

    /// <summary>Starts the lights after <c>delay</c> seconds; a negative value means a random delay.</summary>
    public void StartCountDown(float delay)
    {
        if (startAllowed)
            StartRoutine(CountDown(delay));
    }

    IEnumerator CountDown(float delay)
    {
        startAllowed = false;
        if (delay < 0)
            delay = Chance.Effects.Range(1f, 4f);
        startTime = Clock.Time + delay + Ambers.Length * Beat;
        yield return Wait.Seconds(delay);
        foreach (MeshRenderer[] lamp in Ambers)
        {
            Show(lamp, true, amber);
            Beep("beep1");
            yield return Wait.Seconds(Beat);
            Show(lamp, false, amber);
        }
        startTime = Clock.Time;
        if (staged)
            Show(Green, true, green);
        else
        {
            Show(Red, true, red);
            queuedFalseStart = true;
        }
        Beep(staged ? "beep2" : "error");
        startAllowed = true;
        if (!raceOn)
            run = StartRoutine(Race());
    }

    IEnumerator Race()
    {
        StopRoutine(grace);
        (raceOn, startTime, sprayed, raceTimer) = (true, Clock.Time, false, 0);
        racedAt = onTrackAt = Clock.Time;
        float longest = Longest;
        while (raceOn && raceTimer < longest)
        {
            timer = Clock.Time - startTime;
            raceTimer = myLane ? (float)(timer - reactionTimer) : receivedTime;
            NoteWay();
            ShowTimes(FormatTime(raceTimer));
            if (!sprayed && sender.Living()?.drivetrain is { Engine.nitrousMult: > 1.01f })
                Show(Blue, sprayed = true, blue);
            yield return null;
        }
        // If the run was ended because it took too long, the boards show dashes instead of a time.
        if (raceTimer < longest)
            Finish();
        else
            ShowTimes(FormatTime(-1));
        (queuedFalseStart, graceOn, raceOn) = (false, true, false);
        grace = StartRoutine(GraceAfterRace());
    }

    void NoteWay()
    {
        if (firedStartMessage && sender is { } driver && driver != null)
            while (way.Count * DragRun.Step <= raceTimer)
                way.Add(Vector3.Distance(driver.Position, launchPlace));
    }

    IEnumerator GraceAfterRace()
    {
        yield return Wait.Seconds(ResultTime);
        grace = null;
        ResetLights();
    }

    /// <summary>Ends the last run, switches off all start lights, and sets the board back to zero for the next vehicle.</summary>
    void ResetLights()
    {
        StopRoutine(run);
        StopRoutine(grace);
        foreach (MeshRenderer[] lamp in Ambers)
            Show(lamp, false, amber);
        Show(Green, false, green);
        Show(Red, false, red);
        Show(Blue, false, blue);
        ShowTimes(FormatTime(0));
        graceOn = raceOn = staged = preStaged = firedStartMessage = forced = false;
        queuedFalseStart = false;
        raceTimer = 0;
        myLane = !MultiplayerManager.InRoom;
        (reactionTimer, timer, startTime) = (0, 0, Clock.Time);
    }

    /// <summary>Sends the run's time and the state of the lane's light beams to the other players, or receives them.</summary>
    public void Serialize(RoomStream stream)
    {
        if (stream.IsWriting)
        {
            stream.Send(raceTimer);
            stream.Send(staged);
            stream.Send(preStaged);
            stream.Send(forced);
            stream.Send(raceOn);
            return;
        }
        if (sender == null)
            return;
        receivedTime = stream.Receive(receivedTime);
        staged = stream.Receive(staged);
        preStaged = stream.Receive(preStaged);
        forced = stream.Receive(forced);
        raceOn = stream.Receive(raceOn);
    }
}
