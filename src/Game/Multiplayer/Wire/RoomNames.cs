using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Prepares players' names and texts for display.</summary>
public static class RoomNames
{
    /// <summary>
    /// Returns a name without markup. The player's own name (<c>mine</c>), and those with the mark "@", are yellow;
    /// <c>prem</c> is true for them.
    /// </summary>
    public static string CheckPremiumNameAndAddColor(string input, out bool prem, bool mine)
    {
        prem = mine || input.Contains('@');
        string name = Plain(input);
        return prem ? $"<color=yellow>{name.Replace("@", "")}</color>" : name;
    }

    public static string CheckPremiumNameAndAddColor(string input, bool mine) =>
        CheckPremiumNameAndAddColor(input, out _, mine);

    /// <summary>
    /// Makes a text from another player safe to show: no markup, no line breaks, no characters that reverse its direction.
    /// </summary>
    internal static string Plain(string text) =>
        PlayerName.OneLine(text).Replace('<', '*').Replace('>', '*');
}
