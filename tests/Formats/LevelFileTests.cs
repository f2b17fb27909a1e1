/*
 * Writes small level folders by hand and checks what LevelFile.Read makes of them: a whole level,
 * a river and damaged files. Write builds the packed binary files value by value, with Planes
 * preparing the heights, while level.txt is plain text. Lines and files that can't be read don't
 * stop the reading but are told of in Problems, so the tests look at both the values and that
 * list.
 */
using System.IO.Compression;
using System.Text;

namespace Vostrane.Tests;

public sealed class LevelFileTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so no test sees the files of another.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("level").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void ReadsAWholeLevel()
    {
        // Heights 0, 1, 2 / 10, 11, 12 / 5, 6, 7 in steps of 0.5 m above 20 m, as differences that wrap around.
        Write("heights.bin", 3, 20f, 20f + 65535 / 2f, Planes(0, 1, 1, 10, 1, 1, -5, 1, 1));
        // Two layers of two by two cells, one layer after the other: the second four bytes are
        // what Surfaces[1] returns below.
        Write("surfaces.bin", 2, 2, new byte[] { 255, 0, 200, 55, 0, 255, 55, 200 });
        var path = Encoding.UTF8.GetBytes("Nature/Fir");
        // One kind of thing: the length of its path, the path, the number of pieces, then five
        // floats for each piece, which are position, heading and scale.
        Write(
            "scatter.bin",
            1,
            path.Length,
            path,
            2,
            1f,
            2f,
            3f,
            90f,
            1.5f,
            4f,
            5f,
            6f,
            180f,
            0.5f
        );
        File.WriteAllText(
            Path.Combine(folder, "level.txt"),
            """
            [light night]
            sun = 0.1 0.1 0.2
            [layer mud]
            surface = mud
            deform = 200
            [layer dirt]
            [start]
            512 ~0.5 256 90
            512 30 north
            [points camera]
            1 2 3 45 10
            [water]
            100 3 200 40 2 60 15 liquidDragMult=0.4
            [place]
            Props/Sign 10 20 30 45 1 text=Ford
            Props/Sign 10 20 30
            """
        );
        var level = LevelFile.Read(folder);

        // A row's first difference counts from the start of the row above, the others from the
        // left neighbour. The third row begins at 10 - 5 = 5 steps, which is 20 + 5 * 0.5 = 22.5.
        Assert.Equal([20, 20.5f, 21, 25, 25.5f, 26, 22.5f, 23, 23.5f], level.Heights.ToArray());
        Assert.Equal([0, 255, 55, 200], Enumerable.Range(0, 4).Select(i => level.Surfaces[1][i]));
        Assert.Equal(("mud", 200f), (level.Layers[0].Surface, level.Layers[0].Deform));
        Assert.Equal(["mud", "dirt", "mud", "dirt"], GroundAt(level, 100, 900));
        Assert.Equal(
            new ScatterPiece(new Vector3(4, 5, 6), 180, 0.5f),
            Assert.Single(level.Scatter).Pieces[1]
        );
        Assert.Equal(0.2f, level.Night.Sun.Z);
        // The height ~0.5 counts from the ground. The point lies in the middle column, halfway
        // between the rows with 20.5 and 25.5, so it is 23 + 0.5.
        Assert.Equal(new Vector3(512, 23.5f, 256), Assert.Single(level.Starts).Position);
        Assert.Equal(10, level.Points["camera"][0].Pitch);
        Assert.Equal(new Vector3(40, 2, 60), Assert.Single(level.Waters).Size);
        Assert.Equal("Ford", Assert.Single(level.Places).Values[0].Value);
        // These are the start whose heading is "north" and the second sign, which lacks heading
        // and scale.
        Assert.Equal(2, level.Problems.Count);
    }

    /// <summary>What lies at the corners of a square, row by row.</summary>
    static string[] GroundAt(LevelFile level, float low, float high) =>
        [
            level.LayerAt(low, low).Name,
            level.LayerAt(high, low).Name,
            level.LayerAt(low, high).Name,
            level.LayerAt(high, high).Name,
        ];

    [Fact]
    public void ARiverIsWetFromPointToPointAndRunsDownhill()
    {
        File.WriteAllText(
            Path.Combine(folder, "level.txt"),
            """
            [river]
            100 20 100 8 WaterSurface.Waves=0.5
            100 19.6 110 12
            110 19.6 110 12
            110 9 113 6
            110 9 123
            """
        );
        var level = LevelFile.Read(folder);

        LevelRiver river = Assert.Single(level.Rivers);
        // The fifth line has no width, so it becomes a problem and not a point.
        Assert.Equal(4, river.Points.Count);
        // Nobody wades in the fall at its end.
        Assert.Equal([0, 90], level.Waters.Select(w => MathF.Round(w.Heading)));
        // The first stretch runs from z 100 to 110, hence the length of 10, and its height is the
        // mean of 20 and 19.6.
        Assert.Equal(new Vector3(8, 4, 10), level.Waters[0].Size);
        Assert.Equal(19.8f, level.Waters[0].Position.Y, 2);
        Assert.InRange(river.FlowAt(0).Z, 1.5f, 3);
        // The third stretch drops 10.6 over a distance of 3 and counts as a fall; that is why
        // there are only two waters.
        Assert.Equal([false, false, true, false], Enumerable.Range(0, 4).Select(river.FallsAfter));
        Assert.Contains(level.Problems, p => p.Contains("110 9 123"));
    }

    [Fact]
    public void DamagedFilesAreNamedAndReplacedByStandIns()
    {
        // The heights promise far more than 100 bytes, the surfaces give a huge size and no cells,
        // the path in the scatter has a negative length, and level.txt isn't there at all.
        Write("heights.bin", 2049, 0f, 10f, new byte[100]);
        Write("surfaces.bin", int.MaxValue, 2);
        Write("scatter.bin", 1, -5);
        var level = LevelFile.Read(folder);

        Assert.Equal(0, level.HeightAt(700, 300));
        Assert.Equal(255, level.Surfaces[0][0]);
        Assert.Empty(level.Scatter);
        foreach (var file in new[] { "heights.bin", "surfaces.bin", "scatter.bin", "level.txt" })
            Assert.Contains(level.Problems, problem => problem.Contains(file));
    }

    /// <summary>
    /// Puts the low bytes of all values first and then all high bytes. -5 becomes 251 and 255, that
    /// is 65531, and 10 + 65531 wraps around to 5 in 16 bits.
    /// </summary>
    static byte[] Planes(params int[] differences) =>
        [
            .. differences.Select(value => (byte)value),
            .. differences.Select(value => (byte)(value >> 8)),
        ];

    void Write(string file, params object[] values)
    {
        using var writer = new BinaryWriter(
            new ZLibStream(File.Create(Path.Combine(folder, file)), CompressionLevel.Fastest)
        );
        // The type of each argument decides its bytes: 2 is written as an int and 2f as a float,
        // four bytes each, and arrays go in without a length. Callers must therefore pass the
        // exact type that the format wants.
        foreach (var value in values)
            if (value is int number)
                writer.Write(number);
            else if (value is float real)
                writer.Write(real);
            else
                writer.Write((byte[])value);
    }
}
