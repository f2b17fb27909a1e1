using System.Globalization;

namespace Vostrane.Backend;

/// <summary>
/// Reads lists of currencies and items with their amounts, such as "GD 50, Wax 3" for 50 gold and 3 pieces of wax. Rule files
/// use them for prices and for the contents of boxes.
/// </summary>
static class Amounts
{
    static readonly string[] currencies = ["GD", "RP", "PT", "RM"];

    public static bool IsCurrency(string name) => currencies.Contains(name);

    /// <summary>
    /// Reads a list of names with amounts, such as an item's price in each currency. Wrong entries are reported and left out.
    /// </summary>
    public static Dictionary<string, int> Read(SectionText text, TextSection section, string key)
    {
        Dictionary<string, int> amounts = [];
        foreach (string part in section.Text(key).Split(',', StringSplitOptions.TrimEntries))
            if (part == "")
                continue;
            else if (
                part.Split(' ') is [var name, var number]
                && int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out int n)
            )
                amounts[name] = n;
            else
                text.Report(section.Line, $"{key} must hold names and amounts, not \"{part}\"");
        return amounts;
    }
}
