/*
 * Builds the pause menu from one column of buttons and a slider for the camera distance. Some
 * buttons act at once through UIManager or the PauseMenuRelay. Others are made without an action,
 * and their objects are handed to UIManager, which can then show, hide or wire them to suit the
 * drive.
 */
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Halts the drive: on, back to the start, settings, home.</summary>
static class PauseScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        PauseMenuRelay relay = root.Add<PauseMenuRelay>();
        GameObject panel = root.AddPanel();
        panel.Add<Appear>();
        panel.Get<RectArea>()!.Pin(0.5f, 0.5f);
        panel.AddText(T("Paused"), TextStyle.Title);
        // Resume is both the first button and the one for the back key, so going back from the
        // pause continues the drive.
        Button resume = Add("Resume", "play", ui.Resume, ButtonKind.Main);
        (resume.IsBack, resume.IsFirst) = (true, true);
        Add("SetUpright", "reset", () => SetUpright(ui));
        Add("RestartLevel", "restart", relay.OnPressedRestartMission);
        // The four buttons with a null action do nothing by themselves; UIManager holds them by
        // its fields.
        ui.PauseMenuCancelMissionButton = Add("CancelMission", "flag", null).Object;
        ui.PauseMenuSelectMissionButton = Add("SelectMission", "map", null).Object;
        ui.PauseMenuSwitchVehicleButton = Add("SwitchVehicle", "truck", null).Object;
        ui.PauseMenuGarageButton = Add("Garage", "wrench", null).Object;
        Add("DrivingAids", "wheel", () => Open(MenusEnum.DrivingAssistanceMenu));
        Add("Settings", "settings", () => Open(MenusEnum.SettingsMenu));
        // The slider runs from 0.6 to 1.8 and starts at 1; the invariant format writes "1.2 x"
        // with a point in every language.
        ui.camDistanceSlider = panel.AddSlider(
            T("CameraDistance"),
            0.6f,
            1.8f,
            1,
            ui.SetCameraDistance,
            static v => FormattableString.Invariant($"{v:0.0} x")
        );
        ui.PauseMenuHomeButton = Add(
            "GoHome",
            "home",
            ui.ShowPauseMenuHomeYesNoModal,
            ButtonKind.Danger
        ).Object;

        Button Add(string id, string icon, Action? act, ButtonKind kind = ButtonKind.Normal) =>
            panel.AddButton(T(id), act, kind, icon);

        // Notes the pause menu as the last one before switching, so that the menu opened next has
        // a way back to it.
        void Open(MenusEnum menu)
        {
            ui.SetLastMenu((int)MenusEnum.PauseMenu);
            ui.ShowMenuEnum(menu);
        }
    }

    /// <summary>
    /// Ends the pause before the vehicle is reset. With no StartGame in the scene, or no selected
    /// vehicle, only the pause ends.
    /// </summary>
    static void SetUpright(UIManager ui)
    {
        ui.Resume();
        if (GameObject.FindFirst<StartGame>()?.selectedMobileCarController is MobileCarController c)
            c.ResetCar();
    }
}
