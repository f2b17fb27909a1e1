using System.Globalization;
using System.Text;

namespace Vostrane.Rooms;

/// <summary>Rules for players' names: two names in a room must be clearly different.</summary>
public static class PlayerName
{
    /// <summary>The most letters that a name may have.</summary>
    public const int Longest = 24;

    /// <summary>
    /// Removes characters from a text that would start a new line, change the reading direction, or can't be seen at all.
    /// </summary>
    public static string OneLine(string text) =>
        text.EnumerateRunes().Any(IsLayout)
            ? string.Concat(text.EnumerateRunes().Where(static c => !IsLayout(c)))
            : text;

    static bool IsLayout(Rune c) =>
        Rune.GetUnicodeCategory(c)
            is UnicodeCategory.Control
                or UnicodeCategory.Format
                or UnicodeCategory.LineSeparator
                or UnicodeCategory.ParagraphSeparator
        // Letters and marks that have no shape of their own.
        || c.Value
            is 0x34f
                or 0x115f
                or 0x1160
                or 0x17b4
                or 0x17b5
                or (>= 0x180b and <= 0x180f)
                or 0x2800
                or 0x3164
                or (>= 0xfe00 and <= 0xfe0f)
                or 0xffa0
                or (>= 0xe0100 and <= 0xe01ef);

    /// <summary>
    /// The letters of each script that a name can be written in, as ranges of characters. Letters of other scripts, and rare
    /// ones of these, could stand in for letters that they look like.
    /// </summary>
    static readonly string[] scripts =
    [
        // Latin, Greek, Cyrillic
        "AZazÀÖØöøžƠơƯưȘțẠỹ",
        "ΆΆΈώ",
        "ЀџҐґҒғҚқҢңҮұҺһӘәӨө",
        // Armenian, Georgian
        "ԱՖաև",
        "აჰ",
        // Hebrew, Arabic, Hindi, Thai, whose vowels may be marks
        "את",
        "\u0621\u063a\u0641\u0652پپچچژژککگگیی",
        "\u0901\u0963",
        "\u0e01\u0e3a\u0e40\u0e4e",
        // Japanese and Chinese, Korean
        "々々ぁゖァヺーー一鿿",
        "가힣",
    ];

    /// <summary>Signs that a name may hold. Each name that a game sends ends with "@"; a forbidden word is shown as "*".</summary>
    const string Signs = " -_.'@*";

    static int ScriptOf(char letter) =>
        Array.FindIndex(
            scripts,
            script => script.Chunk(2).Any(range => letter >= range[0] && letter <= range[1])
        );

    /// <summary>
    /// The name without characters that could make it look like another one: only the letters of one script stay, with digits
    /// and a few signs. The first letter decides about the script.
    /// </summary>
    public static string InOneScript(string name)
    {
        int script = -1;
        StringBuilder kept = new();
        foreach (char c in name.Select(Narrow))
        {
            int its = ScriptOf(c);
            if (script < 0)
                script = its;
            if (its >= 0 && its == script || char.IsAsciiDigit(c) || Signs.Contains(c))
                kept.Append(c);
        }
        return kept.ToString().Trim();
    }

    /// <summary>
    /// The usual form of a full-width letter, as Japanese keyboards have them. These are in the same order as ASCII ones, so
    /// subtracting a constant converts them.
    /// </summary>
    static char Narrow(char c) => c is >= '\uff01' and <= '\uff5e' ? (char)(c - 0xfee0) : c;

    /// <summary>Beginnings of names that would make others believe that the game or its makers speak to them.</summary>
    static readonly string[] official = ["INFO", "SERVER", "ADMIN", "VOSTRANE"];

    /// <summary>Name of players whose own one isn't allowed.</summary>
    public const string Nameless = "Player@";

    /// <summary>The name as the server accepts it: in one script, not too long, and not like the game's own.</summary>
    internal static string Clean(string name) => Clean(name, Longest);

    /// <summary>The same for a name that a server may have given a number, to tell it from a similar one.</summary>
    internal static string CleanUnique(string name) => Clean(name, Longest + LongestNumber);

    /// <summary>Length of the sign, the space and the digits that such a name has besides.</summary>
    const int LongestNumber = 4;

    static string Clean(string name, int longest)
    {
        // Somebody may send thousands of letters, and each takes time.
        name = InOneScript(name[..Math.Min(name.Length, 4 * longest)]);
        if (
            !name.Any(char.IsLetterOrDigit)
            || Array.Exists(official, begin => StartsLike(name, begin))
        )
            return Nameless;
        // The sign at the end of each name that a game sends doesn't count.
        string end = name.EndsWith('@') ? "@" : "";
        name = name.TrimEnd('@');
        return (name.Length <= longest ? name : name[..longest]) + end;
    }

    static bool StartsLike(string name, string begin) =>
        Core(name, false).StartsWith(Core(begin, false), StringComparison.Ordinal)
        || Core(name, true).StartsWith(Core(begin, true), StringComparison.Ordinal);

    /// <summary>
    /// Groups of characters that look alike. When names are compared, the first character of a group stands for all of them.
    /// </summary>
    static readonly string[] alike =
    [
        "AÀÁÂÃÄÅĀĂĄẠẢẤẦẨẪẬẮẰẲẴẶАΑΆ",
        "BВΒ8ẞß",
        "CÇĆĈĊČС",
        "DÐĎĐ",
        "EÈÉÊËĒĔĖĘĚẸẺẼẾỀỂỄỆЕЀЁΕΈ",
        "FҒ",
        "GĜĞĠĢ6",
        "HĤĦНҢΗΉҺЋЂ",
        "IÌÍÎÏĨĪĬĮİıỈỊІЇΙΊΪL1ĹĻĽĿŁӀاוןſ",
        "JĴЈ",
        "KĶĸКҚЌΚ",
        "MМΜ",
        "NÑŃŅŇŊŉΝՈ",
        "OÒÓÔÕÖØŌŎŐƠỌỎỐỒỔỖỘỚỜỞỠỢОӨΟΌΘ0Օס",
        "PРΡÞ",
        "RŔŖŘ",
        "SŚŜŞŠȘЅ5Տ",
        "TŢŤŦȚТΤ",
        "UÙÚÛÜŨŪŬŮŰŲƯỤỦỨỪỬỮỰՍ",
        "WŴ",
        "XХΧ",
        "YÝŶŸỲỴỶỸУЎҮҰΥΎΫ",
        "ZŹŻŽΖ2",
        "3ЗЭЄ",
        "4Ч",
        "ИЙЍ",
        "ШЩ",
        "ЬЪ",
        "ГЃҐΓ",
        "ΩΏ",
        // Arabic, Japanese and Chinese
        "يىی",
        "كک",
        "一ー",
        "口ロ",
        "力カ",
        "工エ",
        "二ニ",
        "ヘへ",
        "ベべ",
        "ペぺ",
        "タ夕",
        "ハ八",
        "ト卜",
    ];

    static readonly Dictionary<char, char> plain = alike
        .SelectMany(static group => group.Select(c => (c, group[0])))
        .ToDictionary();

    /// <summary>
    /// Small letters that look like a Latin letter, although their capitals look like another one or like none.
    /// </summary>
    static readonly Dictionary<char, char> small =
        "ηNήNпNνVυUύUϋUΰUγYωWώWрPρPгRιIάAαAσOьBбGзZоOհHոNռNօOսUյJցGգQզQքPլI"
            .Chunk(2)
            .ToDictionary(static pair => pair[0], static pair => pair[1]);

    /// <summary>
    /// Whether two names look alike: only letters and digits count, not their case and accents, nor the alphabet that they
    /// come from.
    /// </summary>
    public static bool LookAlike(string one, string other) =>
        Looks(one).Intersect(Looks(other)).Any();

    /// <summary>The forms of a name of which similar names share at least one.</summary>
    internal static string[] Looks(string name) =>
        [$"A{Core(name, false)}", $"a{Core(name, true)}"];

    /// <param name="asWritten">Whether small letters count by their own shape, and not by that of their capitals.</param>
    static string Core(string name, bool asWritten)
    {
        // Two letters side by side that look like one.
        if (asWritten)
            name = name.Replace("rn", "m").Replace("vv", "w");
        return string.Concat(
            name.Where(char.IsLetterOrDigit)
                .Select(c => asWritten && small.TryGetValue(c, out char same) ? same : c)
                .Select(char.ToUpperInvariant)
                .Select(static c => plain.GetValueOrDefault(c, c))
        );
    }
}
