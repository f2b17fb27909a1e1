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
    public Slider? camDistanceSlider;

    /// <summary>Where the picture mode leads back to, -1 for nowhere.</summary>
    int lastScreenshotMenu = -1;

    public GameObject? PauseMenuCancelMissionButton;
    public GameObject? PauseMenuGarageButton;
    public GameObject? PauseMenuSwitchVehicleButton;
    public GameObject? PauseMenuSelectMissionButton;
    public GameObject? PauseMenuHomeButton;

    /// <summary>What is told of the room, in a room.</summary>
    public GameObject? PauseMenuMpParent;
    public Text? PauseMenuRoomName;
    public Text? PauseMenuRoomPrivate;
    public Text? PausePlayersInRoom;
    public Text? PausePing;
    public Text? PauseRegionText;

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
        camDist = Preferences.GetFloat("cameraDistance", 1);
        if (camDistanceSlider != null)
            camDistanceSlider!.SetSilently(camDist);
        ShowMissionButtons();
        ShowRoom();
    }

    /// <summary>Shows what can be done now: a mission must be cancelled first, and the day's event and the first lesson allow no choice.</summary>
    void ShowMissionButtons()
    {
        GameStateManager state = GameStateManager.Instance;
        MissionController? missions = MissionController.Current;
        bool running = missions is { restrictMissionStarts: true };
        bool bound =
            state.dailyRaceMode || missions != null && state is { ftueActive: true, ftueStage: 2 };
        bool free = !running && !bound;
        Show(PauseMenuCancelMissionButton, running && !bound);
        Show(PauseMenuGarageButton, free && missions != null && DrivesOwn);
        Show(
            PauseMenuSwitchVehicleButton,
            free && GarageManager.Instance.garageData.ownedVehicles is { Count: > 1 }
        );
        Show(PauseMenuSelectMissionButton, free && missions != null || MultiplayerManager.InRoom);
        Show(PauseMenuHomeButton, !bound || state.dailyRaceMode);
    }

    /// <summary>A borrowed vehicle can't be changed.</summary>
    bool DrivesOwn =>
        startGame is { selectedVehicleInfo.vehiclePreset: { } build }
        && GarageManager.Instance.garageData.ownedVehicles?.Contains(build) == true;

    static void Show(GameObject? part, bool show)
    {
        if (part != null)
            part!.Active = show;
    }

    internal void ShowRoom()
    {
        RoomFigures? room = MultiplayerManager.InRoom ? MultiplayerManager.instance.Room : null;
        Show(PauseMenuMpParent, room is not null);
        if (room is null || PauseMenuMpParent == null)
            return;
        PauseMenuRoomName!.Content = $"{T("RoomName")} {room.Name}";
        PauseMenuRoomPrivate!.Content = T(room.IsPrivate ? "PrivateRoom" : "PublicRoom");
        PauseMenuRoomPrivate.Colour = room.IsPrivate
            ? Color.White
            : new Color(1, 0.92156863f, 0.015686275f);
        PausePlayersInRoom!.Content = $"{T("PlayersInRoom")} {room.Players}";
        PausePing!.Content = $"{T("Ping")} {room.Ping}ms";
        PauseRegionText!.Content = $"{T("CurrentRegion")} {room.Region}";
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
            Mixer.TransitionTo(StartGame.PausedSnapshot, 0.01f);
            Clock.TimeScale = 0;
            return;
        }
        UnpauseAndEnableSound();
        ShowHideBGPanel(false);
    }

    void UnpauseAndEnableSound()
    {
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
            ShowSmallYesNoModalWithGetText("ExitToMainMenuQ", () => GoToMainMenu(true), null);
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
        if (hud != null && GetInstance()?.currentMenu == (int)MenusEnum.InGameUI)
            hud.Active = true;
    }

    void ShowControlsModalWithCheck()
    {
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
        if (dist is >= 0.95f and <= 1.05f)
            dist = 1;
        rig.zoomAmount = camDist = dist;
        Preferences.SetFloat("cameraDistance", dist);
        Preferences.Save();
    }

    public void SetLastScreenshotMenu(int menu) => lastScreenshotMenu = menu;

    public void ShowLastScreenshotMenu()
    {
        if (lastScreenshotMenu != -1)
            ShowMenu(lastScreenshotMenu);
    }
}
