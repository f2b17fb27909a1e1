namespace Vostrane.Game;

/// <summary>
/// Creates a mud patch's grid mesh, which wheels can press down. Larger patches and higher quality get finer grids.
/// </summary>
public class GeneratePlaneMesh : BaseComponent
{
    /// <summary>Flat grid meshes by number of cells along an edge, shared by all patches.</summary>
    static readonly Dictionary<int, Mesh> meshTemplateCache = [];

    /// <summary>Depth of the patch's rim below its middle, in local units. 0 makes a flat square.</summary>
    public float rimDepth;

    /// <summary>Edge length of the square mud mesh, in local units.</summary>
    public float size = 1;

    /// <summary>Number of grid cells along each edge of the mud mesh.</summary>
    public int gridSize { get; private set; } = 16;
    public Mesh? mesh;
    MeshRenderer? filter;
    bool initDone;

    public void Init()
    {
        if (initDone)
            return;
        int tenths = Maths.Round(10 * Object.WorldScale.X);
        int quality = SettingsDataManager.qualityLevel.Value;
        gridSize = Math.Max(1, Maths.Round(tenths / 10f * (quality + 0.5f)));
        if (!meshTemplateCache.TryGetValue(gridSize, out Mesh? template))
            meshTemplateCache[gridSize] = template = GenerateMeshQ();
        mesh = template.Copy();
        if (rimDepth > 0)
            foreach (ref Vector3 place in mesh.Positions.AsSpan())
                place.Y -= rimDepth * RimAt(new Vector2(place.X, place.Z) / size);
        filter = Get<MeshRenderer>();
        if (filter != null)
            filter!.Mesh = mesh;
        if (Get<MeshDeformer>() is { } deformer)
            deformer.Init();
        initDone = true;
    }

    /// <summary>
    /// How far the mesh is sunk into the ground at a point, as a fraction of <see cref="rimDepth"/>: 0 in the middle, 1
    /// outside the patch's round, uneven outline.
    /// </summary>
    static float RimAt(Vector2 at)
    {
        float angle = MathF.Atan2(at.Y, at.X);
        float uneven = 1 + 0.13f * MathF.Sin(3 * angle + 1) + 0.08f * MathF.Sin(5 * angle + 2);
        float rim = Maths.Clamp01((at.Length() * 2 * uneven - 0.45f) / 0.5f);
        return rim * rim * (3 - 2 * rim);
    }

    Mesh GenerateMeshQ()
    {
        int side = gridSize + 1;
        Vector3[] places = new Vector3[side * side];
        Vector2[] coordinates = new Vector2[places.Length];
        for (int i = 0; i < places.Length; i++)
        {
            coordinates[i] = new Vector2(i / side, i % side) / gridSize;
            places[i] = new Vector3(coordinates[i].X - 0.5f, 0, coordinates[i].Y - 0.5f) * size;
        }
        int[] corners = new int[6 * gridSize * gridSize];
        int at = 0;
        for (int a = 0; a < gridSize; a++)
        for (int b = 0; b < gridSize; b++)
        {
            int q = a * side + b;
            foreach (int corner in (ReadOnlySpan<int>)[side + 1, side, 0, 0, 1, side + 1])
                corners[at++] = q + corner;
        }
        Mesh made = new()
        {
            Name = $"Plane_{gridSize}",
            Positions = places,
            Normals = [.. places.Select(static _ => Vector3.UnitY)],
            Coordinates = coordinates,
            Parts = [corners],
        };
        made.RecalculateBounds();
        return made;
    }
}
