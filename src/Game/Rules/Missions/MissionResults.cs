using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Rewards of a run: records, points, and gold and rare parts from the account. Screens hear of it afterwards.</summary>
public sealed class MissionResults(Mission mission)
{
    /// <summary>The factor on points in the day's event.</summary>
    public const float DailyFactor = 2.5f;

    /// <summary>Points for a lesson's drive, whatever comes of it.</summary>
    public const int LessonReward = 20_000;

    /// <summary>A run was won, paid and written down.</summary>
    public static event Action<RunResult>? Ended;

    /// <summary>A run was lost, for the reason that this text gives.</summary>
    public static event Action<string>? Failed;

    internal Mission Mission => mission;

    MissionKind Kind => mission.Kind;

    string SceneName => mission.Object.Scene.Name;

    string Difficulty => $"{mission.missionIndex}diff{mission.missionAiLevel}";

    /// <summary>The day's event is driven. Whoever has lost it and drives on may begin others, which are no part of it.</summary>
    bool IsDaily =>
        Session.Current.dailyRaceMode
        && (
            mission.missionSelectionManager.Living()?.DailyMission is not { } today
            || today.Offer.Name == mission.missionName
        );

    static string DailyKey => $"DailyMission:{DailyEvent.Current.currentDailyRaceInfoIndex}:";

    public void ReportStart()
    {
        if (IsDaily)
            Analytics.DesignEvent(DailyKey + "Started");
        else
            Analytics.ProgressionEvent("start", SceneName, Kind.Reported, Difficulty);
        if (Session.Current.ftueActive)
            return;
        Analytics.DesignEvent("MissionStart:" + Kind.Reported);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MissStart,
            SceneName + Kind.Reported + mission.missionIndex
        );
    }

    public void ReportFail(int reason)
    {
        string kind = Kind.HasRivals ? Kind.Reported : MissionKind.Run.Reported;
        int score = Kind.HasRivals ? Standing : mission.timeLeft;
        string daily = "";
        if (IsDaily)
        {
            Analytics.DesignEvent(DailyKey + "Failed");
            daily =
                $" Daily {DailyEvent.Current.currentDailyRaceInfoIndex} {DailyEvent.Current.dailyPreset?.vehicleName}";
        }
        else
            Analytics.ProgressionEvent("fail", SceneName, kind, Difficulty, score);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MissStart,
            $"{SceneName} Failed {mission.missionIndex}{daily}"
        );
    }

    public void TellFailure(int reason)
    {
        NativeManager.SaveData(false, false);
        Failed?.Invoke(TextManager.GetText($"FAILTEXT{reason}"));
    }

    /// <summary>The player's place so far, in a race or derby.</summary>
    internal int Standing =>
        Kind.HasRivals && mission.aiCarCol != null ? mission.aiCarCol!.PlayerPosition : 0;

    public void FinishRun(int timel, int previousBest)
    {
        bool daily = IsDaily;
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MissEnd,
            $"{SceneName} Finished {mission.missionIndex} {mission.timeLimit - timel}"
        );
        RunResult result = WorkOut(timel, previousBest);
        NativeManager.SaveTogether(() =>
        {
            result = result with { Opened = KeepRecords(timel, previousBest) };
            Pay(result);
            CountCompletion(result.Place);
        });
        Ended?.Invoke(result);
        if (daily)
        {
            Analytics.DesignEvent(DailyKey + "Ended");
            DailyEvent.Current.ExpireDailyRace();
            (Session.Current.dailyRaceMode, Session.Current.postDailyRace) = (false, true);
        }
        else
            Analytics.ProgressionEvent(
                "complete",
                SceneName,
                Kind.Reported,
                Difficulty,
                Kind.HasRivals ? result.Place : mission.timeLeft
            );
    }

    /// <summary>
    /// Keeps the run's records, which the caller saves, and answers the name of the crawl that it opened. Lessons and
    /// drives that aren't saved leave no records.
    /// </summary>
    internal string KeepRecords(int timel, int previousBest)
    {
        string opened = "";
        if (NativeManager.isUnsaved || !mission.singleUse && Session.Current.ftueActive)
            return opened;
        PlayerProgress progress = NativeManager.playerData3.Progress;
        if (mission.singleUse)
        {
            progress.KeepSpent(mission.missionName);
            progress.KeepTime(mission.missionName, timel);
        }
        else if (IsRecord(timel, previousBest))
        {
            // Skips players' levels, where all crawls are open from the beginning.
            if (
                previousBest == -1
                && Kind.OpensInTurn
                && LevelList.Current.Number <= MissionSelectionManager.Levels
            )
            {
                AuxCell.CrawlRoutes(GameStateManager.loadedLevelS).Of(NativeManager.playerData3)++;
                mission.missionSelectionManager.Living()?.RefreshCompletions();
                opened = mission.missionSelectionManager.Living()?.JustOpened() ?? "";
            }
            progress.KeepTime(mission.missionName, timel);
            Log.Info($"New highscore {timel}");
        }
        Log.Info($"{mission.missionName} COMPLETED {(mission.singleUse ? "SINGLE" : "MULTI")}USE");
        progress.missionsCompleted++;
        if (Kind.HasRivals)
            progress.KeepPlace(mission.missionName, Standing);
        return opened;
    }

    /// <summary>A run beats the record if it leaves more time; 0 seconds left count on a first finish. Races have no clock.</summary>
    bool IsRecord(int timel, int previousBest) =>
        timel > (Kind.HasRivals ? Math.Max(0, previousBest) : previousBest);

    /// <summary>Works out a run's reward from the seconds left; <paramref name="oldhs"/> is the record until now, -1 without one.</summary>
    RunResult WorkOut(int timel, int oldhs)
    {
        int taken = mission.timeLimit - timel;
        RunResult result = new(Kind, mission.missionIndex)
        {
            IsDaily = IsDaily,
            Seconds = taken,
            BestBefore = oldhs < 0 ? null : mission.timeLimit - oldhs,
            IsRecord = IsRecord(timel, oldhs),
        };
        result = Kind.WorkOut(this, result);
        return result with { Bonus = BonusFor(result.Told!) };
    }

    /// <summary>Adds what rivals bring that were destroyed, each so many points at the lowest level.</summary>
    internal RunResult AgainstRivals(RunResult result, int pointsForKill)
    {
        float level = Math.Clamp(1 + 0.5f * mission.missionAiLevel, 1, 5);
        return result with
        {
            Kills = mission.playerKills,
            KillPoints = Maths.Round(level * mission.playerKills * pointsForKill),
            Reward = ForTheDay(result.Reward),
            Told = Tell(
                new FinishedRun(Kind.Told, mission.missionReward)
                {
                    Place = result.IsWrecked ? 0 : result.Place,
                    Kills = mission.playerKills,
                    // Counts the rivals; a derby's list holds the player too.
                    Rivals =
                        mission.aiCarCol != null
                            ? mission.aiCarCol!.cars.Count - 1
                            : mission.aiOpponents,
                    IsFair = IsFairVehicle,
                }
            ),
        };
    }

    /// <summary>Adds the rewards of a drive against the clock, with a bonus for beating the target time.</summary>
    internal RunResult InTime(RunResult result, int target)
    {
        int taken = result.Seconds;
        int reward = mission.missionReward;
        if (Session.Current.ftueActive)
        {
            reward = LessonReward;
            Analytics.DesignEvent($"FTUE:Stage2CrawlTimeLeft:{taken}");
        }
        mission.targetTime = target;
        float early = MathF.Min(0.2f * reward, 50 * (mission.targetTime - taken));
        return result with
        {
            Target = mission.targetTime,
            Reward = ForTheDay(reward),
            TimeBonus = taken <= mission.targetTime ? ForTheDay((int)early) : 0,
            Told = Tell(
                new FinishedRun(Kind.Told, reward)
                {
                    Seconds = taken,
                    Target = mission.targetTime,
                    Limit = mission.timeLimit,
                }
            ),
        };
    }

    int ForTheDay(int points) => IsDaily ? Maths.Round(points * DailyFactor) : points;

    /// <summary>Rare parts are for vehicles that are hardly better than their rivals.</summary>
    bool IsFairVehicle =>
        mission.tPlayer.Living()?.Get<CarUpgrader>() is { } vehicle
        && vehicle.EngUpgradeLevel <= mission.missionAiLevel + 1;

    /// <summary>The bonus in gold and rare parts; without an account there is none.</summary>
    static RunBonus BonusFor(FinishedRun run)
    {
        RunBonus bonus = RunBonus.For(run);
        return BackendLogin.Instance.LoggedIn ? bonus : bonus with { Gold = 0, RareParts = 0 };
    }

    FinishedRun Tell(FinishedRun run) =>
        run with
        {
            IsDamageReal = mission.eligibleforDamageBonus,
            IsDaily = IsDaily,
        };

    /// <summary>Points go to the wallet, though a lesson's wait for the next menu; the account gives the rest.</summary>
    void Pay(RunResult result)
    {
        RunBonus bonus = result.Bonus;
        if (result.Told is { } run)
            BackendLogin.Instance.Rewards.StartCloudCompleteMissionRew(run);
        if (Kind.HasRivals)
            Report($"Earned {bonus.Gold} gold and {bonus.RareParts} rp for mission");
        if (Session.Current.ftueActive)
        {
            WaitingReward.Points = result.Points;
            Report($"{(Kind.HasRivals ? "misRew ftue/daily Q:" : "misRewQ:")}{result.Points}");
        }
        else
        {
            string item = Kind.HasRivals ? Kind.Reported : "mission";
            MoneyManager.Instance.Living()?.EarnMoney(result.Points, "MissionReward", item);
            Report($"misRew:{result.Points}");
        }
        if (Kind.HasRivals)
            mission
                .mControl!.soundManager.Living()
                ?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionLarge);

        static void Report(string text) =>
            GameEventLogger.LogEvent(GameEventLogger.eventType.MoneyEarn, text);
    }

    internal void CountCompletion(int place)
    {
        DailyGoals.Current.sessionVehiclesDestroyed += mission.playerKills;
        Kind.Count(DailyGoals.Current, place == 1);
        DailyGoals.Current.RefreshGoals();
    }
}
