/*
 * Settles a run once it is over: it stores records, fills the win or fail screen, pays the points
 * and reports to analytics and the game's log. FinishRun leads the way through KeepRecords,
 * ShowWinScreen, PayReward and CountCompletion, and that order matters. ShowWinScreen works out
 * placeReward and rewardBeforeMultForAiKills, and in a lesson replaces missionReward; PayReward
 * then reads these fields, so paying first would use the amounts of an earlier run. The player's
 * place is shared through Ui.playerPosition, which the result methods may refresh before others
 * read it.
 */
namespace Vostrane.Game;

/// <summary>What a run brings: records, rewards and the screen that tells of them.</summary>
public partial class Mission
{
    /// <summary>In the day's event points count two and a half times.</summary>
    public const float DailyFactor = 2.5f;

    /// <summary>Points for a run or crawl, with the bonus for time.</summary>
    public int finalReward;

    /// <summary>Points for the place in a race or derby.</summary>
    int placeReward;

    /// <summary>Points for rivals that were destroyed.</summary>
    int rewardBeforeMultForAiKills;
    /// <summary>
    /// Keeps the last text that was looked up, so a reason outside the range in ShowFailScreen
    /// shows that one again.
    /// </summary>
    string failText = "";

    static GameStateManager Game => GameStateManager.Instance;

    /// <summary>
    /// The order decides if several flags are set: a derby comes before a race, and a race before a
    /// crawl.
    /// </summary>
    string Kind =>
        derbyMode ? "derby"
        : raceSelected ? "race"
        : crawlRoute ? "crawl"
        : "mission";

    string SceneName => Object.Scene.Name;

    /// <summary>
    /// Mission 4 with rivals of level 2 gives "4diff2".
    /// </summary>
    string Difficulty => $"{missionIndex}diff{missionAiLevel}";

    static string DailyEvent => $"DailyMission:{Game.currentDailyRaceInfoIndex}:";

    partial void ReportStart()
    {
        if (Game.dailyRaceMode)
            Analytics.DesignEvent(DailyEvent + "Started");
        else
            Analytics.ProgressionEvent("start", SceneName, Kind, Difficulty);
        // Lessons send the event above, but aren't counted among the ordinary starts below.
        if (Game.ftueActive)
            return;
        Analytics.DesignEvent("MissionStart:" + Kind);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MissStart,
            SceneName + Kind + missionIndex
        );
    }

    partial void ReportFail(int reason)
    {
        // The fail event counts crawls among the missions, while the start and complete events
        // keep "crawl".
        string kind = Kind == "crawl" ? "mission" : Kind;
        // With rivals the score is the place, where less is better; otherwise it is the seconds
        // left, where more is better.
        int score = HasRivals ? Place : timeLeft;
        string daily = "";
        if (Game.dailyRaceMode)
        {
            Analytics.DesignEvent(DailyEvent + "Failed");
            daily = $" Daily {Game.currentDailyRaceInfoIndex} {Game.dailyPreset?.vehicleName}";
        }
        else
            Analytics.ProgressionEvent("fail", SceneName, kind, Difficulty, score);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MissStart,
            $"{SceneName} Failed {missionIndex}{daily}"
        );
    }

    partial void ShowFailScreen(int reason)
    {
        // The reason's number is part of the text's key, so renumbering these constants would
        // change which text is shown.
        if (reason is >= OutOfTime and <= Restarted)
            failText = TextManager.GetText($"FAILTEXT{reason}");
        Ui.Prepare(UIManager.MenusEnum.FailMenu);
        Ui.FailMenuReasonText.Content = failText;
        Ui.ShowMenuWithAd((int)UIManager.MenusEnum.FailMenu);
    }

    /// <summary>
    /// Throws on use if there is no UIManager, whereas Place answers 0 then.
    /// </summary>
    static UIManager Ui => UIManager.GetInstance()!;

    /// <summary>The player's, in a race or derby.</summary>
    static int Place => UIManager.GetInstance() is { } ui ? ui.playerPosition : 0;

    partial void FinishRun(int timel, int previousBest)
    {
        int bonus = 0;
        // Read once at the start, because the flag itself is cleared further down.
        bool daily = Game.dailyRaceMode;
        // Must come before KeepRecords, which may put the name of a newly opened route here.
        Ui.ShowUnlocked("");
        KeepRecords(timel, previousBest);
        // The best from before this run is passed on, so the screen compares with the old record
        // even if it has just been beaten. The -1 of a mission without a record becomes 0.
        ShowWinScreen(timel, Math.Max(0, previousBest), false, ref bonus);
        PayReward(bonus, daily);
        CountCompletion();
        if (daily)
        {
            Analytics.DesignEvent(DailyEvent + "Ended");
            // ShowRivalsResult reads dailyRaceMode itself, so the flag may only be cleared after
            // the screen has been filled.
            Game.ExpireDailyRace();
            (Game.dailyRaceMode, Game.postDailyRace) = (false, true);
        }
        else
            Analytics.ProgressionEvent(
                "complete",
                SceneName,
                Kind,
                Difficulty,
                HasRivals ? Ui.playerPosition : timeLeft
            );
    }

    /// <summary>The best of each kind is kept under the mission's name. Lessons and drives that aren't saved leave no records.</summary>
    private protected void KeepRecords(int timel, int previousBest)
    {
        // && binds before ||: an unsaved drive leaves nothing at all, but a lesson only skips the
        // records of missions that aren't for single use.
        if (NativeManager.isUnsaved || !singleUse && Game.ftueActive)
            return;
        if (singleUse)
        {
            Preferences.SetInt(missionName + "_completed", 1);
            Preferences.SetInt(missionName + "_highscore", timel);
        }
        else if (timel > Math.Max(0, previousBest))
        {
            // -1 means that no best was known before, so a crawl route raises the count of its
            // level only with its first record. The record is in seconds left and has to be above
            // 0.
            if (previousBest == -1 && crawlRoute && !HasRivals)
            {
                AuxCell.CrawlRoutes(GameStateManager.loadedLevelS).Of(NativeManager.playerData3)++;
                NativeManager.SaveData(false, false);
                missionSelectionManager.Living()?.RefreshCompletions();
                Ui.ShowUnlocked(missionSelectionManager.Living()?.JustOpened() ?? "");
            }
            Preferences.SetInt(missionName + "_highscore", timel);
            Log.Info($"New highscore {timel}");
        }
        Log.Info($"{missionName} COMPLETED {(singleUse ? "SINGLE" : "MULTI")}USE");
        Preferences.SetInt("missionscompleted", Preferences.GetInt("missionscompleted") + 1);
        // A lower place is better. Without a stored one 3 is assumed, so a first finish in fourth
        // place stores nothing.
        if (IsRace && Preferences.GetInt(missionName + "_topPlace", 3) >= Ui.playerPosition)
            Preferences.SetInt(missionName + "_topPlace", Ui.playerPosition);
        Preferences.Save();
    }

    /// <summary>Fills the screen of a run that ended with so many seconds left; answers the points for being quick.</summary>
    void ShowWinScreen(int timel, int oldhs, bool hs, ref int addition)
    {
        // Only a run without rivals sets the addition later; races and derbies leave it at 0.
        rewardBeforeMultForAiKills = addition = 0;
        missionSelectionManager.Living()?.RefreshTicks();
        // Only ShowDerbyResult may set this again, so a wreck from an earlier derby doesn't mark
        // this run.
        Ui.dead = false;
        // Records hold seconds left, but the screen shows seconds needed: 50 left of 180 are 130.
        int taken = timeLimit - timel;
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MissEnd,
            $"{SceneName} Finished {missionIndex} {taken}"
        );
        int best = timeLimit - oldhs;
        string bestText = oldhs == 0 ? "-:--" : MissionSelectionManager.Minutes(best);
        Ui.lastMissionAiLevel = missionAiLevel;
        Ui.SetupWinScreen(HasRivals, 0, 0, 0);
        Ui.WinMenuDestroyedCars!.Object.Active = derbyMode;
        if (derbyMode)
            ShowDerbyResult();
        else if (raceSelected)
            ShowRaceResult();
        else
            ShowRunResult(taken, ref addition);
        // Has to follow the result methods, since ShowRunResult may have changed missionReward.
        Ui.FinishShowingWinScreen(bestText, best, taken, missionReward);
        if (!Game.ftueActive)
            return;
        Analytics.DesignEvent(Kind == "crawl" ? "FTUE:FinishedCrawl" : "FTUE:FinishedRace");
        Ui.FtueStartStage3();
    }

    /// <summary>Gold for whoever drives with realistic damage.</summary>
    int DamageBonus(int reward, int part) =>
        eligibleforDamageBonus ? Math.Clamp(reward / part, 0, 15) : 0;

    /// <summary>
    /// Rivals of level 2 double the points, so 3 kills at 1000 each bring 6000. The factor is 1 for
    /// level 0 and below, and stays at 5 from level 8 on.
    /// </summary>
    int PointsForKills(int each) =>
        Maths.Round(Math.Clamp(1 + 0.5f * missionAiLevel, 1, 5) * playerKills * each);

    /// <summary>Rare parts are for vehicles that are hardly better than their rivals.</summary>
    bool IsFairVehicle =>
        tPlayer.Living()?.Get<CarUpgrader>() is { } vehicle
        && vehicle.EngUpgradeLevel <= missionAiLevel + 1;

    void ShowRaceResult()
    {
        // The last standings may be half a second old.
        if (aiCarCol is { raceManager: { } standings } && standings != null)
            standings.ManualUpdate();
        // Read only after the update above, or the reward could be for an outdated place.
        int place = Ui.playerPosition;
        // Place 0 means that none is known, and would divide by zero. A reward of 1000 brings 333
        // for third place.
        placeReward = place == 0 ? 0 : Math.Abs(raceReward / place);
        if (Game.ftueActive)
        {
            placeReward = UIManager.LessonReward;
            Analytics.DesignEvent($"FTUE:Stage2RacePlace:{place}");
        }
        rewardBeforeMultForAiKills = PointsForKills(1000);
        // Only the winner gets gold. The limit of 15 covers the reward's share alone: 4000 and 2
        // kills give 10 + 2.
        int gold = place == 1 ? Math.Clamp(raceReward / 400, 0, 15) + Ui.derbyKills : 0;
        int parts = place == 1 && Ui.derbyKills > 0 && IsFairVehicle ? 1 : 0;
        ShowRivalsResult(gold, parts, DamageBonus(raceReward, 500));
        Ui.WinMenuTitleText.Content = TextManager.GetText("RaceComplete");
    }

    void ShowDerbyResult()
    {
        (int gold, int parts, placeReward) = (0, 0, 0);
        // The last hit point already counts as wrecked, and then there is neither a place reward
        // nor gold or parts.
        Ui.dead = mControl!.hitPoints <= 1;
        if (!Ui.dead)
        {
            // The place is written back to the UI, because the title, the win screen and
            // CountCompletion read it there. Without a collection the last known place is used,
            // but at least 1, so that the division below has a divisor.
            int place = Ui.playerPosition =
                aiCarCol.Living()?.EvaluatePlayerDerbyPlacing() ?? Math.Max(1, Ui.playerPosition);
            // He is in the list himself.
            int rivals = aiCarCol != null ? aiCarCol!.cars.Count - 1 : aiOpponents;
            // Divides as float and rounds, unlike the race: 2000 for third place gives 667 instead
            // of 666.
            placeReward = Math.Abs(Maths.Round((float)raceReward / place));
            if (place == 1)
            {
                gold = Math.Clamp(raceReward / 700, 0, 15) + Ui.derbyKills / 2;
                // The player must have destroyed all rivals himself to get a part.
                parts = Ui.derbyKills == rivals && IsFairVehicle ? 1 : 0;
            }
        }
        bool won = !Ui.dead && Ui.playerPosition == 1;
        // Stands outside the condition above, so kills are paid even to a player who was wrecked.
        rewardBeforeMultForAiKills = PointsForKills(500);
        ShowRivalsResult(gold, parts, DamageBonus(raceReward, 300));
        Ui.WinMenuTitleText.Content = TextManager.GetText(
            won ? "DerbyComplete"
            : derbyOutOfTime ? "FAILTEXT1"
            : "DerbyDestroyed"
        );
    }

    void ShowRivalsResult(int gold, int parts, int damageBonus)
    {
        // Comes before the daily factors, which leave zero at zero. The damage bonus is kept
        // without a login.
        if (!BackendLogin.Instance.LoggedIn)
            gold = parts = 0;
        if (Game.dailyRaceMode)
        {
            // Changes the field itself, since PayReward pays it without a factor of its own: 1000
            // becomes 2500 on the screen and in the payment. Calling this twice in a run would
            // multiply twice. Points for kills aren't raised.
            placeReward = Maths.Round(placeReward * DailyFactor);
            (gold, parts, damageBonus) = (3 * gold, 3 * parts, 2 * damageBonus);
        }
        Ui.WinMenuRewardText.Content = UIManager.PointsLine(
            placeReward + rewardBeforeMultForAiKills
        );
        Ui.SetUpRaceWinScreen(Ui.playerPosition, gold, parts, damageBonus);
    }

    void ShowRunResult(int taken, ref int addition)
    {
        if (Game.ftueActive)
        {
            // Overwrites the field, so that both the win screen and PayReward use the lesson's
            // amount.
            missionReward = UIManager.LessonReward;
            Analytics.DesignEvent($"FTUE:Stage2CrawlTimeLeft:{taken}");
        }
        // Crawls keep the target time they were given. For others it is 65 % of the limit, cut to
        // whole seconds: 90 gives 58.
        if (!crawlRoute)
            targetTime = (int)(0.65f * timeLimit);
        Ui.SetUpMissionWinScreen(
            missionIndex,
            taken,
            MissionSelectionManager.Minutes(taken),
            targetTime,
            timeLimit,
            missionReward,
            crawlRoute,
            DamageBonus(missionReward, crawlRoute ? 350 : 500),
            out addition
        );
    }

    /// <summary>Pays what the screen shows; a lesson's reward waits for the next menu.</summary>
    void PayReward(int bonus, bool daily)
    {
        int points;
        // The place reward already contains the daily factor, while a run's reward gets it only
        // here. The bonus for time isn't multiplied: 1000 with a bonus of 200 pays 2700 in the
        // daily event.
        if (HasRivals)
            points = rewardBeforeMultForAiKills + placeReward;
        else
            points = finalReward =
                bonus + (daily ? Maths.Round(missionReward * DailyFactor) : missionReward);
        if (Game.ftueActive)
        {
            Game.QueueReward(points);
            Report($"{(HasRivals ? "misRew ftue/daily Q:" : "misRewQ:")}{points}");
        }
        else
        {
            string item = HasRivals ? Kind : "mission";
            MoneyManager.Instance.Living()?.EarnMoney(points, "MissionReward", item);
            Report($"misRew:{points}");
        }
        if (HasRivals)
            mControl!
                .soundManager.Living()
                ?.PlaySound((int)SoundManager.SoundTypes.CrowdReactionLarge);

        static void Report(string text) =>
            GameEventLogger.LogEvent(GameEventLogger.eventType.MoneyEarn, text);
    }

    private protected void CountCompletion()
    {
        // Used for derbies and races only; the other kinds have no count of wins.
        int won = Ui.playerPosition == 1 ? 1 : 0;
        Game.sessionVehiclesDestroyed += playerKills;
        switch (Kind)
        {
            case "derby":
                Game.sessionDerbiesCompleted++;
                Game.sessionDerbiesWon += won;
                break;
            case "race":
                Game.sessionRacesCompleted++;
                Game.sessionRacesWon += won;
                break;
            case "crawl":
                Game.sessionCrawlsCompleted++;
                break;
            default:
                Game.sessionMissionsCompleted++;
                break;
        }
        // Comes last, so that the goals are refreshed with this run already counted.
        Game.RefreshGoals();
    }
}
