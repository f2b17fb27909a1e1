using System.Text.RegularExpressions;

namespace Vostrane.Tests;

public sealed partial class TextTests
{
    static Dictionary<string, string> Read(string text)
    {
        Dictionary<string, string> table = [];
        TextManager.Read(text.Split('\n'), table);
        return table;
    }

    [Fact]
    public void EntriesEndAtTheNextOtherLine()
    {
        Dictionary<string, string> table = Read(
            """
            msgid "lost"
            msgstr "first"
            msgid "a"
            msgstr "one\ntwo "three" <GOLD>"
            # a remark ends it too
            msgid "b"
            msgstr "last"
            """
        );
        Assert.Equal(["a", "b"], table.Keys);
        Assert.Equal($"one\ntwo \"three\" {CurrencySprites.gold}", table["a"]);
    }

    [Fact]
    public void AllLanguagesHaveTheSameTextsWithTheSamePlaces()
    {
        Dictionary<string, string>[] tables =
        [
            .. Enum.GetNames<LanguageManager.languages>()
                .Select(l =>
                    Read(
                        File.ReadAllText(
                            Path.Combine(Resources.Folder, "Languages-new", l + ".txt")
                        )
                    )
                ),
        ];
        foreach (Dictionary<string, string> other in tables[1..])
        {
            Assert.Empty(tables[0].Keys.Except(other.Keys));
            Assert.Empty(other.Keys.Except(tables[0].Keys));
            foreach ((string id, string text) in tables[0])
                Assert.Equal(Places(text), Places(other[id]));
        }

        static string[] Places(string text) =>
            [.. Place().Matches(text).Select(m => m.Value).Order()];
    }

    [Theory]
    [InlineData("uk", "ru")]
    [InlineData("de", "en")]
    [InlineData("es", "en")]
    public void TheSystemChoosesTheFirstLanguage(string system, string expected) =>
        Assert.Equal(expected, LanguageManager.For(system));

    [GeneratedRegex(@"\{\d")]
    private static partial Regex Place();
}
