namespace Vostrane.Tests;

public sealed class LayerWeightsTests
{
    /// <summary>Stretches that are alike share their room until somebody paints them, more of them than there is room kept for.</summary>
    [Fact]
    public void PaintStaysWhereItIsLaid()
    {
        byte[] cells = new byte[100_003];
        cells.AsSpan(20_000, 40_000).Fill(255);
        cells.AsSpan(60_000, 5_000).Fill(90);
        LayerWeights weights = new(cells);
        Assert.Equal(cells, Read());
        for (int i = 7; i < cells.Length; i += 41)
            weights[i] = cells[i] = (byte)(i % 256);
        Assert.Equal(cells, Read());

        byte[] Read() => [.. Enumerable.Range(0, cells.Length).Select(i => weights[i])];
    }
}
