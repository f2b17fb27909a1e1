namespace Vostrane.Game;

/// <summary>Formats texts for the interface in the player's language.</summary>
public static class Labels
{
    public static string T(string id) => TextManager.GetText(id);

    /// <summary>Returns the text of an id with the given values in its placeholders {0}, {1} and so on.</summary>
    public static string T(string id, params ReadOnlySpan<object?> values) =>
        string.Format(
            System.Globalization.CultureInfo.InvariantCulture,
            TextManager.GetText(id),
            values
        );

    /// <summary>A text with a number, in the form that the number needs: "1 vote", "2 votes".</summary>
    public static string Count(string id, int number) =>
        string.Format(
            System.Globalization.CultureInfo.InvariantCulture,
            Form(TextManager.GetText(id), number),
            Grouped(number)
        );

    /// <summary>
    /// Chooses a number's form of a text. The forms stand side by side, divided by "|": two in most languages, three in
    /// Russian (for 1, for 2 to 4, and for 5 and more).
    /// </summary>
    internal static string Form(string text, int number)
    {
        string[] forms = text.Split('|');
        int form =
            forms.Length < 3 ? (number == 1 ? 0 : 1)
            : number % 100 is >= 11 and <= 14 ? 2
            : (number % 10) switch
            {
                1 => 0,
                2 or 3 or 4 => 1,
                _ => 2,
            };
        return forms[Math.Min(form, forms.Length - 1)];
    }

    /// <summary>A number with a space between thousands.</summary>
    public static string Grouped(int number) =>
        number.ToString("#,0", System.Globalization.CultureInfo.InvariantCulture).Replace(',', ' ');

    const float MilesPerKilometre = 0.62f;

    /// <summary>Formats a distance given in kilometres, in the player's units and language.</summary>
    public static string Distance(float kilometres, string format = "0.0")
    {
        bool miles = SettingsDataManager.imperialUnits.Value;
        return $"{Figure(kilometres, format)} {T(miles ? "UnitMiles" : "UnitKilometres")}";
    }

    const float FeetInMetre = 3.28084f;

    /// <summary>Formats a short distance, given in metres, in the player's units and language.</summary>
    public static string Metres(float metres) =>
        SettingsDataManager.imperialUnits.Value
            ? $"{MathF.Round(metres * FeetInMetre)} {T("UnitFeet")}"
            : $"{MathF.Round(metres)} {T("UnitMetres")}";

    /// <summary>Speed in the units that the player has chosen, named in his language.</summary>
    public static string Speed(float kmh)
    {
        bool miles = SettingsDataManager.imperialUnits.Value;
        return $"{Figure(kmh, "0.0")} {T(miles ? "UnitMph" : "UnitKmh")}";
    }

    const float PoundsPerKilogram = 2.2046f;

    /// <summary>
    /// Converts a weight to the units that the player has chosen. Returns the amount, and the unit's name in his language.
    /// </summary>
    public static (float Amount, string Unit) Weight(float kilograms) =>
        SettingsDataManager.imperialUnits.Value
            ? (kilograms * PoundsPerKilogram, T("UnitPounds"))
            : (kilograms, T("UnitKilograms"));

    static string Figure(float kilometres, string format) =>
        (kilometres * (SettingsDataManager.imperialUnits.Value ? MilesPerKilometre : 1)).ToString(
            format,
            System.Globalization.CultureInfo.InvariantCulture
        );
}
