/*
 * Halts a level by stopping the clock and blending the mixer to its paused snapshot, and undoes
 * both when driving goes on. Whether a key press or toggle opens the pause menu or leaves it is
 * decided by currentMenu. Opening shows the menu, starts a save and then stops the clock; Resume
 * starts the clock before it brings the driving screen back. The questions for leaving a level,
 * the controls window, the camera's distance and the way back from the picture mode are handled
 * here too.
 */
using System.Collections;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Halting a level and going on, and what the pause menu needs.</summary>
public partial class UIManager
{
    /// <summary>The level in which maps are made.</summary>
    const int EditorLevel = 22;

    bool asyncSaving;

    /// <summary>How far the chase camera stands off, as the player likes it; 1 is usual.</summary>
    float camDist = 1;

    /// <summary>Where the picture mode leads back to, -1 for nowhere.</summary>
    int lastScreenshotMenu = -1;

    /// <summary>Escape and Start open the pause menu while driving, and close it again.</summary>
    void WatchPauseKey()
    {
        if (isMenu || Input.IsTyping || currentMenu != (int)MenusEnum.InGameUI)
            return;
        if ((Keys.Pause.Pressed || Input.Pressed(PadButton.Start)) && !Engine.Interface.TookKeys)
            OpenPauseMenu();
    }

    /// <summary>Opens the pause menu, or closes it.</summary>
    public void TogglePause()
    {
        // Acts in just these two menus; with any other open, such as a result, the call does
        // nothing.
        if (currentMenu == (int)MenusEnum.PauseMenu)
            Resume();
        else if (currentMenu == (int)MenusEnum.InGameUI)
            OpenPauseMenu();
    }

    public void OpenPauseMenu()
    {
        ShowMenuEnum(MenusEnum.PauseMenu);
        PreparePauseMenu();
        PauseGame(true);
    }

    public void Resume()
    {
        PauseGame(false);
        ShowMenuEnum(MenusEnum.InGameUI);
    }

    void PreparePauseMenu()
    {
        StartRoutine(AsyncSave());
        camDist = CarCameras.cameraDistance.Value;
    }

    static void Show(GameObject? part, bool show)
    {
        if (part != null)
            part!.Active = show;
    }

    IEnumerator AsyncSave()
    {
        // The flag stays set from the save until the routine goes on after its yield, so a second
        // call in between ends without saving again. The finally block clears it even if SaveData
        // throws, as otherwise no later pause could save.
        if (asyncSaving)
            yield break;
        asyncSaving = true;
        try
        {
            NativeManager.SaveData(false, false);
            yield return null;
        }
        finally
        {
            asyncSaving = false;
        }
    }

    /// <summary>
    /// In a menu scene or a multiplayer room neither direction touches clock or sound, so there the
    /// pause menu opens while the game runs on.
    /// </summary>
    public void PauseGame(bool pause)
    {
        if (GameStateManager.isMenu || MultiplayerManager.InRoom)
            return;
        if (pause)
        {
            Mixer.TransitionTo(StartGame.PausedSnapshot, 0.01f);
            Clock.TimeScale = 0;
            return;
        }
        UnpauseAndEnableSound();
        ShowHideBGPanel(false);
    }

    void UnpauseAndEnableSound()
    {
        // Falls back to the exterior snapshot if no StartGame, or no active snapshot, is found.
        Mixer.TransitionTo(FindStartGame()?.ActiveSnapshot ?? StartGame.ExteriorSnapshot, 0.01f);
        if (SettingsDataManager.Instance != null)
            SettingsDataManager.Instance!.ApplySoundVolume();
        Clock.TimeScale = 1;
    }

    public void ShowPauseMenuHomeYesNoModal()
    {
        if (GameStateManager.fromMapEditor)
            ShowSmallYesNoModalWithGetText("LE_BackToEditor", BackToEditor, null);
        else
            ShowSmallYesNoModalWithGetText(
                "ExitToMainMenuQ",
                () => GoToMainMenu(true),
                null,
                "GoHome"
            );
    }

    void BackToEditor()
    {
        LoadLevel(EditorLevel);
        GameStateManager.fromMapEditor = false;
    }

    /// <summary>Lets the driving screen bind itself anew, so that changed settings show.</summary>
    public void ReinitGameUI()
    {
        if (Menus[(int)MenusEnum.InGameUI] is { } hud && hud != null && hud.Active)
            StartRoutine(Rebind(hud));
    }

    static IEnumerator Rebind(GameObject hud)
    {
        hud.Active = false;
        yield return null;
        // A frame has passed, so the screen may be gone or another menu open; switching it on
        // regardless would lay it over that menu.
        if (hud != null && GetInstance()?.currentMenu == (int)MenusEnum.InGameUI)
            hud.Active = true;
    }

    void ShowControlsModalWithCheck()
    {
        // HideControlModal sets this key, so the window comes up at each check until it has been
        // closed that way.
        if (!Preferences.GetBool("controlsModalDone"))
            ShowControlsModalWithOutCheck();
    }

    public void ShowControlsModalWithOutCheck() => ShowModalEnum(ModalsEnum.ControlsModal);

    public void HideControlModal()
    {
        HideModalEnum(ModalsEnum.ControlsModal);
        Preferences.SetBool("controlsModalDone", true);
        GameStateManager.Instance.ftueMissionPause = false;
        ReinitGameUI();
    }

    public void SetCameraDistance(float dist)
    {
        if (Camera.Main is not { } camera || camera.Get<CarCameras>() is not { } rig)
            return;
        // Snaps to the usual distance when close to it: 1.03 becomes 1, while 1.06 stays as it is.
        if (dist is >= 0.95f and <= 1.05f)
            dist = 1;
        rig.zoomAmount = camDist = dist;
        CarCameras.cameraDistance.Value = dist;
    }

    public void SetLastScreenshotMenu(int menu) => lastScreenshotMenu = menu;

    /// <summary>Frames a picture of what is in view, and comes back here.</summary>
    public void ShowPhotoMode()
    {
        // Has to be noted before the next call changes currentMenu, or the way back would lead to
        // the picture mode itself.
        SetLastScreenshotMenu(currentMenu);
        ShowMenuEnum(MenusEnum.ScreenshotMenu);
    }

    public void ShowLastScreenshotMenu()
    {
        if (lastScreenshotMenu != -1)
            ShowMenu(lastScreenshotMenu);
    }
}
