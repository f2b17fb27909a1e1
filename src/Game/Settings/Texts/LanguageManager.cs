using System.Globalization;

namespace Vostrane.Game;

/// <summary>Sets and remembers the player's language.</summary>
public class LanguageManager : BaseComponent
{
#pragma warning disable CS8981 // The enum keeps its lower-case name because the game's stored data uses it.
    public enum languages
#pragma warning restore CS8981
    {
        en = 0,
        ru = 1,
        es = 2,
    }

    const string Key = "Language";

    public int languageIndex { get; private set; }

    protected override void OnFirstFrame() => Log.Info($"Language is {(languages)languageIndex}");

    /// <summary>The stored language, or else the one that fits the system's language: "ru" or "en".</summary>
    public static string FirstLanguage() =>
        Preferences.Has(Key) ? Preferences.GetText(Key) : For(SystemLanguage());

    internal static string For(string systemLanguage) =>
        systemLanguage is "ru" or "uk" or "be" ? "ru" : "en";

    /// <summary>
    /// The system's locale, such as "en_US.UTF-8". It is read from the environment, because .NET runs here without its
    /// culture tables.
    /// </summary>
    static string SystemLocale()
    {
        string[] names = ["LC_ALL", "LC_MESSAGES", "LANG"];
        return names
                .Select(Environment.GetEnvironmentVariable)
                .FirstOrDefault(static v => !string.IsNullOrEmpty(v))
            ?? CultureInfo.CurrentUICulture.Name;
    }

    /// <summary>The two letters of the system's language.</summary>
    static string SystemLanguage() => SystemLocale().Split('_', '-', '.')[0].ToLowerInvariant();

    /// <summary>The two letters of the system's country, empty if it names none.</summary>
    public static string SystemCountry() =>
        SystemLocale().Split('.', '@')[0].Split('_', '-') is [_, { Length: 2 } country]
            ? country.ToUpperInvariant()
            : "";

    public void SetLanguage(string languageName)
    {
        TextManager.LoadLanguage(languageName);
        if (!Enum.TryParse(languageName, out languages language) || !Enum.IsDefined(language))
        {
            Log.Error($"There is no language '{languageName}'");
            return;
        }
        languageIndex = (int)language;
        Preferences.SetText(Key, languageName);
    }

    public void SetLanguage(int index)
    {
        SetLanguage(((languages)index).ToString());
        languageIndex = index;
    }
}
