using System.Text.RegularExpressions;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Prepares players' names and texts for display.</summary>
public static partial class RoomNames
{
    /// <summary>
    /// Returns a player's name for display, without markup. The name is yellow, and <c>prem</c> true, if it is the player's
    /// own (<c>mine</c>) or contains "@", which the game appends to every name that it sends to others.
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
    /// A player's name as it stands in a line of the game itself: bold, so that nobody takes words in it for the game's.
    /// </summary>
    internal static string Bold(string name) => $"<b>{Plain(name.Replace("@", ""))}</b>";

    /// <summary>
    /// Makes a text from another player safe to show: no markup, no line breaks, no characters that reverse its direction. It
    /// also can't fake another player's line by a wide gap, or cover other lines with marks.
    /// </summary>
    internal static string Plain(string text) =>
        ManyMarks()
            .Replace(Gap().Replace(FormulaLetters().Replace(PlayerName.OneLine(text), ""), " "), "")
            .Replace('<', '*')
            .Replace('>', '*');

    /// <summary>Finds the bold and italic letters of formulas. They would look like a name, as only names are bold in the chat.</summary>
    [GeneratedRegex(@"\uD835[\uDC00-\uDFFF]")]
    private static partial Regex FormulaLetters();

    [GeneratedRegex(@"\s{2,}")]
    private static partial Regex Gap();

    /// <summary>Finds the accents and other marks of a letter from the fourth one on.</summary>
    [GeneratedRegex(@"(?<=\p{M}{3})\p{M}+")]
    private static partial Regex ManyMarks();
}
