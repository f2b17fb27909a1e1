/*
 * Tests the ground from its grid of heights up to mud that gives way. The first two tests work on
 * GroundHeights and KeptHeights directly. The file tests build a ground with Ground, store it with
 * Write and let a TerrainLoader read it back from a temporary folder, for which they redirect the
 * static Resources.Folder until Dispose restores it. The last one runs a DeformableMesh through
 * frames and physics steps.
 */
using System.IO.Compression;

namespace Vostrane.Tests;

/// <summary>Height maps in files, and mud that wheels press in.</summary>
public class TerrainTests : EngineTest
{
    /// <summary>
    /// Remembered before a test redirects it; field initialisers run even before the base
    /// constructor.
    /// </summary>
    readonly string folder = Resources.Folder;
    readonly string own = Directory.CreateTempSubdirectory().FullName;

    public override void Dispose()
    {
        Resources.Folder = folder;
        Directory.Delete(own, true);
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Makes a ground with side corners along each edge, 64 wide both ways, and gives its collider
    /// the heights before the loader is added.
    /// </summary>
    static TerrainLoader Ground(int side, Func<int, int, float> height)
    {
        GameObject ground = new("Terrain") { Position = new Vector3(100, 0, 100) };
        float[] heights = new float[side * side];
        // Corners lie row by row along X: with a side of 9, index 11 is x 2, z 1.
        for (int i = 0; i < heights.Length; i++)
            heights[i] = height(i % side, i / side);
        ground
            .Add<TerrainCollider>()
            .SetHeights(new GroundHeights(heights, side), new Vector3(64, 1, 64));
        return ground.Add<TerrainLoader>();
    }

    /// <summary>Writes a ground's heights as parts of the height scale, behind the two sides of the grid.</summary>
    string Write(string name, TerrainLoader ground)
    {
        string file = Path.Combine(
            Directory.CreateDirectory(Path.Combine(own, "ter")).FullName,
            name + ".bytes"
        );
        using BinaryWriter to = new(File.Create(file));
        to.Write(ground.Get<TerrainCollider>()!.Side);
        to.Write(ground.Get<TerrainCollider>()!.Side);
        foreach (float height in ground.Get<TerrainCollider>()!.Heights.ToArray())
            to.Write(height / TerrainDeformer.HeightScale);
        // The writer is closed as the method returns, so callers can read, cut or delete the file
        // at once.
        return file;
    }

    /// <summary>The highest corners decide which cells a wheel can touch; several are looked up at once.</summary>
    [Fact]
    public void TheHighestCornersOfCellsAreFoundOneByOneAndTogether()
    {
        const int side = 161;
        Random random = new(7);
        GroundHeights heights = new(
            [.. Enumerable.Repeat(0, side * side).Select(_ => random.NextSingle())],
            side
        );
        // The bound keeps i + Row + AtOnce inside the array, since a lookup of several cells also
        // reads the row above. Indexes at the end of a row are compared too; i + 1 is then simply
        // the next value in the array, for both sides.
        for (int i = 0; i < heights.Length - heights.Row - GroundHeights.AtOnce; i++)
        {
            int above = i + heights.Row;
            float highest = new[] { i, i + 1, above, above + 1 }.Max(at => heights[at]);
            Assert.Equal(highest, heights.TopsFrom(i)[0]);
            Assert.Equal(highest, heights.Top(i));
        }
    }

    [Fact]
    public void GroundIsRememberedAsItWasBeforeTheFirstRut()
    {
        const int side = 150;
        // Each corner's height is its own index, so a wrong or shifted value shows at once.
        GroundHeights heights = new([.. Enumerable.Range(0, side * side)], side);
        KeptHeights before = new(heights);
        // Over the border of two squares, the last of which is cut off by the ground's edge.
        for (int rut = 0; rut < 2; rut++)
        {
            // Keep has to come before the heights change. The second round keeps the same stretch
            // again, when it is already pressed, and must not replace what was kept first: corner
            // (125, 149) starts at 22475, ends at 22465 and is still remembered as 22475.
            before.Keep(120, 149, 130, 149);
            for (int x = 120; x <= 130; x++)
                heights[149 * heights.Row + x] -= 5;
        }
        for (int z = 0; z < side; z++)
        for (int x = 0; x < side; x++)
            Assert.Equal(z * side + x, before[x, z]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void HeightsComeBackFromTheirFile(bool packed)
    {
        // The loader looks in the ter folder below this one, which is where Write puts its files.
        Resources.Folder = own;
        TerrainLoader hills = Ground(9, static (x, z) => x * 2 + z * 0.5f);
        string file = Write("hills", hills);
        if (packed)
        {
            using (GZipStream gz = new(File.Create(file + ".gz"), CompressionLevel.Optimal))
                gz.Write(File.ReadAllBytes(file));
            // With the plain file gone, only the packed one can supply the heights.
            File.Delete(file);
        }
        // Another grid gets the same land.
        TerrainLoader flat = Ground(17, static (_, _) => 0);
        flat.LoadHeightMapCustom("hills");
        // The land is an even slope, so a grid of 17 corners gives the same height between them as
        // one of 9, and any difference beyond the tolerance is an error in reading or resampling.
        Assert.Equal(
            hills.Get<TerrainCollider>()!.HeightAt(121, 133),
            flat.ter!.HeightAt(121, 133),
            0.001f
        );
        Assert.Equal(new Vector3(64, 1, 64), flat.ter.Size);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    [InlineData(100)]
    public void DamagedHeightsChangeNothing(int length)
    {
        Resources.Folder = own;
        TerrainLoader ground = Ground(9, static (x, _) => x);
        string file = Write("cut", ground);
        // A length of 0 leaves nothing, 5 ends within the two sides at four bytes each, and 100
        // ends among the 81 heights.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..length]);
        TerrainCollider heights = ground.Get<TerrainCollider>()!;
        // Set after the file was written, which has 0 at this corner. If the loader took over even
        // the first height, the 7 would be gone.
        heights.Heights[0] = 7;
        ground.LoadHeightMapCustom("cut");
        ExpectError("ter/cut");
        Assert.Equal(7, heights.Heights[0]);
    }

    [Fact]
    public void WheelsPressRingsIntoMudThatStay()
    {
        Preferences.SetInt("QUAL", 1);
        GameObject patch = new("Patch") { LocalScale = new Vector3(10) };
        patch.Add<GeneratePlaneMesh>();
        DeformableMesh mud = patch.Add<DeformableMesh>();
        mud.maximumDepression = 0.01f;
        Frames(130);
        Assert.Equal(15, mud.plane!.gridSize);

        // Contacts count in one step of five.
        for (int i = 0; i < 5; i++)
        {
            Steps(1);
            mud.AddDepression(Vector3.Zero, 0.1f);
        }
        Steps(1);
        float[] heights = [.. mud.plane.mesh!.Positions.Select(static p => p.Y)];
        // Five contacts on one spot go no deeper than maximumDepression, and the mud around it
        // rises by a tenth of that.
        Assert.Equal(-0.01f, heights.Min());
        Assert.Equal(0.001f, heights.Max(), 0.0001f);
        int pressed = heights.Count(static y => y < 0);

        // ChangeVerts is called directly, so the new contact shows in the mesh without another
        // step. A spot beside the first has to add pressed corners, not just move them.
        mud.deformationAllowed = true;
        mud.AddDepression(new Vector3(0.15f, 0, 0), 0.1f);
        mud.ChangeVerts();
        Assert.True(mud.plane.mesh.Positions.Count(static p => p.Y < 0) > pressed);
    }
}
