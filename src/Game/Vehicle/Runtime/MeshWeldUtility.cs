namespace Vostrane.Game;

/// <summary>Finds vertices at the same position, so that seams stay closed when a mesh is bent.</summary>
public static class MeshWeldUtility
{
    /// <summary>Maps each listed vertex to the first listed vertex at the same position, given as its index in the list.</summary>
    public static int[] GetWeldMap(Vector3[] vertices, List<int> some)
    {
        int[] firsts = new int[some.Count];
        Dictionary<Vector3, int> seen = new(some.Count);
        for (int i = 0; i < firsts.Length; i++)
            firsts[i] = seen.TryAdd(vertices[some[i]], i) ? i : seen[vertices[some[i]]];
        return firsts;
    }
}
