using System.Collections;
using Vostrane.Backend;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Shows a mission's result, and handles what the player does next: retry, next mission, or drive on.</summary>
public sealed class RunOutcome(UIManager ui)
{
    /// <summary>Seconds between the finish and the result, in which the vehicle rolls to a stop.</summary>
    const float RollOut = 2;

    /// <summary>Starts or stops listening for events of missions, of the player's vehicle and of adverts.</summary>
    internal void HearOfMissions(bool hear)
    {
        MissionResults.Ended -= ShowResult;
        MissionResults.Failed -= ShowFailure;
        SpecialMission.Thanked -= ui.Story.Thank;
        Mission.DriveChosen -= SetDrive;
        Mission.WinchesLoosened -= LoosenWinches;
        VehicleSpawner.Replacing -= RestWhileReplaced;
        Banner.Offered -= OfferAdvert;
        Interstitials.GraceOffered -= OfferGrace;
        if (!hear)
            return;
        MissionResults.Ended += ShowResult;
        MissionResults.Failed += ShowFailure;
        SpecialMission.Thanked += ui.Story.Thank;
        Mission.DriveChosen += SetDrive;
        Mission.WinchesLoosened += LoosenWinches;
        VehicleSpawner.Replacing += RestWhileReplaced;
        Banner.Offered += OfferAdvert;
        Interstitials.GraceOffered += OfferGrace;
    }

    /// <summary>
    /// If true, blocks input while the player's vehicle is being replaced. If false, allows it again and updates the driving
    /// screen for the new vehicle.
    /// </summary>
    void RestWhileReplaced(bool replacing)
    {
        if (replacing)
            BlockScreen();
        else
            UnblockScreen();
        if (ui.controlUIManager is not { } hud)
            return;
        if (!replacing)
            hud.RefreshAvailableControls();
        hud.paused = replacing;
    }

    void LoosenWinches() => ui.controlUIManager?.WinchControls.ReleaseWinches();

    void SetDrive(bool locked, bool high)
    {
        if (ui.controlUIManager is not { } hud)
            return;
        if (high)
            hud.Switches.ResetRange();
        // Vehicles with tracks always drive both sides, as if their differentials were locked. So the switch for the
        // differentials always shows "locked" for them.
        hud.Switches.SetDiffs(locked || Driver is { tankSteer: true });
    }

    MobileCarController? Driver => PlayerVehicle.Driver;

    void ShowResult(RunResult result)
    {
        ui.ScreenOf<WinScreen>(MenusEnum.WinMenu).Show(result);
        ui.ScreenOf<FinishScreen>(MenusEnum.FinishBlocker).Show(result);
        lastMissionReward = result.Reward;
        Driver.Living()?.showWinMenu(!result.Kind.HasWay);
        ShowMenuWithAdAfterFinish((int)MenusEnum.WinMenu);
        if (!Session.Current.ftueActive)
            return;
        Analytics.DesignEvent(
            result.Kind == MissionKind.Crawl ? "FTUE:FinishedCrawl" : "FTUE:FinishedRace"
        );
        ui.Lesson.FtueStartStage3();
    }

    void ShowFailure(string reason)
    {
        ui.ScreenOf<FailScreen>(MenusEnum.FailMenu).Show(reason);
        Driver.Living()?.showFailureMenu();
        ShowMenuWithAd((int)MenusEnum.FailMenu);
    }

    /// <summary>Opens a menu after showing an advert, if one is due. <c>menu</c> is a number of <see cref="MenusEnum"/>.</summary>
    void ShowMenuWithAd(int menu) =>
        Banner.Instance.Interstitials.ShowBefore(() => ui.ShowMenu(menu));

    void OfferGrace()
    {
        if (Banner.Instance.IsVideoLoaded)
            ui.ShowSmallYesNoModalWithGetText(
                "AdvertGraceQ",
                static () => Banner.Instance.ShowVideo(true),
                null
            );
    }

    /// <summary>
    /// Opens a menu after a finished mission, once the vehicle has rolled to a stop. An advert comes first if one is due.
    /// </summary>
    /// <param name="menu">The menu, as a number of <see cref="MenusEnum"/>.</param>
    void ShowMenuWithAdAfterFinish(int menu) => ui.StartRoutine(ShowAfterFinish(menu));

    IEnumerator ShowAfterFinish(int menu)
    {
        ui.ShowMenuEnum(MenusEnum.FinishBlocker);
        yield return Wait.RealSeconds(RollOut);
        if (ui.currentMenu != (int)MenusEnum.FinishBlocker)
            yield break;
        if (Session.Current.dailyRaceMode)
            ui.ShowMenu(menu);
        else
            ShowMenuWithAd(menu);
    }

    /// <summary>Shows all mission markers of the level again.</summary>
    internal void ResetMarkers() => ui.Get<MissionSelectionManager>()?.ResetHalos();

    /// <summary>Starts the mission that the player has selected in the list or at a marker.</summary>
    internal void StartChosen()
    {
        ui.Pause.Resume();
        MakeReady();
        ui.StartRoutine(ui.Get<MissionSelectionManager>()!.StartMission());
    }

    /// <summary>
    /// Starts the mission that follows, when the player chooses this on the result screen, or brings him to the character who asks
    /// for it. If its rivals are much too strong, he is warned first.
    /// </summary>
    internal void StartFollowing()
    {
        MissionSelectionManager missions = ui.Get<MissionSelectionManager>()!;
        if (missions.Following is not { } next)
            return;
        if (next is SpecialMission errand)
        {
            ui.Story.Visit(errand.thisSpecialMissionTrack);
            return;
        }
        missions.Choose(next);
        ui.MissionStart.WarnBefore(
            missions.ChosenOffer,
            () =>
            {
                LeaveResult();
                StartChosen();
            }
        );
    }

    /// <summary>Repairs the player's vehicle before a mission, so that damage from the last drive doesn't count.</summary>
    internal static void MakeReady()
    {
        if (PlayerVehicle.Object != null)
            PlayerVehicle.Current!.Health.RepairVehicle();
    }

    /// <summary>Closes the result screen and lets the player drive on. The arrow leads him to the story that he has begun.</summary>
    public void DriveOn()
    {
        LeaveResult();
        ui.Pause.Resume();
        ui.Waypoint.LeadToStory();
        ReturnEventsVehicle();
    }

    /// <summary>
    /// Gives the vehicle of the day's event back once the event is over. The player drives on in his own, or he would take part in other
    /// missions with a truck that he hasn't chosen.
    /// </summary>
    static void ReturnEventsVehicle()
    {
        if (
            !Session.Current.dailyRaceMode
            && PlayerVehicle.Current is { vehiclePreset: { } build }
            && build == DailyEvent.Current.dailyPreset
        )
            VehicleSpawner
                .Current.Living()
                ?.SwapVehicle(GarageManager.Instance.GetActiveVehiclePreset(), true);
    }

    /// <summary>
    /// Makes the level and the player's vehicle ready for another drive after a mission. Who drives on after the day's event has done
    /// with it: his way home leads to the yard, not to the event's page.
    /// </summary>
    internal void LeaveResult()
    {
        Session.Current.LeaveDailyPage();
        ResetMarkers();
        Driver.Living()?.ReleaseBrakes();
    }

    /// <summary>Starts the mission that just ended once more, in a repaired vehicle.</summary>
    public void TryAgain()
    {
        DriveOn();
        MakeReady();
        if (ui.Get<MissionSelectionManager>() is { } missions)
            missions.StartAgain();
    }

    /// <summary>
    /// Seconds that a player may lose by starting a mission again without being asked, the countdown included: alone, and against
    /// rivals.
    /// </summary>
    const double LittleAlone = 120;
    const double LittleInRace = 30;

    /// <summary>
    /// Puts the vehicle back at its starting point. During a mission, starts that again; the player is asked first only if he has
    /// driven for so long that a wrong key would annoy him.
    /// </summary>
    public void AskForRestart()
    {
        if (ui.IsHeld)
            return;
        if (MissionController.Current is not { restrictMissionStarts: true } missions)
        {
            if (PlayerVehicle.Driver is { } c)
                c.RestartCar();
            return;
        }
        bool hasRivals = missions.activatedMission is { Kind.HasRivals: true };
        if (missions.Driven < (hasRivals ? LittleInRace : LittleAlone))
        {
            Again();
            return;
        }
        ui.Pause.PauseGame(true);
        ui.ShowSmallYesNoModalWithGetText("RestartMissionQ", Again, ui.Pause.Resume);

        void Again()
        {
            missions.RestartMission();
            ui.Pause.Resume();
        }
    }

    /// <summary>Loads the level again.</summary>
    public void RestartLevel()
    {
        ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        Clock.TimeScale = 1;
        // The choice between day and night was reset when the present level was loaded. So it is made again here, to match
        // that level.
        Session.Current.DriveBy(StartGame.Current.Living() is { HasChosenNight: true });
        GameStateManager.Instance.LoadSceneConservatively(GameStateManager.loadedLevelS);
    }

    /// <summary>Points earned in the last finished mission.</summary>
    public int lastMissionReward;

    void OfferAdvert(bool state) =>
        (Screen.Of(ui.Menus[(int)MenusEnum.WinMenu]) as WinScreen)?.OfferMore(state);

    /// <summary>Shows a video advert that pays a quarter of the last mission's reward, but at least 1,000 points.</summary>
    public void ShowMultiplierRewardedVideo()
    {
        Banner adverts = Banner.Instance;
        adverts.videoReward = Math.Clamp(Maths.Round(0.25f * lastMissionReward), 1000, 25_000);
        adverts.specialReward = true;
        adverts.ShowVideo();
    }

    /// <summary>Shows an advert that pays a fixed number of points.</summary>
    public void ShowRewardedVideo()
    {
        Banner adverts = Banner.Instance;
        (adverts.videoReward, adverts.specialReward) = (Banner.UsualReward, false);
        adverts.ShowVideo();
    }
}
