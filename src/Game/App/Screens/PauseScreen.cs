using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>The game stands still: go on, put the truck right, change settings or go home.</summary>
static class PauseScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        GameObject dialog = root.AddDialog(T("Paused"));
        Button resume = dialog.AddButton(T("Resume"), ui.Resume, ButtonKind.Main, "play");
        (resume.IsFirst, resume.IsBack) = (true, true);
        dialog.AddButton(
            T("ResetVehicle"),
            () => After(ui, static driver => driver.ResetCar()),
            icon: "reset"
        );
        dialog.AddButton(
            T("RestartLevel"),
            () => After(ui, static driver => driver.RestartCar()),
            icon: "flag"
        );
        dialog.AddSlider(
            T("CameraDistance"),
            0.5f,
            2,
            Preferences.GetFloat("cameraDistance", 1),
            ui.SetCameraDistance,
            static v => $"{v * 100:0} %"
        );
        dialog.AddButton(
            T("Settings"),
            () => ui.ShowMenuEnum(MenusEnum.SettingsMenu),
            icon: "settings"
        );
        dialog.AddButton(T("Home"), ui.ShowPauseMenuHomeYesNoModal, icon: "garage");
    }

    static void After(UIManager ui, Action<MobileCarController> act)
    {
        ui.Resume();
        if (
            ui.startGame != null
            && ui.startGame!.selectedMobileCarController is MobileCarController driver
        )
            act(driver);
    }
}
