namespace Vostrane.Game;

/// <summary>The table of all texts in the present language. A text that is missing shows its id, so that nothing is ever blank.</summary>
public class TextManager : BaseComponent
{
    const string IdMark = "msgid \"";
    const string TextMark = "msgstr \"";

    /// <summary>Texts by id; null until the first language is loaded.</summary>
    static Dictionary<string, string>? textTable;

    /// <summary>
    /// Raised after another language was loaded. Screens have been rebuilt by then; objects in a level must update their own
    /// texts.
    /// </summary>
    public static event Action? LanguageChanged;

    static TextManager? instance;

    static TextManager Instance =>
        instance != null
            ? instance!
            : instance =
                GameObject.FindFirst<TextManager>(true)
                ?? new GameObject("Default TextManager").Add<TextManager>();

    /// <summary>The text with this id in the player's language, or the id itself if there is no such text.</summary>
    public static string GetText(string id) =>
        id is null ? null!
        : textTable is { } table && table.TryGetValue(id, out string? text) && text.Length > 0
            ? text
        : id;

    /// <summary>Fills the table from a language's file; false if there is none, and then the old texts stay.</summary>
    public static bool LoadLanguage(string? filename)
    {
        _ = Instance;
        if (filename is null)
        {
            Log.Info("[TextManager] loading default language.");
            textTable = null;
            return false;
        }
        string path = "Languages-new/" + filename;
        if (Resources.FileOf(path, ".txt") is not { } file)
        {
            Log.Error($"[TextManager] {path} file not found.");
            return false;
        }
        Log.Info($"[TextManager] loading: {path}");
        textTable ??= [];
        textTable.Clear();
        Read(File.ReadLines(file), textTable);
        LanguageChanged?.Invoke();
        return true;
    }

    /// <summary>
    /// Reads a language file. Each entry has a line with the id, and below it a line with the text. The next line of another
    /// kind, such as an empty one, ends the entry.
    /// </summary>
    internal static void Read(IEnumerable<string> lines, Dictionary<string, string> table)
    {
        string? id = null;
        string? text = null;
        // An entry is stored when the line after it is read, so an empty line is added for the file's last entry.
        foreach (string line in lines.Append(""))
            if (line.StartsWith(IdMark, StringComparison.Ordinal) && line.Length > IdMark.Length)
                id = line[IdMark.Length..^1];
            else if (
                line.StartsWith(TextMark, StringComparison.Ordinal)
                && line.Length > TextMark.Length
            )
                text = Unfold(line[TextMark.Length..^1]);
            else if (id is not null && text is not null)
            {
                // If an id occurs twice, the first text is kept and reading continues.
                if (!table.TryAdd(id, text))
                    Log.Error($"The text '{id}' is there twice");
                id = text = null;
            }
    }

    static string Unfold(string text) =>
        text.Replace("<GEAR>", CurrencySprites.points)
            .Replace("<CASH>", CurrencySprites.points)
            .Replace("<GOLD>", CurrencySprites.gold)
            .Replace("<RAREPART>", CurrencySprites.rareParts)
            .Replace("\\n", "\n");
}
