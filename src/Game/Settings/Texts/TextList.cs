using System.Text;

namespace Vostrane.Game;

/// <summary>Stores a list of texts in a single preference: the length of each, a "|", and then all texts in a row.</summary>
static class TextList
{
    /// <summary>First byte of a stored list of texts; lists of other types start with other bytes.</summary>
    const byte Mark = 3;

    public static List<string> Read(string key)
    {
        string stored = Preferences.GetText(key);
        if (stored.Length == 0)
            return [];
        int bar = stored.IndexOf('|');
        byte[] lengths = new byte[stored.Length];
        if (bar < 4 || !Convert.TryFromBase64String(stored[..bar], lengths, out int count))
        {
            Log.Error($"Corrupt preference file for {key}");
            return [];
        }
        if (count == 0 || lengths[0] != Mark)
        {
            Log.Error($"{key} is not a string array");
            return [];
        }
        List<string> texts = [];
        int at = bar + 1;
        foreach (byte length in lengths.AsSpan(1, count - 1))
        {
            if (at + length > stored.Length)
            {
                Log.Error($"Corrupt preference file for {key}");
                return [];
            }
            texts.Add(stored.Substring(at, length));
            at += length;
        }
        return texts;
    }

    public static void Write(string key, IReadOnlyCollection<string> texts)
    {
        if (texts.Any(static text => text.Length > byte.MaxValue))
        {
            Log.Error($"Strings cannot be longer than 255 characters when setting {key}");
            return;
        }
        byte[] lengths = [Mark, .. texts.Select(static text => (byte)text.Length)];
        StringBuilder stored = new(Convert.ToBase64String(lengths));
        stored.Append('|').AppendJoin("", texts);
        Preferences.SetText(key, stored.ToString());
        Preferences.Save();
    }
}
