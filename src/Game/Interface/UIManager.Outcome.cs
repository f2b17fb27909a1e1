using System.Collections;
using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>What the screen tells of a mission's end, and the ways on from there.</summary>
public partial class UIManager
{
    /// <summary>Seconds in which the drive rolls out before its result is shown.</summary>
    const float RollOut = 2;

    /// <summary>Has the rules tell what comes of missions, or no longer.</summary>
    void HearOfMissions(bool hear)
    {
        Mission.Ended -= ShowResult;
        Mission.Failed -= ShowFailure;
        SpecialMission.Thanked -= ShowThanks;
        if (!hear)
            return;
        Mission.Ended += ShowResult;
        Mission.Failed += ShowFailure;
        SpecialMission.Thanked += ShowThanks;
    }

    MobileCarController? Driver =>
        startGame == null ? null : startGame!.selectedMobileCarController as MobileCarController;

    void ShowResult(RunResult result)
    {
        Prepare(MenusEnum.WinMenu);
        ((WinScreen)Screen.Of(Menus[(int)MenusEnum.WinMenu])!).Show(result);
        lastMissionReward = result.Reward;
        Driver.Living()?.showWinMenu();
        ShowMenuWithAdAfterFinish((int)MenusEnum.WinMenu);
        if (!GameStateManager.Instance.ftueActive)
            return;
        Analytics.DesignEvent(
            result.Kind == RunKind.Crawl ? "FTUE:FinishedCrawl" : "FTUE:FinishedRace"
        );
        FtueStartStage3();
    }

    void ShowFailure(string reason)
    {
        Prepare(MenusEnum.FailMenu);
        ((FailScreen)Screen.Of(Menus[(int)MenusEnum.FailMenu])!).Show(reason);
        Driver.Living()?.showFailureMenu();
        ShowMenuWithAd((int)MenusEnum.FailMenu);
    }

    void ShowThanks(SpecialMission mission)
    {
        SpecialMissionManager.Instance.PrepInfoModalMessage(
            mission.backendId,
            mission.characterJob,
            mission.characterName,
            mission.backendId + "_win"
        );
        ShowModalEnum(ModalsEnum.CharMission);
    }

    /// <summary>Opens a menu at which an advert may come first. There are none.</summary>
    public void ShowMenuWithAd(int menu) => ShowMenu(menu);

    /// <summary>The same after a drive that was finished.</summary>
    void ShowMenuWithAdAfterFinish(int menu) => StartRoutine(ShowAfterFinish(menu));

    IEnumerator ShowAfterFinish(int menu)
    {
        ShowMenuEnum(MenusEnum.FinishBlocker);
        yield return Wait.RealSeconds(RollOut);
        if (currentMenu == (int)MenusEnum.FinishBlocker)
            ShowMenu(menu);
    }

    /// <summary>All markers are there again.</summary>
    internal void ResetMarkers() => Get<MissionSelectionManager>()?.ResetHalos();

    /// <summary>From a result back to the wheel.</summary>
    public void DriveOn()
    {
        ResetMarkers();
        Driver.Living()?.ReleaseBrakes();
        Resume();
    }

    /// <summary>The mission that just ended once more, in a vehicle that holds.</summary>
    public void TryAgain()
    {
        DriveOn();
        if (startGame != null && startGame!.selectedCar != null)
            startGame.selectedCar!.Get<VehicleInfo>()?.RepairVehicle();
        if (Get<MissionSelectionManager>() is { } missions)
            missions.StartAgain();
    }

    /// <summary>Back to the start at once; who drives a mission is asked first, and then begins it again.</summary>
    public void AskForRestart()
    {
        if (MissionController.Current is not { restrictMissionStarts: true } missions)
        {
            if (
                startGame != null
                && startGame!.selectedMobileCarController is MobileCarController c
            )
                c.RestartCar();
            return;
        }
        PauseGame(true);
        ShowSmallYesNoModalWithGetText("RestartMissionQ", Again, Resume);

        void Again()
        {
            missions.RestartMission();
            Resume();
        }
    }

    /// <summary>Loads the level anew.</summary>
    public void RestartLevel()
    {
        ShowMenuEnum(MenusEnum.LoadingPanel);
        Clock.TimeScale = 1;
        GameStateManager.Instance.LoadSceneConservatively(GameStateManager.loadedLevelS);
    }
}
