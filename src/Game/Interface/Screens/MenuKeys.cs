using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Hints at the foot of menus: the keys and gamepad buttons that work there.</summary>
static class MenuKeys
{
    /// <summary>Adds hints for choosing, for the way back if there is one, and for stepping between pages or vehicles if a text names it.</summary>
    public static void AddMenuKeys(this GameObject root, bool back = true, string steps = "")
    {
        KeyHints hints = root.AddKeyHints();
        if (steps != "")
            hints.Add("PgUp PgDn", "LB RB", T(steps));
        hints.Add("Enter", "A", T("KeySelect"));
        if (back)
            hints.Add("Esc", "B", T("KeyBack"));
    }
}
