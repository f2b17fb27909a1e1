/*
 * Checks that a level comes back the same from LevelWriter.Write and LevelFile.Read, and that bad
 * packages are refused. Levels from the resources are compared part by part, and a small one built
 * in code covers roads, plant areas and the values of things. The TextOf methods write out pieces
 * with the lists inside them, so that their contents are compared. The last test damages copies of
 * a good package, one way at a time.
 */
using System.Text;

namespace Vostrane.Tests;

public class LevelPackageTests
{
    [Theory]
    [InlineData("Forest")]
    [InlineData("Creek")]
    [InlineData("Yard")]
    public void ALevelSavedAndReadAgainIsTheSame(string name)
    {
        LevelFile before = LevelFile.Read(Path.Combine(Resources.Folder, "Levels", name));
        LevelFile after = LevelFile.Read(name, LevelWriter.Write(before));

        Assert.Empty(after.Problems);
        float[] heights = before.Heights.ToArray();
        float[] read = after.Heights.ToArray();
        // Six cells, from the first to the last, are compared singly, so a failure shows the two
        // heights; the check after it covers the whole ground but tells only that some cell is
        // off.
        Assert.All([0f, 0.1f, 0.37f, 0.5f, 0.81f, 1f], AtShare);
        Assert.True(
            heights.Zip(read).Max(static pair => MathF.Abs(pair.First - pair.Second)) < 1e-4f
        );
        // Looks at every seventh cell of each layer.
        for (int layer = 0; layer < before.Surfaces.Length; layer++)
        for (int cell = 0; cell < before.SurfaceSide * before.SurfaceSide; cell += 7)
            Assert.Equal(before.Surfaces[layer][cell], after.Surfaces[layer][cell]);
        Assert.Equal(before.Scatter.Select(TextOf), after.Scatter.Select(TextOf));
        Assert.Equal(before.Layers, after.Layers);
        Assert.Equal(before.Traits, after.Traits);
        Assert.Equal((before.Day, before.Night), (after.Day, after.Night));
        Assert.Equal(before.Starts, after.Starts);
        Assert.Equal(before.Points.Keys, after.Points.Keys);
        // Waters, zones and places are sorted on both sides, so their order may change on the way.
        // Scatter and muds must keep theirs.
        Assert.Equal(before.Waters.Select(TextOf).Order(), after.Waters.Select(TextOf).Order());
        Assert.Equal(before.Muds.Select(TextOf), after.Muds.Select(TextOf));
        Assert.Equal(before.Zones.Select(TextOf).Order(), after.Zones.Select(TextOf).Order());
        Assert.Equal(before.Places.Select(TextOf).Order(), after.Places.Select(TextOf).Order());

        void AtShare(float share)
        {
            int cell = (int)((heights.Length - 1) * share);
            Assert.Equal(heights[cell], read[cell], 4);
        }
    }

    static string TextOf(ScatterKind kind) => $"{kind.Path}: {string.Join(", ", kind.Pieces)}";

    static string TextOf(LevelVolume v) =>
        $"{v.Kind} {v.Position} {v.Size} {v.Heading} {string.Join(' ', v.Values)}";

    static string TextOf(LevelPlace p) =>
        $"{p.Group} {p.Path} {p.Position} {p.Heading} {p.Scale} {string.Join(' ', p.Values)}";

    [Fact]
    public void RoadsPlantAreasAndValuesOfThingsAreKept()
    {
        LevelFile level = new("Mine");
        level.Heights = new GroundHeights(17);
        level.Layers.Add(
            new GroundLayer
            {
                Name = "dirt",
                Texture = "Ground/dirt",
                Surface = "offroad",
            }
        );
        // The side must fit the array below: 4 by 4 cells are 16 bytes.
        level.SurfaceSide = 4;
        level.Surfaces = [new LayerWeights(new byte[16])];
        level.Roads.Add(new LevelRoad(RoadNodeType.Dirt, 3, [new(1, 2, 3), new(4.25f, 5, 6)]));
        level.Areas.Add(
            new PlantArea("conifers", "grove", new(8, 0, 9), new(100, 50), 30, 0.5f, 7)
        );

        KeyValuePair<string, string> size = new("GroundRest.size", "6.2 9.1");
        level.Places.Add(new LevelPlace("Props/Kicker", new(1, 2, 3), 90, 1, [size]));

        LevelFile read = LevelFile.Read("Mine", LevelWriter.Write(level));

        // The space in "6.2 9.1" comes back as a comma. Spaces part the fields of a line in
        // level.txt, so code that reads such a value has to accept the comma.
        Assert.Equal("6.2,9.1", Assert.Single(Assert.Single(read.Places).Values).Value);
        LevelRoad road = Assert.Single(read.Roads);
        Assert.Equal((RoadNodeType.Dirt, 3), (road.Type, road.Look));
        Assert.Equal(level.Roads[0].Points, road.Points);
        Assert.Equal(level.Areas, read.Areas);
    }

    /// <summary>Files that strangers could send. Each is refused with a word, or says that it is damaged.</summary>
    [Fact]
    public void DamagedAndHostileFilesAreRefused()
    {
        byte[] whole = LevelPackage.Pack(new Dictionary<string, byte[]> { ["level.txt"] = [] });
        // Damage is done to copies, because the whole package is needed unchanged for the cases
        // below and the last check.
        byte[] newer = [.. whole];
        newer[4]++;
        byte[] changed = [.. whole];
        changed[^1] ^= 1;
        // The zeros alone fill the limit for unpacked data, though they pack into very little.
        byte[] endless = new byte[LevelPackage.MostUnpacked];
        // The last two cases keep the first eight bytes of the good package and replace the rest.
        // Read as little-endian ints, their contents are 1 and 2147483647, then 1 and -1, so a
        // reader meets a number that is far too large or negative.
        foreach (
            byte[] file in (byte[][])
                [
                    [],
                    Encoding.UTF8.GetBytes("<html>not found</html>"),
                    whole[..^3],
                    newer,
                    changed,
                    LevelPackage.Pack(new Dictionary<string, byte[]> { ["heights.bin"] = endless }),
                    [.. whole[..8], .. Zlib.Compress([1, 0, 0, 0, 255, 255, 255, 127])],
                    [.. whole[..8], .. Zlib.Compress([1, 0, 0, 0, 255, 255, 255, 255])],
                ]
        )
            Assert.Throws<InvalidDataException>(() => LevelFile.Read("Theirs", file));

        // The unchanged package is read without an exception, but its only entry is an empty
        // level.txt, so the level reports that it is damaged.
        Assert.True(LevelFile.Read("Theirs", whole).IsDamaged);
    }
}
