using System.Globalization;

namespace Vostrane.Backend;

/// <summary>Reads lists such as "GD 50, Wax 3", which say in the rule files what things cost and contain.</summary>
static class Amounts
{
    static readonly string[] currencies = ["GD", "RP", "PT", "RM"];

    public static bool IsCurrency(string name) => currencies.Contains(name);

    /// <summary>Reads the amounts listed under a key. Wrong entries are reported and left out.</summary>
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
