namespace Vostrane.Game;

/// <summary>Ground layers painted in a level: the material of each, and how soft it is.</summary>
public class SurfaceTypes : Component
{
    public float globalIntensityMultiplier { get; private set; } = 1;

    // Physics properties of the ground, indexed by painted layer.
    public PhysicsMaterial[] materials = [];
    public bool[] deformable = [];
    public float[] deformIntensities = [];

    /// <summary>Weight of each painted layer in every cell of the level; shared with the code that paints the ground.</summary>
    public LayerWeights[] weights = [];

    /// <summary>Number of cells along each side of the level.</summary>
    public int weightSide;

    /// <summary>Length of the level's sides in metres.</summary>
    public float size;

    protected override void OnFirstFrame() =>
        globalIntensityMultiplier = LevelList.Current.Deformation;

    /// <summary>Takes the ground layers from a level's file.</summary>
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
