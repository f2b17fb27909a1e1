/*
 * Checks how levels are kept in the data folder and which contents LevelRules.Check turns down.
 * Both tests work on the one generated level in land: the first saves it and takes it through
 * duplicating, renaming and deleting, the second packs it, appends lines to its text and reads it
 * back. LevelFile.Read has to accept those additions, so the refusal comes from the check alone.
 */
namespace Vostrane.Tests;

/// <summary>The levels in a player's data folder, and what levels from strangers may hold.</summary>
public sealed class ShelfTests : EngineTest
{
    /// <summary>
    /// Static, so it is generated once and shared by the cases, while the constructor runs anew
    /// before each of them.
    /// </summary>
    static readonly LevelFile land = new TerrainGenerator(new Landscape("Dunes"), 2).Generate(
        "Dune"
    );

    public ShelfTests() => TestData.Fresh();

    [Fact]
    public void LevelsAreListedRenamedDuplicatedAndDeletedWithTheirPictures()
    {
        LevelShelf.Save(land);
        // A file that is no level lies beside the saved one; Assert.Single fails if it gets
        // listed.
        File.WriteAllText(Path.Combine(DataFolder.Path, "levels", ".DS_Store"), "");

        CustomLevelEntryInfo level = Assert.Single(LevelShelf.GetStoredLevels());
        Assert.Equal(("Dune", true), (level.Name, File.Exists(level.Picture)));
        Assert.True(LevelShelf.Duplicate("Dune", "Ridge"));
        // Ridge exists since the line above, and an empty name is none at all. Both attempts must
        // leave Dune in place for the rename that succeeds.
        Assert.False(LevelShelf.Rename("Dune", "Ridge"));
        Assert.False(LevelShelf.Rename("Dune", ""));
        Assert.True(LevelShelf.Rename("Dune", "Hollow"));
        LevelShelf.Delete("Ridge");

        Assert.Equal(["Hollow"], LevelShelf.GetStoredLevels().Select(static l => l.Name));
        // The picture has to move along with its level. Names are sorted because GetFiles promises
        // no order.
        Assert.Equal(
            ["Hollow", "Hollowt.jpg"],
            Directory
                .GetFiles(Path.Combine(DataFolder.Path, "levels"), "H*")
                .Select(Path.GetFileName)
                .Order()
        );
        Assert.Equal(
            land.Heights.ToArray().Max(),
            LevelShelf.Read(LevelShelf.PathOf("Hollow")).Heights.ToArray().Max(),
            0.001f
        );
        Assert.Throws<ArgumentException>(static () => LevelShelf.PathOf("../save"));
    }

    /// <summary>Each of these could stop the game, slow it down or reach what is none of a level's business.</summary>
    [Theory]
    [InlineData("[place]\nVehicles/5 500 10 500 0 1")]
    [InlineData("[place]\nProps/../Crates/Gold 500 10 500 0 1")]
    [InlineData("[place]\nProps/Crate 500 10 500 0 1000")]
    [InlineData("[place]\nProps/Crate 1e30 10 500 0 1")]
    [InlineData("[place]\nProps/Crate 500 10 500 0 1 RigidBody.Mass=5")]
    [InlineData("[place]\nProps/ParkedTruck 500 10 500 0 1 Lacquer.colour=../../save")]
    [InlineData("[layer hole]\ntexture = ../../save")]
    [InlineData("[layer hole]\nsurface = void")]
    [InlineData("[light day]\nexposure = 1e20")]
    [InlineData("[water]\n500 10 500 1e9 2 1e9 0")]
    [InlineData("[zone derby]\n500 10 500 5 5 5 0")]
    [InlineData("[start]\n-900 10 500 0")]
    [InlineData("[road dirt 0]\n500 10 500\n1e9 10 500")]
    [InlineData("[plants]\nconifers wood 500 10 500 1e9 1e9 0 1 5")]
    [InlineData("[level]\nmusic = ../../../song")]
    public void LevelsThatReachTooFarAreRefused(string addition)
    {
        Dictionary<string, byte[]> parts = LevelPackage.Unpack(LevelWriter.Write(land));
        // The level passes before anything is added, so a later refusal can only be due to the
        // addition.
        LevelRules.Check(LevelFile.Read("Theirs", LevelPackage.Pack(parts)));
        parts["level.txt"] =
        [
            .. parts["level.txt"],
            .. System.Text.Encoding.UTF8.GetBytes("\n" + addition),
        ];

        LevelFile theirs = LevelFile.Read("Theirs", LevelPackage.Pack(parts));

        Assert.Throws<InvalidDataException>(() => LevelRules.Check(theirs));
    }
}
