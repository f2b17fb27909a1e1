using System.Collections;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Pauses and resumes a level, and prepares the pause menu.</summary>
public sealed class Pause(UIManager ui)
{
    bool asyncSaving;

    /// <summary>
    /// Handles the keys that pause the game: Escape and Start open the pause menu, another key opens photo mode. Start, if it is
    /// held on, also asks whether to restart the mission, or to go back to the start.
    /// </summary>
    internal void WatchKeys()
    {
        if (ui.currentMenu == (int)MenusEnum.PauseMenu && Input.HeldLong(PadButton.Start))
            ui.ScreenOf<PauseScreen>(MenusEnum.PauseMenu).AskForRestart();
        if (ui.isMenu || ui.IsHeld || Input.IsTyping || ui.currentMenu != (int)MenusEnum.InGameUI)
            return;
        if (Engine.Interface.TookKeys)
            return;
        // With a winch in use, the same button chooses what to hook it on to.
        bool pad =
            Input.HeldLong(PadButton.Right)
            && ui.controlUIManager is { WinchControls.WorksWinch: false };
        if (Keys.Photo.Pressed || pad)
        {
            PauseGame(true);
            ui.ShowPhotoModeSoon();
            return;
        }
        if (GameStateManager.fromMapEditor && Input.Pressed(Key.F5))
        {
            BackToEditor();
            return;
        }
        if (!Keys.Pause.Pressed && !Input.Pressed(PadButton.Start))
            return;
        // While the player aims a winch, the pause key only ends the aiming. The next press opens the pause menu.
        if (ui.controlUIManager?.WinchControls.LeaveAim() == true)
            return;
        if (GameStateManager.fromMapEditor)
            BackToEditor();
        else
            OpenPauseMenu();
    }

    /// <summary>Opens the pause menu, or closes it.</summary>
    public void TogglePause()
    {
        if (ui.currentMenu == (int)MenusEnum.PauseMenu)
            Resume();
        else if (ui.currentMenu == (int)MenusEnum.InGameUI)
            OpenPauseMenu();
    }

    public void OpenPauseMenu()
    {
        ui.ShowMenuEnum(MenusEnum.PauseMenu);
        PreparePauseMenu();
        PauseGame(true);
    }

    public void Resume()
    {
        PauseGame(false);
        ui.ShowMenuEnum(MenusEnum.InGameUI);
    }

    void PreparePauseMenu()
    {
        ui.StartRoutine(AsyncSave());
        ui.Viewpoint.camDist = CarCameras.cameraDistance.Value;
    }

    IEnumerator AsyncSave()
    {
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

    public void PauseGame(bool pause)
    {
        if (GameStateManager.isMenu || MultiplayerManager.InRoom)
            return;
        if (pause)
        {
            Mixer.TransitionTo(MixerStates.Paused, 0.01f);
            Clock.TimeScale = 0;
            return;
        }
        UnpauseAndEnableSound();
    }

    internal void UnpauseAndEnableSound()
    {
        Mixer.TransitionTo(MixerStates.Active, 0.01f);
        if (SettingsDataManager.Instance != null)
            AppliedSettings.ApplySoundVolume();
        Clock.TimeScale = 1;
    }

    public void ShowPauseMenuHomeYesNoModal()
    {
        if (GameStateManager.fromMapEditor)
            ui.ShowSmallYesNoModalWithGetText("LE_BackToEditor", BackToEditor, null);
        else
            ui.ShowSmallYesNoModalWithGetText(
                "ExitToMainMenuQ",
                () => ui.Travel.GoToMainMenu(true),
                null,
                "GoHome"
            );
    }

    void BackToEditor()
    {
        LevelDraft.Current?.Choose();
        ui.Travel.LoadLevel(LevelList.Editor - 1);
    }

    /// <summary>Makes the driving screen read all settings again after they have changed.</summary>
    void ReinitGameUI()
    {
        if (ui.Menus[(int)MenusEnum.InGameUI] is { } hud && hud != null && hud.Active)
            ui.StartRoutine(Rebind(hud));
    }

    static IEnumerator Rebind(GameObject hud)
    {
        hud.Active = false;
        yield return null;
        if (hud != null && GetInstance()?.currentMenu == (int)MenusEnum.InGameUI)
            hud.Active = true;
    }

    public void ShowControlsModalWithOutCheck() => ui.ShowModalEnum(ModalsEnum.ControlsModal);

    public void HideControlModal()
    {
        ui.HideModalEnum(ModalsEnum.ControlsModal);
        Preferences.SetBool("controlsModalDone", true);
        ui.Lesson.BeginFirstMission();
        ReinitGameUI();
    }
}
