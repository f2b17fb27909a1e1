using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Prepares players' names and texts for display.</summary>
public static class RoomNames
{
    /// <summary>Removes markup from a name. Names with the mark "@", and the player's own, are shown in yellow.</summary>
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
