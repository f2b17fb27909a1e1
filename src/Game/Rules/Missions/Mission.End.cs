using System.Collections;

namespace Vostrane.Game;

/// <summary>The mission's clock, and the ways in which a mission ends.</summary>
public partial class Mission
{
    /// <summary>
    /// Reasons for failing, passed to <see cref="FailMission"/>: the time ran out (OutOfTime), the vehicle was wrecked, or
    /// the player restarted.
    /// </summary>
    public const int OutOfTime = 1;
    private protected const int Wrecked = 2;
    public const int Restarted = 3;

    /// <summary>Reason for failing: the mission was cancelled. No result is shown.</summary>
    public const int Cancelled = 4;

    /// <summary>Reason for failing: more rivals were faster than the mission allows.</summary>
    private protected const int Beaten = 5;

    /// <summary>The last place against rivals that completes the mission.</summary>
    internal virtual int LastPlace => int.MaxValue;

    /// <summary>
    /// Points that the player was paid for his place against rivals, although it didn't complete the mission; 0 if there were none.
    /// </summary>
    internal int PaidForPlace { get; private set; }

    /// <summary>How often the player has failed this mission since he last finished it, where it helps him to go on.</summary>
    internal virtual int Failures => 0;

    /// <summary>Seconds left on the mission's clock.</summary>
    public int timer;
    Routine? missionCountdownCoroutine;
    public bool failGraceHappening { get; private set; }
    bool waitingToFailMission;
    bool waitingToEndDerby;
    public bool derbyFinished { get; private set; }
    public bool derbyOutOfTime { get; private set; }
    int derbyEndTimeLeft;

    // Counts down the mission's time. A short extra time follows before the mission fails.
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
        if (run != mine)
            yield break;
        failGraceHappening = false;
        if (waitingToFailMission || waitingToEndDerby)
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

    /// <summary>Ends the mission as failed after a short pause, because the player's vehicle is wrecked.</summary>
    internal void FailAsWreck() => StartRoutine(WaitToFailMission(Wrecked));

    /// <summary>
    /// Fails the mission after five seconds, in which the player sees his wrecked vehicle burn. <c>reason</c> is one of the
    /// reasons for failing, such as Wrecked.
    /// </summary>
    IEnumerator WaitToFailMission(int reason)
    {
        if (waitingToFailMission || waitingToEndDerby)
            yield break;
        int mine = run;
        waitingToFailMission = true;
        mobileCarController!.LoseControl(true);
        LoseWheel();
        yield return Wait.Seconds(5);
        if (run != mine)
            yield break;
        waitingToFailMission = false;
        FailMission(reason);
    }

    /// <summary>Ends a derby when either the player or all of his rivals are wrecked.</summary>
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
        if (run != mine)
            yield break;
        waitingToEndDerby = false;
        EndMission(derbyEndTimeLeft);
        mControl.soundManager.Living()?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionLarge);
        EnableDerbyAllowed(false);
    }

    void LoseWheel()
    {
        Wheel[] wheels = tPlayer!.Get<Axles>()!.allWheels;
        wheels[Chance.Game.Range(0, Math.Min(4, wheels.Length))].Health.BreakWheel(true, true);
    }

    /// <summary>
    /// Ends the mission as failed. The reason is one of this class's constants, such as <see cref="OutOfTime"/> or <see
    /// cref="Cancelled"/>.
    /// </summary>
    public virtual void FailMission(int reason)
    {
        LeaveRun();
        EnableDerbyAllowed(false);
        if (mobileCarController != null)
            mobileCarController!.LoseControl(false);
        PlayFinish();
        if (reason != Cancelled)
            Results.TellFailure(reason);
        Log.Info($"{missionName} FAILED because of reason # {reason}");
        Results.ReportFail(reason);
    }

    /// <summary>
    /// Ends the mission because the player has finished it, with <c>timel</c> seconds left on the clock. If too many rivals were
    /// faster, it fails.
    /// </summary>
    public void EndMission(int timel)
    {
        int best = Record is { isDone: true } record ? record.timeLeft : -1;
        LetPlayerArrive();
        if (Results.Standing > LastPlace)
        {
            Results.CountCompletion(Results.Standing);
            PaidForPlace = Results.PayPlace();
            FailMission(Beaten);
            return;
        }
        LeaveRun();
        mControl!.Choose(null);
        missionSelectionManager.Living()?.RefreshCompletions();
        Reward(timel, best);
        Banner.Instance.Living()?.IterateAdCounter();
        PlayFinish();
        EnableDerbyAllowed(false);
    }

    private protected virtual void Reward(int timel, int previousBest) =>
        Results.FinishRun(timel, previousBest);

    void PlayFinish() => UISoundManager.Current.Living()?.PlayFinish();

    /// <summary>
    /// Cleans up when a drive of the mission ends, won or lost: shows the mission's marker again, removes the arrows and
    /// markers that showed the way, and makes all winches release their ropes.
    /// </summary>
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
        mControl!.EndRun();
        CrateManager.Current.Living()?.RespawnCrates();
        mobileCarController.Living()?.ResetControls();
        WinchesLoosened?.Invoke();
    }
}
