/*
 * Steps a small flag by hand and checks where its corners go. Flag builds a grid mesh with a Cloth
 * on it, and the tests move the holder, call Advance with a frame length of their choice and read
 * the mesh's Positions back through Corners. Sky.Wind is static, so the value found at
 * construction is put back on disposal.
 */
namespace Vostrane.Tests;

public sealed class ClothTests : EngineTest
{
    readonly Vector2 wind = Sky.Wind;

    public override void Dispose()
    {
        Sky.Wind = wind;
        base.Dispose();
    }

    /// <summary>
    /// Six rows and nine columns make a sheet 0.25 high and 0.4 wide.
    /// </summary>
    const int Rows = 6;
    const int Columns = 9;
    const float Cell = 0.05f;

    /// <summary>A flag on a mast: its first column is held.</summary>
    static Cloth Flag()
    {
        Mesh mesh = new()
        {
            Parts =
            [
                [],
            ],
        };
        List<int> corners = [];
        mesh.Positions = new Vector3[Rows * Columns];
        mesh.Colours = new uint[Rows * Columns];
        for (int i = 0; i < mesh.Positions.Length; i++)
        {
            (int row, int column) = (i / Columns, i % Columns);
            // The mast stands at z = 0 and the sheet reaches back to z = -0.4, so moving towards
            // +Z should leave it trailing as built.
            mesh.Positions[i] = new Vector3(0, row * Cell, -column * Cell);
            // Only the first column gets colour zero, and it is the column the tests expect to
            // stay put.
            mesh.Colours[i] = column == 0 ? 0 : 0xFF0000u;
            // The last row and column begin no square. Corner 0 gives the triangles 0, 1, 9 and 1,
            // 10, 9.
            if (row + 1 < Rows && column + 1 < Columns)
                corners.AddRange([i, i + 1, i + Columns, i + 1, i + Columns + 1, i + Columns]);
        }
        mesh.Parts =
        [
            [.. corners],
        ];
        mesh.RecalculateNormals();
        GameObject holder = new("Flag");
        holder.Add<MeshRenderer>().Mesh = mesh;
        return holder.Add<Cloth>();
    }

    static Vector3[] Corners(Cloth cloth) => cloth.Get<MeshRenderer>()!.Mesh!.Positions;

    /// <summary>The middle of the free end over some seconds, in the cloth's own space.</summary>
    static Vector3 Mean(Cloth cloth, float seconds, int rate, Vector3 speed)
    {
        Vector3 sum = default;
        int frames = (int)(seconds * rate);
        // The first half of the steps lets the cloth settle and only the second half is averaged:
        // 5 seconds at 60 make 600 steps, of which the last 300 count.
        for (int frame = 0; frame < 2 * frames; frame++)
        {
            cloth.Position += speed / rate;
            cloth.Advance(1f / rate);
            if (frame >= frames)
                sum += Corners(cloth)[Rows / 2 * Columns + Columns - 1] / frames;
        }
        return sum;
    }

    [Fact]
    public void AFlagHangsInStillAirAndFliesBehindWhatMoves()
    {
        Sky.Wind = default;
        Assert.True(Mean(Flag(), 5, 60, default).Y < -0.1f);
        // The same bounds at three frame rates keep the cloth's flight from depending on the
        // length of a step.
        foreach (int rate in new[] { 60, 45, 24 })
        {
            Vector3 flying = Mean(Flag(), 5, rate, new Vector3(0, 0, 25));
            Assert.InRange(flying.Z, -0.41f, -0.28f);
            Assert.InRange(flying.Y, -0.05f, 0.3f);
        }
    }

    [Fact]
    public void NoJoltTearsItOrLeavesItsMast()
    {
        Cloth cloth = Flag();
        // A fixed seed makes the jolts the same in each run.
        Random chance = new(1);
        for (int frame = 0; frame < 600; frame++)
        {
            float Any(float most) => most * (2 * chance.NextSingle() - 1);
            cloth.Position += new Vector3(Any(1), Any(1), Any(1));
            cloth.Object.Rotate(Vector3.UnitX, Any(90));
            // A place far away, as after a reset.
            if (frame % 100 == 50)
                cloth.Position += new Vector3(500, 0, 0);
            cloth.Advance(frame % 7 == 0 ? 0.1f : 1 / 60f);
            Vector3[] places = Corners(cloth);
            // Held corners may stray by a thousandth. The others may lie up to 0.6 from their
            // row's mast corner, half as far again as the sheet is wide.
            for (int i = 0; i < places.Length; i++)
                if (i % Columns == 0)
                    Assert.Equal(
                        0,
                        Vector3.Distance(places[i], new(0, i / Columns * Cell, 0)),
                        0.001f
                    );
                else
                    Assert.InRange(Vector3.Distance(places[i], places[i - i % Columns]), 0, 0.6f);
        }
    }

    [Fact]
    public void WhatNobodySeesStandsStill()
    {
        Cloth cloth = Flag();
        int version = cloth.Get<MeshRenderer>()!.Mesh!.Version;
        Frames(5);
        Assert.Equal(version, cloth.Get<MeshRenderer>()!.Mesh!.Version);
        // One step goes before the measurement, so what is set up only once isn't counted.
        cloth.Advance(1 / 60f);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++)
            cloth.Advance(1 / 60f);
        // The runtime itself may take a little.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 5000);
    }
}
