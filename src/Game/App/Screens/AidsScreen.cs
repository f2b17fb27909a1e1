/*
 * Builds a page whose toggles and sliders start from the values in DrivingAssistanceManager and
 * report each change to its setters. The widgets are kept in the manager's own fields, which lets
 * Reset bring them into line with the restored values. Saving waits until Close, which then opens
 * the menu that fits the place.
 */
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Driving aids with their strengths, and how sharply the controls answer.</summary>
static class AidsScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        DrivingAssistanceManager a = DrivingAssistanceManager.Instance;
        // Going back runs the same Close as the Apply button, so changes are saved on either way
        // out.
        GameObject page = root.AddPage(T("DrivingAids"), () => Close(a, ui));
        GameObject list = page.AddPanel().Growing().AddScroll();
        a.AbsToggle = list.AddToggle(T("Abs"), a.AbsOn, a.SetAbsOn);
        a.AbsSlider = Strength(list, "AbsStrength", a.AbsStrength, a.SetAbsStrength);
        a.TcsToggle = list.AddToggle(T("Tcs"), a.TcsOn, a.SetTcsOn);
        a.TcsSlider = Strength(list, "TcsStrength", a.TcsStrength, a.SetTcsStrength);
        a.EspToggle = list.AddToggle(T("Esp"), a.EspOn, a.SetEspOn);
        a.EspSlider = Strength(list, "EspStrength", a.EspStrength, a.SetEspStrength);
        a.AutoDriftToggle = list.AddToggle(T("DriftHelp"), a.AutoDriftOn, a.SetAutoDriftOn);
        a.AutoDriftSlider = Strength(
            list,
            "DriftHelpStrength",
            a.AutoDriftStrength,
            a.SetAutoDriftStrength
        );
        a.SlowSteerToggle = list.AddToggle(T("SlowSteering"), a.SlowSteerOn, a.SetSlowSteerOn);
        // The two sensitivities run from 1 to 10, the strengths above only to 7.
        a.PedalSensSlider = Strength(list, "PedalSens", a.pedalSens, a.SetPedalSens, 10);
        a.SteerSensSlider = Strength(list, "SteerSens", a.steerSens, a.SetSteerSens, 10);
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton(T("ResetValues"), () => Reset(a), icon: "restart");
        foot.Object.AddSpace();
        foot.Object.AddButton(T("Apply"), () => Close(a, ui), ButtonKind.Main, "check")
            .Wide(Room.Small);
    }

    static void Reset(DrivingAssistanceManager aids)
    {
        // Values first, then the widgets that show them. Nothing is saved here; that happens in
        // Close.
        aids.ResetValues();
        aids.SetSlidersAndToggles();
    }

    static void Close(DrivingAssistanceManager aids, UIManager ui)
    {
        aids.SaveValues();
        // In a level this returns to the pause menu without calling PauseGame, so time stays as it
        // was when the aids were opened.
        ui.ShowMenuEnum(
            GameStateManager.isMenu ? UIManager.MenusEnum.MainMenu : UIManager.MenusEnum.PauseMenu
        );
    }

    static Slider Strength(
        GameObject list,
        string id,
        int value,
        Action<float> changed,
        int most = 7
    )
    {
        // The lowest step is 1, so a slider can't turn an aid off; that is left to its toggle.
        Slider slider = list.AddSlider(T(id), 1, most, value, changed, static v => $"{(int)v}");
        slider.WholeNumbers = true;
        return slider;
    }
}
