using System.Globalization;

namespace Vostrane.Engine;

/// <summary>
/// The player's settings by key: integers, decimal numbers and strings. Changes are written to the disk together, within a
/// second.
/// </summary>
public static class Preferences
{
    static readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    static bool loaded;
    static bool changed;

    /// <summary>
    /// Delay in real seconds before changes are written, so that all changes while a slider is dragged are written at once.
    /// </summary>
    const float WritingDelay = 1;
    static float untilSave;

    static string File => System.IO.Path.Combine(DataFolder.Path, "preferences.txt");

    static SortedDictionary<string, string> Values
    {
        get
        {
            if (!loaded)
                Load();
            return values;
        }
    }

    /// <summary>The keys of all stored settings. This is a copy, so settings can be changed while looping over it.</summary>
    public static string[] Keys => [.. Values.Keys];

    public static bool Has(string key) => Values.ContainsKey(key);

    public static void Delete(string key)
    {
        if (Values.Remove(key))
            NoteChange();
    }

    public static int GetInt(string key, int missing = 0) =>
        Values.TryGetValue(key, out string? text)
        && int.TryParse(text, CultureInfo.InvariantCulture, out int value)
            ? value
            : missing;

    public static float GetFloat(string key, float missing = 0) =>
        Values.TryGetValue(key, out string? text)
        && float.TryParse(text, CultureInfo.InvariantCulture, out float value)
        && float.IsFinite(value)
            ? value
            : missing;

    public static string GetText(string key, string missing = "") =>
        Values.TryGetValue(key, out string? text) ? Unescape(text) : missing;

    public static bool GetBool(string key, bool missing = false) =>
        GetInt(key, missing ? 1 : 0) == 1;

    public static void SetInt(string key, int value) =>
        Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void SetFloat(string key, float value) =>
        Set(key, value.ToString("R", CultureInfo.InvariantCulture));

    public static void SetText(string key, string value) =>
        Set(key, value.Replace("\\", "\\\\").Replace("\n", "\\n").Replace("\r", "\\r"));

    public static void SetBool(string key, bool value) => SetInt(key, value ? 1 : 0);

    static void Set(string key, string text)
    {
        if (Values.TryGetValue(key, out string? old) && old == text)
            return;
        Values[key] = text;
        NoteChange();
    }

    static void NoteChange()
    {
        changed = true;
        if (untilSave <= 0)
            untilSave = WritingDelay;
    }

    /// <summary>Writes changes that have waited long enough; called at the end of each frame.</summary>
    internal static void SaveWhenDue(float realSeconds)
    {
        if (untilSave > 0 && (untilSave -= realSeconds) <= 0)
            Save();
    }

    static string Unescape(string text)
    {
        if (!text.Contains('\\'))
            return text;
        System.Text.StringBuilder plain = new();
        for (int i = 0; i < text.Length; i++)
            plain.Append(
                text[i] != '\\' || i + 1 == text.Length
                    ? text[i]
                    : text[++i] switch
                    {
                        'n' => '\n',
                        'r' => '\r',
                        char c => c,
                    }
            );
        return plain.ToString();
    }

    static void Load()
    {
        loaded = true;
        values.Clear();
        try
        {
            if (!System.IO.File.Exists(File))
                return;
            foreach (string line in System.IO.File.ReadLines(File))
                if (line.IndexOf('=') is > 0 and int at)
                    values[line[..at]] = line[(at + 1)..];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences in {File} can't be read: {e.Message}");
        }
    }

    /// <summary>Writes the values to the disk at once. If that fails, the old file is kept.</summary>
    public static void Save()
    {
        untilSave = 0;
        if (!changed)
            return;
        try
        {
            Directory.CreateDirectory(DataFolder.Path);
            string fresh = File + ".new";
            System.IO.File.WriteAllLines(fresh, Values.Select(v => $"{v.Key}={v.Value}"));
            System.IO.File.Move(fresh, File, true);
            changed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences in {File} can't be written: {e.Message}");
        }
    }

    /// <summary>Clears the settings in memory, so that the next access reads the file in the current data folder.</summary>
    public static void Reload()
    {
        loaded = changed = false;
        untilSave = 0;
    }
}
