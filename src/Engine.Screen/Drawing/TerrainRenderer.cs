using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Draws the level's ground from shared arrays of heights and layer weights, and the grass on it.</summary>
public sealed partial class TerrainRenderer : Component
{
    /// <summary>The terrain that is drawn: a level has only one.</summary>
    internal static TerrainRenderer? Current { get; private set; }

    [NotCopied]
    readonly GroundGrass[] grass;

    [NotCopied]
    readonly GroundLitter litter;

    [NotCopied]
    readonly GroundPatches patches;

    [NotCopied]
    WornRoads worn = new();

    /// <summary>The ground's light map: a texture with sunlight, shadows and lamp light for each point of the ground.</summary>
    [NotCopied]
    internal readonly GroundLight Light;

    public TerrainRenderer()
    {
        (litter, patches) = (new(this), new(this));
        grass =
        [
            new(this, GroundGrass.Near),
            new(this, GroundGrass.Middle),
            new(this, GroundGrass.Far),
        ];
        Light = new(this);
    }

    /// <summary>Lamps that light the ground around them by night.</summary>
    public IReadOnlyList<StandingLamp> Lamps
    {
        set => Light.Lamps = value;
    }

    /// <summary>Footprints of houses, rocks and everything else that keeps light from the ground beside it.</summary>
    public IReadOnlyList<StandingBox> Feet
    {
        set => Light.Feet = value;
    }

    /// <summary>
    /// If true, shadows and the rest of the ground's light follow changes little by little, so that editing isn't held up.
    /// </summary>
    public bool LightWaits
    {
        set => Light.Waits = value;
    }

    /// <summary>Renews the ground's light during the next frames, after an edit is complete.</summary>
    public void Relight() => Light.Relight();

    /// <summary>Objects that never move; their shadows are drawn into the ground's light texture.</summary>
    public IReadOnlyList<MeshRenderer> Things
    {
        get => Light.Things;
        set => Light.Things = value;
    }

    internal uint LightPicture(Vector3 toSun, SunShadow.CasterDrawing drawCasters) =>
        Light.Picture(toSun, drawCasters);

    /// <summary>The fraction of sunlight that reaches the ground around a position.</summary>
    internal float SunAround(Vector2 place) => Light.SunAround(place);

    internal float LowestAround(float x, float z) => patches.LowestAround(x, z);

    internal bool IsAbove(Vector3 place, float reach, Vector3 eye) =>
        patches.IsAbove(place, reach, eye);

    /// <summary>Finds the visible patches of ground. May run on another thread.</summary>
    internal void Choose(View view, SceneTarget target) => patches.Choose(view, target);

    internal void Draw(View view, SceneTarget target) => patches.Draw(view, target);

    internal void DrawGrass(View view)
    {
        foreach (GroundGrass ring in grass)
            ring.Draw(view);
    }

    internal void DrawLitter(View view) => litter.Draw(view);

    /// <summary>
    /// The ground's heights, shared with code that digs. Such code must call <see cref="HeightsChanged"/> afterwards.
    /// </summary>
    public GroundHeights Heights { get; private set; } = new(0);

    /// <summary>The number of heights along each edge of the ground.</summary>
    public int HeightSide => Heights.Side;

    /// <summary>
    /// The heights before anybody dug: where the ground is lower now, there is a rut. Code that digs saves the old heights
    /// here first.
    /// </summary>
    public KeptHeights Untouched { get; private set; } = new(new GroundHeights(0));

    /// <summary>
    /// The weight (0 to 255) of each layer in every cell, shared with code that paints the ground. Such code must call <see
    /// cref="WeightsChanged"/> afterwards.
    /// </summary>
    public LayerWeights[] Weights { get; private set; } = [];
    public int WeightSide { get; private set; }

    public IReadOnlyList<GroundLayer> Layers { get; private set; } = [];

    /// <summary>The length of the ground's edges in metres.</summary>
    public float Size { get; private set; } = 1024;

    /// <summary>The distance between neighbouring heights in metres.</summary>
    public float Cell => Size / Math.Max(1, HeightSide - 1);

    /// <summary>Shows a level's ground; its arrays stay shared with the caller.</summary>
    public void Show(LevelFile level)
    {
        Light.Floodlit = level.Floodlit;
        worn = new WornRoads(level);
        Show(level.Heights, level.Surfaces, level.SurfaceSide, level.Layers, level.Size);
    }

    public void Show(
        GroundHeights heights,
        LayerWeights[] weights,
        int weightSide,
        IReadOnlyList<GroundLayer> layers,
        float size
    )
    {
        if (heights.Side < 2)
            throw new ArgumentException($"{heights.Length} heights are no ground");
        Heights = heights;
        Untouched = new KeptHeights(heights);
        (Weights, WeightSide) = (weights, weightSide);
        (Layers, Size) = (layers, size);
        Forget();
        if (Gpu.IsReady)
            painting = Task.Run(PaintAndSend);
    }

    /// <summary>
    /// Height of the ground at a position, measured on the triangles that are drawn. Beyond the border, the height at the
    /// border counts.
    /// </summary>
    public float HeightAt(float x, float z) =>
        HeightSide < 2 ? 0 : new Land(Heights, Cell).HeightAt(x, z);

    /// <summary>Depth of the ruts at a position, in metres.</summary>
    internal float PressedAt(float x, float z)
    {
        (int column, int row) = ((int)(x / Cell), (int)(z / Cell));
        return Untouched[column, row] - Heights[row * Heights.Row + column];
    }

    /// <summary>Takes the ground's present heights as untouched, so that it has no ruts.</summary>
    public KeptHeights KeepHeights() => Untouched = new KeptHeights(Heights);

    /// <summary>
    /// Marks the heights in a rectangle as changed. This is cheap: they are sent to the graphics card before the next frame.
    /// </summary>
    public void HeightsChanged(int x, int z, int width, int length) =>
        Note(dug, x, z, width, length, HeightSide);

    public void WeightsChanged(int x, int z, int width, int length) =>
        Note(repainted, x, z, width, length, WeightSide);

    protected internal override void OnEnabled() => Current = this;

    protected internal override void OnDisabled()
    {
        if (ReferenceEquals(Current, this))
            Current = null;
        Forget();
    }
}
