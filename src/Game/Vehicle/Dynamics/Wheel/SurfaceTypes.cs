namespace Vostrane.Game;

/// <summary>Ground layers painted in a level: the material of each, and how soft it is.</summary>
public class SurfaceTypes : Component
{
    public float globalIntensityMultiplier { get; private set; } = 1;

    // Ground properties by layer.
    public PhysicsMaterial[] materials = [];
    public bool[] deformable = [];
    public float[] deformIntensities = [];

    /// <summary>Layer weights of every cell, shared with the code that paints the ground.</summary>
    public LayerWeights[] weights = [];

    /// <summary>Cells in a row, and rows.</summary>
    public int weightSide;

    /// <summary>Metres along each edge.</summary>
    public float size;

    protected override void OnFirstFrame() =>
        globalIntensityMultiplier = LevelList.Current.Deformation;

    /// <summary>Takes over a level's layers.</summary>
    public void Take(LevelFile level)
    {
        (weights, weightSide, size) = (level.Surfaces, level.SurfaceSide, level.Size);
        materials =
        [
            .. level.Layers.Select(layer =>
                GroundKinds.Material(Enum.Parse<CarDynamics.SurfaceType>(layer.Surface))
            ),
        ];
        deformIntensities = [.. level.Layers.Select(layer => layer.Deform)];
        deformable = [.. level.Layers.Select(layer => layer.Deform > 0)];
    }
}
