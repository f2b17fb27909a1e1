using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Rows for the player's settings: each shows its setting's value, wherever that is changed, and changes it.</summary>
static class SettingRows
{
    public static Toggle AddToggle(this GameObject list, string id, Setting<bool> setting)
    {
        Toggle row = list.AddToggle(T(id), setting.Value, on => setting.Value = on).Explained(id);
        return row.Following(setting, () => row.SetSilently(setting.Value));
    }

    /// <summary>A slider in hundredths.</summary>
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

    /// <summary>Keeps a row up to date for as long as its screen lives.</summary>
    public static T Following<T>(this T row, ISetting setting, Action show)
        where T : Component
    {
        setting.Changed += show;
        row.Object.Add<WhenDestroyed>().Act += () => setting.Changed -= show;
        return row;
    }
}
