using System.Collections;

namespace Vostrane.Game;

/// <summary>The clock of a run, and the ways it ends.</summary>
public partial class Mission
{
    /// <summary>Reasons passed to <see cref="FailMission"/>.</summary>
    public const int OutOfTime = 1;
    const int Wrecked = 2;
    public const int Restarted = 3;

    /// <summary>The run was cancelled; no result is shown.</summary>
    public const int Cancelled = 4;

    /// <summary>Reason for failing: a rival has won a mission that the player had to win.</summary>
    const int Beaten = 5;

    /// <summary>Whether the mission counts as done only in first place.</summary>
    private protected virtual bool MustBeWon => false;

    /// <summary>The countdown's seconds.</summary>
    public int timer;
    Routine? missionCountdownCoroutine;
    public bool failGraceHappening { get; private set; }
    bool waitingToFailMission;
    bool waitingToEndDerby;
    public bool derbyFinished { get; private set; }
    public bool derbyOutOfTime { get; private set; }
    int derbyEndTimeLeft;

    // Counts the mission's time down; a moment's grace follows its end.
    IEnumerator MissionCountdown(int time)
    {
        for (timer = time; timer > 0; )
        {
            yield return Wait.Seconds(1);
            timeLeft = --timer;
        }
        StartRoutine(FailGrace());
    }

    void StopMissionCountdown()
    {
        StopRoutine(missionCountdownCoroutine);
        missionCountdownCoroutine = null;
    }

    /// <summary>Waits a moment after the clock runs out, so that a player just before the finish can still arrive.</summary>
    IEnumerator FailGrace()
    {
        if (failGraceHappening)
            yield break;
        int mine = run;
        (failGraceHappening, derbyOutOfTime) = (true, false);
        yield return Wait.Seconds(2.5f);
        failGraceHappening = false;
        if (run != mine || waitingToFailMission || waitingToEndDerby)
            yield break;
        Log.Info("Out of time, calling fail");
        Kind.RunOutOfTime(this);
    }

    /// <summary>Ends a derby when its time is over: the vehicle with most kills wins.</summary>
    internal void EndDerbyByTime()
    {
        derbyOutOfTime = derbyFinished = true;
        EndMission(derbyEndTimeLeft);
    }

    /// <summary>Fails the run because the player's vehicle is wrecked.</summary>
    internal void FailAsWreck() => StartRoutine(WaitToFailMission(Wrecked));

    /// <summary>Lets the player see his wreck burn for a while, then fails the run.</summary>
    IEnumerator WaitToFailMission(int reason)
    {
        if (waitingToFailMission || waitingToEndDerby)
            yield break;
        int mine = run;
        waitingToFailMission = true;
        mobileCarController!.deadCar = true;
        LoseWheel();
        yield return Wait.Seconds(5);
        waitingToFailMission = false;
        if (run == mine)
            FailMission(reason);
    }

    /// <summary>Ends a derby when the player or all of his rivals are out.</summary>
    public void EndDerby()
    {
        derbyEndTimeLeft = timeLeft;
        StartRoutine(WaitToEndDerby());
    }

    IEnumerator WaitToEndDerby()
    {
        if (waitingToEndDerby || derbyFinished)
            yield break;
        int mine = run;
        waitingToEndDerby = derbyFinished = true;
        if (mControl!.hitPoints < 1)
        {
            aiCarCol.Living()?.PlayerIsOut();
            LoseWheel();
        }
        yield return Wait.Seconds(3);
        waitingToEndDerby = false;
        if (run != mine)
            yield break;
        EndMission(derbyEndTimeLeft);
        mControl.soundManager.Living()?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionLarge);
        EnableDerbyAllowed(false);
    }

    void LoseWheel()
    {
        Wheel[] wheels = tPlayer!.Get<Axles>()!.allWheels;
        wheels[Chance.Game.Range(0, Math.Min(4, wheels.Length))].Health.BreakWheel(true, true);
    }

    /// <summary>Ends the run as lost, for one of the reasons above.</summary>
    public virtual void FailMission(int reason)
    {
        LeaveRun();
        EnableDerbyAllowed(false);
        if (mobileCarController != null)
            mobileCarController!.deadCar = false;
        PlayFinish();
        if (reason != Cancelled)
            Results.TellFailure(reason);
        Log.Info($"{missionName} FAILED because of reason # {reason}");
        Results.ReportFail(reason);
    }

    /// <summary>Ends the run as won, with so many seconds left.</summary>
    public void EndMission(int timel)
    {
        int best = Record is { isDone: true } record ? record.timeLeft : -1;
        LetPlayerArrive();
        if (MustBeWon && Results.Standing > 1)
        {
            FailMission(Beaten);
            return;
        }
        LeaveRun();
        mControl!.Choose(null);
        mControl.lastMission = this;
        missionSelectionManager.Living()?.RefreshCompletions();
        Reward(timel, best);
        Banner.Instance.Living()?.IterateAdCounter();
        PlayFinish();
        EnableDerbyAllowed(false);
    }

    private protected virtual void Reward(int timel, int previousBest) =>
        Results.FinishRun(timel, previousBest);

    void PlayFinish() => UISoundManager.Current.Living()?.PlayFinish();

    /// <summary>Cleans up after every run: the marker is back, the screen empty, the vehicle free.</summary>
    void LeaveRun()
    {
        run++;
        EndStartWait();
        StopMissionCountdown();
        GameObject.Destroy(ObjectiveMarker);
        if (waySigns != null)
            GameObject.Destroy(waySigns!.Object);
        if (nextMissionObjective != null)
            ShowMesh(nextMissionObjective!, false);
        HideArrow();
        musicManager.Living()?.StartLevelMusic();
        MissionStart!.Radius = IdleRadius;
        ShowMarker(true);
        ShowSignage(true);
        mControl!.restrictMissionStarts = false;
        CrateManager.Current.Living()?.RespawnCrates();
        mobileCarController.Living()?.ResetControls();
        WinchesLoosened?.Invoke();
    }
}
