using static Vostrane.Game.DrivingAssistanceManager;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Driving aids with their strengths, and how sharply the controls answer.</summary>
static class AidsScreen
{
    public static void Build(GameObject root, UIManager ui)
    {
        DrivingAssistanceManager a = DrivingAssistanceManager.Instance;
        (GameObject page, Explainer words) = root.AddDesk(T("DrivingAids"), () => Close(a, ui));
        GameObject list = page.AddPanel().Growing().AddScroll();
        (a.AbsToggle, a.AbsSlider) = Add(
            "Abs",
            a.AbsOn,
            a.SetAbsOn,
            a.AbsStrength,
            a.SetAbsStrength
        );
        (a.TcsToggle, a.TcsSlider) = Add(
            "Tcs",
            a.TcsOn,
            a.SetTcsOn,
            a.TcsStrength,
            a.SetTcsStrength
        );
        (a.EspToggle, a.EspSlider) = Add(
            "Esp",
            a.EspOn,
            a.SetEspOn,
            a.EspStrength,
            a.SetEspStrength
        );
        (a.AutoDriftToggle, a.AutoDriftSlider) = Add(
            "DriftHelp",
            a.AutoDriftOn,
            a.SetAutoDriftOn,
            a.AutoDriftStrength,
            a.SetAutoDriftStrength
        );
        a.SlowSteerToggle = list.AddToggle(T("SlowSteering"), a.SlowSteerOn, a.SetSlowSteerOn)
            .Explained("SlowSteering");
        a.PedalSensSlider = Strength(
            list,
            "PedalSens",
            a.pedalSens,
            a.SetPedalSens,
            MostSensitivity
        );
        a.SteerSensSlider = Strength(
            list,
            "SteerSens",
            a.steerSens,
            a.SetSteerSens,
            MostSensitivity
        );
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton(T("ResetValues"), a.ResetValues, icon: "restart");
        foot.Object.AddSpace();
        foot.Object.AddButton(T("Apply"), () => Close(a, ui), ButtonKind.Main, "check")
            .Wide(Room.Small);
        words.Explain(a.AbsToggle);
        root.AddMenuKeys();

        (Toggle, Slider) Add(
            string id,
            bool on,
            Action<bool> switched,
            int strength,
            Action<float> changed
        )
        {
            Toggle toggle = list.AddToggle(T(id), on, switched).Explained(id);
            Slider slider = Strength(list, id + "Strength", strength, changed);
            slider.Interactable = on;
            toggle.Changed += now =>
            {
                slider.Interactable = now;
                // The lowest strength is as good as off: whoever switches an aid on wants to feel it.
                if (now && slider.Value <= 1)
                    slider.Value = 4;
            };
            return (toggle, slider);
        }
    }

    static void Close(DrivingAssistanceManager aids, UIManager ui)
    {
        aids.SaveValues();
        ui.ShowMenuEnum(
            GameStateManager.isMenu ? UIManager.MenusEnum.MainMenu : UIManager.MenusEnum.PauseMenu
        );
    }

    static Slider Strength(
        GameObject list,
        string id,
        int value,
        Action<float> changed,
        int most = MostStrength
    )
    {
        Slider slider = list.AddSlider(T(id), 1, most, value, changed, static v => $"{(int)v}");
        slider.WholeNumbers = true;
        return slider.Explained(id);
    }
}
