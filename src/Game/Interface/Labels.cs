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
}
