/*
 * Switches between the driving screen and the pause menu, with currentMenu deciding which way to
 * go. Opening shows the menu, starts a save and then stops time through Clock.TimeScale; closing
 * undoes the stop before the driving screen returns. The camera distance that the player chooses
 * is stored and applied here too.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Pausing a level, and leaving it.</summary>
public partial class UIManager
{
    public bool asyncSaving;
    public float camDist = 1;

    /// <summary>Opens the pause menu, or closes it.</summary>
    public void TogglePause()
    {
        // With any other menu open neither branch runs, so the pause key does nothing there.
        if (currentMenu == (int)MenusEnum.PauseMenu)
            Resume();
        else if (currentMenu == (int)MenusEnum.InGameUI)
        {
            ShowMenuEnum(MenusEnum.PauseMenu);
            PreparePauseMenu();
            PauseGame(true);
        }
    }

    public void Resume()
    {
        PauseGame(false);
        ShowMenuEnum(MenusEnum.InGameUI);
    }

    public void PreparePauseMenu() => StartRoutine(AsyncSave());

    /// <summary>One save for each opening.</summary>
    public IEnumerator AsyncSave()
    {
        if (asyncSaving)
            yield break;
        // Held for one frame, so that a second call in the same frame ends without saving again.
        asyncSaving = true;
        NativeManager.SaveData(false, false);
        yield return null;
        asyncSaving = false;
    }

    public void PauseGame(bool pause)
    {
        // In the yard and in a multiplayer room time runs on; the pause menu still opens, because
        // TogglePause shows it before calling this.
        if (isMenu || MultiplayerManager.InRoom)
            return;
        if (!pause)
        {
            UnpauseAndEnableSound();
            ShowHideBGPanel(false);
            return;
        }
        Mixer.TransitionTo("paused", 0.01f);
        Clock.TimeScale = 0;
    }

    public void UnpauseAndEnableSound()
    {
        Mixer.TransitionTo(startGame == null ? "exterior" : startGame!.ActiveSnapshot, 0.01f);
        Clock.TimeScale = 1;
    }

    public void ShowPauseMenuHomeYesNoModal() =>
        ShowSmallYesNoModalWithGetText("ExitToMainMenuQ", GoToMainMenu, null);

    public void SetCameraDistance(float dist)
    {
        // Snaps to the normal distance: 0.97 becomes 1, while 0.95 itself stays.
        if (dist is > 0.95f and < 1.05f)
            dist = 1;
        camDist = dist;
        Preferences.SetFloat("cameraDistance", dist);
        Preferences.Save();
        if (Camera.Main is { } camera && camera.Get<CarCameras>() is { } rig)
            rig.zoomAmount = dist;
    }
}
