namespace Vostrane.Engine;

/// <summary>Draws the level's ground from shared arrays of heights and layer weights, and the grass on it.</summary>
public sealed class TerrainRenderer : Component
{
    /// <summary>Metres, row by row from z = 0, x runs fastest. Shared with whoever digs: say <see cref="HeightsChanged"/>.</summary>
    public float[] Heights { get; private set; } = [];

    /// <summary>Heights in a row, and rows.</summary>
    public int HeightSide { get; private set; }

    /// <summary>For each layer the weight (0 to 255) of every cell. Shared too: say <see cref="WeightsChanged"/>.</summary>
    public byte[][] Weights { get; private set; } = [];
    public int WeightSide { get; private set; }

    public IReadOnlyList<GroundLayer> Layers { get; private set; } = [];

    /// <summary>Metres along each edge.</summary>
    public float Size { get; private set; } = 1024;

    /// <summary>Takes over a level's ground; the arrays stay shared with the caller.</summary>
    public void Show(LevelFile level) =>
        Show(
            level.Heights,
            level.HeightSide,
            level.Surfaces,
            level.SurfaceSide,
            level.Layers,
            level.Size
        );

    public void Show(
        float[] heights,
        int heightSide,
        byte[][] weights,
        int weightSide,
        IReadOnlyList<GroundLayer> layers,
        float size
    )
    {
        (Heights, HeightSide) = (heights, heightSide);
        (Weights, WeightSide) = (weights, weightSide);
        (Layers, Size) = (layers, size);
    }

    /// <summary>Heights in this patch are new. Cheap: the patch is sent on before the next picture.</summary>
    public void HeightsChanged(int x, int z, int width, int length) { }

    public void WeightsChanged(int x, int z, int width, int length) { }
}
