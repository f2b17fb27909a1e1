using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Hints at the foot of menus: the keys and gamepad buttons that work there.</summary>
static class MenuKeys
{
    /// <summary>
    /// Adds hints for the keys that select and go back, and for those that switch pages or vehicles if a text for them is
    /// given.
    /// </summary>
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
