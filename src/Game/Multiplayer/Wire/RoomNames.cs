using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Names as the players of a room read them.</summary>
public static class RoomNames
{
    /// <summary>Shows in yellow whose name carries the mark, and the player's own.</summary>
    public static string CheckPremiumNameAndAddColor(string input, out bool prem, bool mine)
    {
        prem = mine || input.Contains('@');
        string name = Plain(input);
        return prem ? $"<color=yellow>{name.Replace("@", "")}</color>" : name;
    }

    public static string CheckPremiumNameAndAddColor(string input, bool mine) =>
        CheckPremiumNameAndAddColor(input, out _, mine);

    /// <summary>A text from outside without the means to write markup, further lines or backwards.</summary>
    internal static string Plain(string text) =>
        PlayerName.OneLine(text).Replace('<', '*').Replace('>', '*');
}
