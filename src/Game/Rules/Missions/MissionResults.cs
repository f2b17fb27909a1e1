using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>
/// Calculates and pays the rewards of a finished mission: points, and through the account service gold and rare parts. It
/// also saves the records, and raises events for the screens.
/// </summary>
public sealed class MissionResults(Mission mission)
{
    /// <summary>Factor for the points earned in the daily event.</summary>
    public const float DailyFactor = 2.5f;

    /// <summary>Points for a drive in the tutorial, whatever its result.</summary>
    public const int LessonReward = 25_000;

    /// <summary>Points on top of that for winning the tutorial's race.</summary>
    public const int LessonWin = 1000;

    /// <summary>Raised when the player has finished a mission, and its rewards have been paid and saved.</summary>
    public static event Action<RunResult>? Ended;

    /// <summary>Raised when a mission has failed, with the text that tells the player why.</summary>
    public static event Action<string>? Failed;

    internal Mission Mission => mission;

    MissionKind Kind => mission.Kind;

    string SceneName => mission.Object.Scene.Name;

    string Difficulty => $"{mission.missionIndex}diff{mission.missionAiLevel}";

    /// <summary>
    /// Whether this mission is the daily event. That has to be checked, because a player who has lost the event can go on to
    /// other missions.
    /// </summary>
    internal bool IsDaily =>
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

    /// <summary>The player's current place in a race or derby; 0 in other missions.</summary>
    internal int Standing =>
        Kind.HasRivals && mission.aiCarCol != null ? mission.aiCarCol!.PlayerPosition : 0;

    public void FinishRun(int timel, int previousBest)
    {
        // Records count what is left of the usual time limit, whatever the vehicle.
        timel += mission.timeLimit - mission.Limit;
        bool daily = IsDaily;
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MissEnd,
            $"{SceneName} Finished {mission.missionIndex} {mission.timeLimit - timel}"
        );
        RunResult result = WorkOut(timel, previousBest);
        (int, Favour Favour)[] wanted = Favour.Open;
        int[] before = [.. wanted.Select(static one => one.Favour.Done)];
        NativeManager.SaveTogether(() =>
        {
            result = result with { Opened = KeepRecords(timel, previousBest) };
            Pay(result);
            CountCompletion(result.Place);
        });
        result = result with
        {
            Brought = Array.FindAll(wanted, static one => one.Favour.IsDone),
            Nearer = wanted
                .Where((one, i) => !one.Favour.IsDone && one.Favour.Done > before[i])
                .Select(static one => one.Favour)
                .FirstOrDefault(),
        };
        if (daily)
            DailyEvent.Current.Finish(result.MissedGold == 0);
        Ended?.Invoke(result);
        if (daily)
        {
            Analytics.DesignEvent(DailyKey + "Ended");
            if (!DailyEvent.Current.dailyRacePending)
                Session.Current.EndDaily();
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
    /// Stores the result of a mission that the player has completed, but doesn't write the save to disk. Returns the name of
    /// the crawl that was unlocked by it, or an empty text. <c>timel</c> is the number of seconds left on the clock,
    /// <c>previousBest</c> the number that was left at his best earlier win.
    /// </summary>
    internal string KeepRecords(int timel, int previousBest)
    {
        string opened = "";
        if (NativeManager.isUnsaved)
            return opened;
        PlayerProgress progress = NativeManager.playerData3.Progress;
        if (!mission.singleUse && Session.Current.ftueActive)
        {
            // The first drive sets no record, but nobody would understand why his place in his first race isn't kept.
            if (Kind.HasRivals)
                progress.KeepPlace(mission.missionName, Standing);
            return opened;
        }
        if (mission.singleUse)
        {
            progress.KeepSpent(mission.missionName);
            progress.KeepTime(mission.missionName, timel);
        }
        else if (IsRecord(timel, previousBest))
        {
            // Counts a crawl that was completed for the first time, because that can unlock others. In levels made by players
            // all crawls are open from the beginning, so nothing is counted there.
            if (
                previousBest == -1
                && Kind.OpensInTurn
                && LevelList.Current.Number <= MissionSelectionManager.Levels
            )
            {
                int scene = GameStateManager.loadedLevelS;
                PlayerData3 save = NativeManager.playerData3;
                save.KeepCrawls(scene, AuxCell.CrawlRoutes(scene).Of(save) + 1);
                mission.missionSelectionManager.Living()?.RefreshCompletions();
                opened = mission.missionSelectionManager.Living()?.JustOpened() ?? "";
            }
            progress.KeepTime(mission.missionName, timel);
            Log.Info($"New highscore {timel}");
        }
        Log.Info($"{mission.missionName} COMPLETED {(mission.singleUse ? "SINGLE" : "MULTI")}USE");
        progress.CountWin();
        // A player who was too slow for a run's gold may try again for it at once.
        bool isLate =
            !Kind.HasRivals
            && mission.timeLimit - timel > Kind.TargetOf(mission.Limit, mission.targetTime);
        if (!Kind.HasRivals || Standing == 1)
            progress.KeepLastWon(isLate ? "" : mission.missionName);
        if (Kind.HasRivals)
            progress.KeepPlace(mission.missionName, Standing);
        Favour.Note(mission.missionName, Standing);
        return opened;
    }

    /// <summary>
    /// Whether the player has set a record: more seconds are left on the clock (<c>timel</c>) than at his best earlier win
    /// (<c>previousBest</c>, -1 if there was none). In a race or derby, a win with no seconds left is never a record.
    /// </summary>
    bool IsRecord(int timel, int previousBest) =>
        timel > (Kind.HasRivals ? Math.Max(0, previousBest) : previousBest);

    /// <summary>
    /// Works out the result and rewards of the mission. <paramref name="timel"/> is the number of seconds left on its clock,
    /// and <paramref name="oldhs"/> the same for the best earlier win, or -1 if there was none.
    /// </summary>
    RunResult WorkOut(int timel, int oldhs)
    {
        int taken = mission.timeLimit - timel;
        RunResult result = new(Kind, mission.missionIndex)
        {
            IsDaily = IsDaily,
            Seconds = taken,
            BestBefore = oldhs < 0 ? null : mission.timeLimit - oldhs,
            // Nothing is recorded in the tutorial.
            IsRecord = !Session.Current.ftueActive && IsRecord(timel, oldhs),
        };
        result = Kind.WorkOut(this, result);
        if (!IsDaily && !result.IsRecord && !Session.Current.ftueActive)
            result = result with { PayShare = new MissionOffer(mission).PayShare };
        // A mission that is merely repeated brings no gold. In the tutorial that is the drive again before the player chooses a
        // truck.
        return result.PayShare < 100 || Session.Current is { ftueActive: true, ftueStage: > 2 }
            ? result with
            {
                Told = null,
            }
            : result with
            {
                Bonus = BonusFor(result.Told!),
            };
    }

    /// <summary>Adds what is the same in races and derbies: start money, and points for destroyed rivals.</summary>
    internal RunResult AgainstRivals(RunResult result) =>
        result with
        {
            Kills = mission.playerKills,
            KillPoints = Kind.PointsForWrecks(mission.playerKills, mission.missionAiLevel),
            Reward = ForTheDay(result.Reward),
            StartMoney = Session.Current.ftueActive
                ? 0
                : MissionOffer.StartMoneyFor(mission.missionReward, mission.aiOpponents),
            Told = Tell(
                new FinishedRun(Kind.Told, mission.missionReward)
                {
                    Place = result.IsWrecked ? 0 : result.Place,
                    Kills = mission.playerKills,
                    // Number of rivals. The list of vehicles also contains the player.
                    Rivals =
                        mission.aiCarCol != null
                            ? mission.aiCarCol!.cars.Count - 1
                            : mission.aiOpponents,
                    IsFair = EngineLead <= FairLead,
                }
            ),
            FairLevel = FairLevelFor(mission.missionAiLevel, EngineLead ?? 0),
        };

    /// <summary>Adds the rewards of a mission against the clock, with a bonus for beating the target time.</summary>
    internal RunResult InTime(RunResult result, int target)
    {
        int taken = result.Seconds;
        int reward = mission.missionReward;
        if (Session.Current.ftueActive)
        {
            reward = LessonReward;
            Analytics.DesignEvent($"FTUE:Stage2CrawlTimeLeft:{taken}");
        }
        // A drive that takes exactly the target time is in time, too.
        float early = MathF.Min(0.2f * reward, 50 * (target - taken + 1));
        return result with
        {
            Target = target,
            Reward = ForTheDay(reward),
            TimeBonus = taken <= target ? ForTheDay((int)early) : 0,
            Told = Tell(
                new FinishedRun(Kind.Told, reward)
                {
                    Seconds = taken,
                    Target = target,
                    Limit = mission.Limit,
                }
            ),
        };
    }

    int ForTheDay(int points) => IsDaily ? Maths.Round(points * DailyFactor) : points;

    /// <summary>
    /// The most levels that an engine may be above the rivals' level for its driver to win rare parts.
    /// </summary>
    internal const int FairLead = 1;

    /// <summary>The lowest level of rivals who bring rare parts, from the level of these and the engine's lead over it.</summary>
    internal static int FairLevelFor(int rivals, int lead) => rivals + lead - FairLead;

    int? EngineLead => LeadOf(mission.tPlayer.Living()?.Get<CarUpgrader>(), mission.missionAiLevel);

    /// <summary>How many levels a vehicle's engine is above the level of these rivals; null without a vehicle.</summary>
    internal static int? LeadOf(CarUpgrader? vehicle, int rivals) =>
        vehicle == null ? null : (int)vehicle!.EngUpgradeLevel - rivals;

    /// <summary>Calculates the bonus in gold and rare parts that a finished mission brings. Without an account, both are 0.</summary>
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

    /// <summary>
    /// Pays the points (in the tutorial only when the player is back in the menu) and reports the run to the account service,
    /// which pays gold and rare parts.
    /// </summary>
    void Pay(RunResult result)
    {
        RunBonus bonus = result.Bonus;
        if (result.Told is { } run)
            BackendLogin.Instance.Rewards.StartCloudCompleteMissionRew(run);
        if (Kind.HasRivals)
            Report($"Earned {bonus.Gold} gold and {bonus.RareParts} rp for mission");
        if (Session.Current.ftueActive)
        {
            WaitingReward.Keep(result.Points);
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

    /// <summary>
    /// Pays a player whose place isn't good enough to complete the mission as any race or derby does, and returns the points.
    /// </summary>
    internal int PayPlace()
    {
        int points = Kind.WorkOut(this, new RunResult(Kind, mission.missionIndex)).Points;
        MoneyManager.Instance.Living()?.EarnMoney(points, "MissionReward", Kind.Reported);
        return points;
    }

    internal void CountCompletion(int place)
    {
        DailyGoals.Current.Count(GoalInfo.GoalTypes.DestroyVehicles, mission.playerKills);
        Kind.Count(DailyGoals.Current, place == 1);
    }
}
