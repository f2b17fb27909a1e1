namespace Vostrane.Game;

/// <summary>Texts by id for the pieces of a screen.</summary>
public static class Labels
{
    public static string T(string id) => TextManager.GetText(id);

    /// <summary>A text with values in its places {0}, {1} ...</summary>
    public static string T(string id, params ReadOnlySpan<object?> values) =>
        string.Format(
            System.Globalization.CultureInfo.InvariantCulture,
            TextManager.GetText(id),
            values
        );

    const float MilesPerKilometre = 0.62f;

    /// <summary>A way of some kilometres in the units that the player has chosen, named in his language.</summary>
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
