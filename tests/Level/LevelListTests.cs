/*
 * Checks each listed level against the files and texts that are looked up by its folder name, then
 * reads a small level.txt from a temporary folder to see how given, missing and unusable values
 * come out.
 */
namespace Vostrane.Tests;

public sealed class LevelListTests : EngineTest
{
    /// <summary>A folder is all that a level needs, but it has to be whole: menus, rooms and missions look for these things by its name.</summary>
    [Fact]
    public void Every_level_has_its_card_its_names_and_a_place_for_each_player_of_a_room()
    {
        Assert.NotEmpty(LevelList.Levels);
        string[] languages = Directory.GetFiles(Path.Combine(Resources.Folder, "Languages-new"));
        foreach (LevelTraits level in LevelList.Levels)
        {
            // The picture's name is built from the folder, so renaming a folder means renaming its
            // picture and its text ids in every language.
            Assert.NotNull(Resources.FileOf($"Interface/Level{level.Folder}", ".webp"));
            foreach (string language in languages)
            foreach (
                string id in (string[])
                    [$"Level{level.Folder}", $"Level{level.Folder}Line", level.TextId]
            )
                Assert.Contains($"msgid \"{id}\"\n", File.ReadAllText(language));
            SectionText text = SectionText.Read(
                Path.Combine(Resources.Folder, "Levels", level.Folder, "level.txt")
            );
            Assert.True(text.Section("start").Lines.Count >= 10, level.Folder);
        }
    }

    [Fact]
    public void A_level_says_what_differs_from_others_and_is_told_what_is_wrong()
    {
        string folder = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(
            Path.Combine(folder, "level.txt"),
            "[level]\nnumber = 8\nmudRate = 0.5\nrivalTyres = 3 x\nwet = true\n[start]\n1 2 3 4\n"
        );
        LevelTraits level = LevelTraits.Read(folder);
        // The text gives no temperature, so 18 is the value used when it is left out.
        Assert.Equal(
            (8, 0.5f, 18, false),
            (level.Number, level.MudRate, level.Temperature, level.IsBuilt)
        );
        // The list "3 x" can't be used as it stands; the result is the single entry 1, without the
        // 3.
        Assert.Equal([1], level.RivalTyres);
        Directory.Delete(folder, true);
    }
}
