/*
 * Checks how texts are read from the language files and chosen, and that no id which the game asks
 * for is missing. Most tests read a file into a table of ids and texts, gather ids from another
 * place, such as the source code, the levels or the parts for sale, and take the table's ids away
 * from them. What is left over is missing, and the failed test lists it.
 */
using System.Text.RegularExpressions;

namespace Vostrane.Tests;

public sealed partial class TextTests
{
    /// <summary>
    /// TextManager.Read adds to the table it is given, so each call starts with an empty one.
    /// </summary>
    static Dictionary<string, string> Read(string text)
    {
        Dictionary<string, string> table = [];
        TextManager.Read(text.Split('\n'), table);
        return table;
    }

    [Fact]
    public void EntriesEndAtTheNextOtherLine()
    {
        // An entry is stored when a line of another kind or the end of the text follows. "lost" is
        // followed at once by the next msgid, so it never gets into the table.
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
        // Backslash and n become a line break, quotes inside the text stay, and the tag becomes
        // the sprite's text.
        Assert.Equal($"one\ntwo \"three\" {CurrencySprites.gold}", table["a"]);
    }

    [Fact]
    public void AllLanguagesHaveTheSameTextsWithTheSamePlaces()
    {
        // One table for each name in the enum; the first is the measure for the others.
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
            // Taken away both ways, to find missing ids as well as surplus ones. Only then can the
            // loop below look up each id without failing.
            Assert.Empty(tables[0].Keys.Except(other.Keys));
            Assert.Empty(other.Keys.Except(tables[0].Keys));
            foreach ((string id, string text) in tables[0])
                Assert.Equal(Places(text), Places(other[id]));
        }

        // Of the forms of a text with a number, the last serves most numbers.
        static string[] Places(string text) =>
            [.. Place().Matches(text.Split('|')[^1]).Select(m => m.Value).Order()];
    }

    /// <summary>
    /// In Russian 21 goes with 1, but 12 and 111 take the last form; English has the plural for 21.
    /// </summary>
    [Theory]
    [InlineData("vote|votes", "1 vote, 2 votes, 21 votes")]
    [InlineData("голос|голоса|голосов", "1 голос, 3 голоса, 12 голосов, 21 голос, 111 голосов")]
    public void WordsFollowTheirNumber(string forms, string expected) =>
        Assert.All(
            expected.Split(", "),
            counted =>
                Assert.Equal(
                    counted.Split(' ')[1],
                    Labels.Form(forms, int.Parse(counted.Split(' ')[0]))
                )
        );

    /// <summary>A text that is missing or lost to a slip in its file shows players its bare id.</summary>
    [Fact]
    public void EveryTextThatTheCodeNamesCanBeRead()
    {
        string file = File.ReadAllText(Path.Combine(Resources.Folder, "Languages-new", "en.txt"));
        Dictionary<string, string> table = Read(file);
        // Compares the ids written in the file with those that were read, to find entries that the
        // reader dropped.
        Assert.Empty(Entry().Matches(file).Select(m => m.Groups[1].Value).Except(table.Keys));
        // The source code is searched, so it has to lie beside the resources' folder.
        string code = Path.Combine(Resources.Folder, "..", "src", "Game");
        string[] named =
        [
            .. Directory
                .EnumerateFiles(code, "*.cs", SearchOption.AllDirectories)
                .SelectMany(f => Named().Matches(File.ReadAllText(f)))
                .Select(m => m.Groups[1].Value)
                .Distinct(),
        ];
        // If the pattern or the folder no longer fitted, few ids would be found and the next check
        // would pass for nothing.
        Assert.True(named.Length > 300);
        Assert.Empty(named.Except(table.Keys));
    }

    /// <summary>Cards of missions say what awaits the player, and which tyres he needs.</summary>
    [Fact]
    public void EveryMissionInTheListsIsDescribed()
    {
        Dictionary<string, string> table = Read(
            File.ReadAllText(Path.Combine(Resources.Folder, "Languages-new", "en.txt"))
        );
        // A mission's text has the id "Description" followed by the mission's name.
        string[] missions =
        [
            .. LevelList
                .Levels.SelectMany(static level => MissionSelectionManager.ReadLevel(level).All)
                .Select(static info => "Description" + info.missionName),
        ];
        Assert.NotEmpty(missions);
        Assert.Empty(missions.Except(table.Keys));
    }

    [Fact]
    public void EveryPartForSaleHasAName()
    {
        Dictionary<string, string> table = Read(
            File.ReadAllText(Path.Combine(Resources.Folder, "Languages-new", "en.txt"))
        );
        // Goes over all models and categories; parts without a prefab are left out, and a part
        // that fits several models counts once.
        string[] parts =
        [
            .. Enumerable
                .Range(0, DefaultAttachmentData.names.Length)
                .SelectMany(static model =>
                    VehicleDataContainer.For(model).attachmentDataCollection.attachmentDatas
                )
                .SelectMany(static category => category.attachments)
                .Where(static part => part.prefabPath != "")
                .Select(static part => "part_" + part.attachmentName)
                .Distinct(),
        ];
        Assert.NotEmpty(parts);
        Assert.Empty(parts.Except(table.Keys));
    }

    /// <summary>
    /// A system in Ukrainian gets Russian; German and Spanish systems get English.
    /// </summary>
    [Theory]
    [InlineData("uk", "ru")]
    [InlineData("de", "en")]
    [InlineData("es", "en")]
    public void TheSystemChoosesTheFirstLanguage(string system, string expected) =>
        Assert.Equal(expected, LanguageManager.For(system));

    /// <summary>
    /// Multiline lets ^ match at the start of each line and not just at the start of the file.
    /// </summary>
    [GeneratedRegex("^msgid \"(.+)\"", RegexOptions.Multiline)]
    private static partial Regex Entry();

    /// <summary>Whole ids only: some are put together from parts.</summary>
    [GeneratedRegex(
        """(?:\bT|TextManager\.GetText|WithGetTextS?|ToggleS?|AddSlider|AddChoice|Explained)\(\s*"([^"{]+)"\s*[,)]"""
    )]
    private static partial Regex Named();

    /// <summary>
    /// Finds the start of a place, so "{0:N0}" and "{0}" both count as "{0". The matches are
    /// sorted, since languages may put them in another order.
    /// </summary>
    [GeneratedRegex(@"\{\d")]
    private static partial Regex Place();
}
