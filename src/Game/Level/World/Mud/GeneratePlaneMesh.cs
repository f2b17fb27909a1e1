namespace Vostrane.Game;

/// <summary>Gives a mud patch a grid of its own to be pressed in; the finer, the larger the patch and the higher the quality.</summary>
public class GeneratePlaneMesh : BaseComponent
{
    /// <summary>One flat grid for each number of cells, shared by all patches of a run.</summary>
    static readonly Dictionary<int, Mesh> meshTemplateCache = [];

    /// <summary>Edge length in local units.</summary>
    public float size = 1;

    /// <summary>Cells along each edge.</summary>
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
        filter = Get<MeshRenderer>();
        if (filter != null)
            filter!.Mesh = mesh;
        if (Get<MeshDeformer>() is { } deformer)
            deformer.Init();
        initDone = true;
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
