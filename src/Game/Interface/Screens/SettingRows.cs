using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Adds controls for the player's settings. Each shows its setting's current value and changes it.</summary>
static class SettingRows
{
    public static Toggle AddToggle(this GameObject list, string id, Setting<bool> setting)
    {
        Toggle row = list.AddToggle(T(id), setting.Value, on => setting.Value = on).Explained(id);
        return row.Following(setting, () => row.SetSilently(setting.Value));
    }

    /// <summary>Adds a slider for a setting, whose value is shown in percent.</summary>
    public static Slider AddSlider(this GameObject list, string id, Setting<float> setting)
    {
        Slider row = list.AddSlider(
                T(id),
                setting.Least,
                setting.Most,
                setting.Value,
                v => setting.Value = v,
                static v => $"{v * 100:0} %"
            )
            .Explained(id);
        return row.Following(setting, () => row.SetSilently(setting.Value));
    }

    /// <summary>Adds a slider that moves in whole steps, shown as numbers unless the steps have names.</summary>
    public static Slider AddSlider(
        this GameObject list,
        string id,
        Setting<int> setting,
        Func<int, string>? name = null
    )
    {
        Slider row = list.AddSlider(
                T(id),
                setting.Least,
                setting.Most,
                setting.Value,
                v => setting.Value = Maths.Round(v),
                v => name is null ? $"{(int)v}" : name((int)v)
            )
            .Explained(id);
        row.WholeNumbers = true;
        return row.Following(setting, () => row.SetSilently(setting.Value));
    }

    /// <summary>Adds a list of options to choose from, in the order of the setting's values.</summary>
    public static Dropdown AddChoice<TValue>(
        this GameObject list,
        string id,
        Setting<TValue> setting,
        params (TValue Value, string Name)[] options
    )
        where TValue : notnull
    {
        Dropdown row = list.AddChoice(
                T(id),
                options.Select(static o => o.Name),
                Place(),
                n => setting.Value = options[n].Value
            )
            .Explained(id);
        return row.Following(setting, () => row.SetSilently(Place()));

        int Place() => Array.FindIndex(options, o => o.Value.Equals(setting.Value));
    }

    /// <summary>
    /// Adds the list of languages. Each is written in its own language, so that a player finds his even if he can't read the
    /// menu.
    /// </summary>
    public static Dropdown AddLanguages(this GameObject list, UIManager ui) =>
        list.AddChoice(
                T("Language"),
                ["English", "Русский", "Español"],
                ui.languageManager!.languageIndex,
                ui.SwitchLanguage
            )
            .Explained("Language");

    /// <summary>Adds a button that sets a setting to one of its values; it is highlighted while that value is set.</summary>
    public static Button AddOption<TValue>(
        this Row row,
        string id,
        Setting<TValue> setting,
        TValue value
    )
        where TValue : notnull
    {
        Button button = row.Object.AddButton(T(id), () => setting.Value = value);
        return button.Following(setting, Show);

        void Show()
        {
            button.IsChosen = setting.Value.Equals(value);
            button.Interactable = !button.IsChosen;
        }
    }

    /// <summary>Updates a control whenever its setting changes, for as long as the control exists.</summary>
    public static TControl Following<TControl>(this TControl control, ISetting setting, Action show)
        where TControl : Component
    {
        show();
        setting.Changed += show;
        control.Object.Add<WhenShown>().Act = show;
        control.Object.Add<WhenDestroyed>().Act = () => setting.Changed -= show;
        return control;
    }
}
