using System.Collections;

namespace Vostrane.Game;

/// <summary>The screen after a failed run, and the ways on from there and from a win.</summary>
public partial class UIManager
{
    /// <summary>Seconds in which the drive rolls out before its result is shown.</summary>
    const float RollOut = 2;

    public Text FailMenuReasonText = null!;
    public GameObject? FailMenuTryAgainButton;

    // Have no place in the day's event and in lessons, or in a room.
    public List<GameObject> FailMenuDisableableDaily = [];
    public List<GameObject> FailMenuDisableableMp = [];

    void SetupFailScreen()
    {
        NativeManager.SaveData(false, false);
        ShowAll(FailMenuDisableableDaily, !IsLed);
        // A newcomer can't leave before he has made it.
        Show(FailMenuTryAgainButton, !GameStateManager.Instance.dailyRaceMode);
        if (MultiplayerManager.InRoom)
            ShowAll(FailMenuDisableableMp, false);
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

    /// <summary>Loads the level anew.</summary>
    public void RestartLevel()
    {
        ShowMenuEnum(MenusEnum.LoadingPanel);
        GameStateManager.Instance.LoadSceneConservatively(GameStateManager.loadedLevelS);
    }
}
