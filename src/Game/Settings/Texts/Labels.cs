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

    const float MilesPerKilometre = 0.62f;

    /// <summary>Formats a distance given in kilometres, in the player's units and language.</summary>
    public static string Distance(float kilometres, string format = "0.0")
    {
        bool miles = SettingsDataManager.imperialUnits.Value;
        return $"{Figure(kilometres, format)} {T(miles ? "UnitMiles" : "UnitKilometres")}";
    }

    /// <summary>Speed in the units that the player has chosen, named in his language.</summary>
    public static string Speed(float kmh)
    {
        bool miles = SettingsDataManager.imperialUnits.Value;
        return $"{Figure(kmh, "0.0")} {T(miles ? "UnitMph" : "UnitKmh")}";
    }

    static string Figure(float kilometres, string format) =>
        (kilometres * (SettingsDataManager.imperialUnits.Value ? MilesPerKilometre : 1)).ToString(
            format,
            System.Globalization.CultureInfo.InvariantCulture
        );
}
