using static Vostrane.Game.DrivingAssistanceManager;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>
/// Settings for driving aids, their strengths, and how sharply the controls respond. They take effect when the screen is
/// closed.
/// </summary>
sealed class AidsScreen : Screen
{
    readonly GameObject list;

    public AidsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        (GameObject page, Explainer words) = root.AddDesk(T("DrivingAids"), Close);
        list = page.AddPanel().Growing().AddScroll();
        Toggle first = AddAid("Abs", AbsOn, AbsStrength);
        AddAid("Tcs", TcsOn, TcsStrength);
        AddAid("Esp", EspOn, EspStrength);
        AddAid("DriftHelp", AutoDriftOn, AutoDriftStrength);
        list.AddToggle("SlowSteering", SlowSteerOn);
        list.AddSlider("PedalSens", pedalSens);
        list.AddSlider("SteerSens", steerSens);
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton(T("ResetValues"), ResetValues, icon: "restart");
        foot.Object.AddSpace();
        foot.Object.AddButton(T("Apply"), Close, ButtonKind.Main, "check").Wide(Room.Small);
        words.Explain(first);
        root.AddMenuKeys();
    }

    Toggle AddAid(string id, Setting<bool> aid, Setting<int> strength)
    {
        Toggle toggle = list.AddToggle(id, aid);
        Slider slider = list.AddSlider(id + "Strength", strength);
        slider.Following(aid, () => slider.Interactable = aid.Value);
        toggle.Changed += on =>
        {
            // Strength 1 of a driving aid can hardly be felt, so switching the aid on raises it to 4.
            if (on && strength.Value == 1)
                strength.Value = 4;
        };
        return toggle;
    }

    void Close()
    {
        Apply();
        Ui.ShowMenuEnum(
            GameStateManager.isMenu ? UIManager.MenusEnum.MainMenu : UIManager.MenusEnum.PauseMenu
        );
    }
}
