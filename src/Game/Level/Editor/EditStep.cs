namespace Vostrane.Game;

/// <summary>
/// One step of the level editor's undo history. It stores the level's state from before an action. To undo the action, the
/// stored state and the level's present one are swapped; to redo it, they are swapped back.
/// </summary>
sealed class EditStep(string name)
{
    /// <summary>Id of the text that names the player's action.</summary>
    public string Name => name;

    public LevelLists? Things { get; set; }

    public GridArea HeightArea { get; init; } = GridArea.Nothing;
    public float[] Heights { get; init; } = [];

    public GridArea SurfaceArea { get; init; } = GridArea.Nothing;

    /// <summary>How strongly each ground layer covers the changed area, as one array per layer, row by row.</summary>
    public byte[][] Surfaces { get; init; } = [];

    /// <summary>Memory in bytes used by the stored heights and ground layers.</summary>
    public long Size => 4L * Heights.Length + Surfaces.Sum(static layer => (long)layer.Length);

    public void Exchange(LevelFile level)
    {
        if (Things is { } other)
        {
            Things = new LevelLists(level);
            other.Put(level);
        }
        for (int z = HeightArea.Z0, i = 0; z <= HeightArea.Z1; z++)
        for (int x = HeightArea.X0; x <= HeightArea.X1; x++, i++)
        {
            ref float height = ref level.Heights[z * level.Heights.Row + x];
            (height, Heights[i]) = (Heights[i], height);
        }
        for (int layer = 0; layer < Surfaces.Length; layer++)
        for (int z = SurfaceArea.Z0, i = 0; z <= SurfaceArea.Z1; z++)
        for (int x = SurfaceArea.X0; x <= SurfaceArea.X1; x++, i++)
        {
            int cell = z * level.SurfaceSide + x;
            byte weight = level.Surfaces[layer][cell];
            level.Surfaces[layer][cell] = Surfaces[layer][i];
            Surfaces[layer][i] = weight;
        }
    }
}
