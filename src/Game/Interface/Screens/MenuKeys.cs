using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Hints at the foot of menus: the keys and gamepad buttons that work there.</summary>
static class MenuKeys
{
    /// <summary>
    /// Shows at a button's right end the key, or the gamepad's button, that presses it from anywhere in its menu, or only while
    /// <c>when</c> is true.
    /// </summary>
    public static void AddKeySign(
        this Button button,
        string key,
        string pad,
        Func<bool>? when = null
    )
    {
        KeyHints sign = button.Object.AddKeyHints();
        sign.Area.Pin(1, 0.5f, right: -16);
        sign.Add(key, pad, "", "", when);
    }

    /// <summary>
    /// Adds hints to the foot of a menu that say what the keys do; who uses the mouse sees none. Enter selects and, if
    /// <c>back</c> is true, Escape goes back. <c>steps</c> is the id of a text for the keys that switch pages or vehicles;
    /// empty for none. On the control <c>on</c>, Enter does what the text with the id <c>does</c> says.
    /// </summary>
    public static KeyHints AddMenuKeys(
        this GameObject root,
        bool back = true,
        string steps = "",
        Selectable? on = null,
        string does = ""
    )
    {
        KeyHints hints = root.AddKeyHints();
        if (steps != "")
            hints.Add("PgUp PgDn", "LB RB", T(steps), "");
        if (on != null)
            hints.Add("Enter", "A", T(does), "", () => on.HasFocus);
        hints.Add("Enter", "A", T("KeySelect"), "", () => on is not { HasFocus: true });
        if (back)
            hints.Add("Esc", "B", T("KeyBack"), "");
        return hints;
    }
}
