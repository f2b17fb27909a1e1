namespace Vostrane.Game;

/// <summary>Finds the corners that lie on each other, so that seams stay closed when a mesh gives way.</summary>
public static class MeshWeldUtility
{
    /// <summary>Maps each of some vertices to the first of them at the same place, as its place in the list.</summary>
    public static int[] GetWeldMap(Vector3[] vertices, List<int> some)
    {
        int[] firsts = new int[some.Count];
        Dictionary<Vector3, int> seen = new(some.Count);
        for (int i = 0; i < firsts.Length; i++)
            firsts[i] = seen.TryAdd(vertices[some[i]], i) ? i : seen[vertices[some[i]]];
        return firsts;
    }
}
