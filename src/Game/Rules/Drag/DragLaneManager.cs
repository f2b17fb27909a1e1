using System.Collections;

namespace Vostrane.Game;

/// <summary>A lane of a drag strip: its lights, and the run from the stage beam to the finish.</summary>
public sealed partial class DragLaneManager : Component, IObserved
{
    /// <summary>Seconds between two ambers, and after which a run is over without a finish.</summary>
    const float Beat = 0.5f;
    const float LongestRun = 45;

    /// <summary>Seconds after which a run over the mile ends without a finish: many trucks need a minute for it.</summary>
    const float LongestMile = 120;

    /// <summary>Seconds that a result stays on the boards.</summary>
    const float ResultTime = 30;

    /// <summary>Seconds for which the red lamp of a false start shines before the lane is free for another try.</summary>
    const float Penalty = 3;

    /// <summary>The share of a pedal's travel from which on it holds the vehicle on the beam.</summary>
    const float Held = 0.99f;

    public DragStripManager? myManager;
    NetworkView? networkView;

    // Beams that a wheel stands in, as of the last physics step.
    public bool preStaged;
    public bool staged;
    public bool busy;

    /// <summary>The lane's side: "left" or "right".</summary>
    string laneSideName = "";

    /// <summary>Fast runs are entered in the account's leaderboards.</summary>
    bool ranked = true;

    bool preOn;
    bool stageOn;
    bool queuedFalseStart;

    /// <summary>The launch of this run was noticed.</summary>
    public bool firedStartMessage { get; private set; }

    /// <summary>The strip starts both lanes together.</summary>
    public bool forced;

    /// <summary>True while no start lights are running, so that a race may begin.</summary>
    public bool startAllowed { get; private set; } = true;

    /// <summary>Seconds since the vehicle left the stage beam.</summary>
    public float raceTimer { get; private set; }
    public bool raceOn;

    // Game time: of green, and of the moment when the vehicle left the stage beam.
    double startTime;
    double offStageTime;

    /// <summary>Seconds since green, and from green to the launch; below 0 after a false start.</summary>
    public double timer;
    public double reactionTimer { get; private set; }

    /// <summary>A result is shown.</summary>
    bool graceOn;

    /// <summary>The player's own run; always so outside rooms.</summary>
    public bool myLane;

    /// <summary>The vehicle that uses the lane.</summary>
    public VehicleInfo? sender;

    /// <summary>The run's time as its driver sends it.</summary>
    float receivedTime;

    Routine? run;
    Routine? grace;
    Drivetrain? held;
    bool sprayed;

    internal bool IsTaken => preStaged || staged;

    string StripName => Object.Parent!.Name;

    protected override void OnFirstFrame()
    {
        networkView = Get<NetworkView>();
        networkView.Living()?.ObservedComponents.Add(this);
        myLane = !MultiplayerManager.InRoom;
        laneSideName = Name.Contains("Left") ? "left" : "right";
        ranked &= LevelList.Current.IsRanked;
        ResetLights();
    }

    protected override void OnDestroyed() => LetGo();

    protected override void OnFrame()
    {
        // After a false start the driver may come back to the beam at once.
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
        if (MultiplayerManager.InRoom)
            TakeOver();
    }

    /// <summary>Holds the vehicle on the stage beam while its brake is pressed, so that it can't creep off.</summary>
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

    /// <summary>The position of the brake pedal. Near a stop an automatic gearbox takes it for the wish to reverse, and swaps the pedals.</summary>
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
        ReportLaunch();
    }

    /// <summary>Runs the lights after some seconds; below 0 it is luck how many.</summary>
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
        float longest = Kind.Metres > 1000 ? LongestMile : LongestRun;
        while (raceOn && raceTimer < longest)
        {
            timer = Clock.Time - startTime;
            raceTimer = myLane ? (float)(timer - reactionTimer) : receivedTime;
            ShowTimes(FormatTime(raceTimer));
            if (!sprayed && sender.Living()?.drivetrain is { Engine.nitrousMult: > 1.01f })
                Show(Blue, sprayed = true, blue);
            yield return null;
        }
        // Runs that ended before the finish have no time.
        if (raceTimer < longest)
            Finish();
        else
            ShowTimes(FormatTime(-1));
        (queuedFalseStart, graceOn, raceOn) = (false, true, false);
        grace = StartRoutine(GraceAfterRace());
    }

    IEnumerator GraceAfterRace()
    {
        yield return Wait.Seconds(ResultTime);
        grace = null;
        ResetLights();
    }

    /// <summary>Ends the last run and resets the lights for the next one.</summary>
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

    /// <summary>Sends the run's time and the vehicle's place to the room.</summary>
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
        receivedTime = stream.Receive(receivedTime);
        staged = stream.Receive(staged);
        preStaged = stream.Receive(preStaged);
        forced = stream.Receive(forced);
        raceOn = stream.Receive(raceOn);
    }

    /// <summary>Makes this player the owner of the lane's network state while he drives in it.</summary>
    void TakeOver()
    {
        MultiplayerManager room = MultiplayerManager.instance;
        if (
            myLane
            && networkView != null
            && room.registeredSender is { networkView: { } own }
            && own != null
            && networkView!.owner != own.owner
        )
            networkView.owner = own.owner;
    }
}
