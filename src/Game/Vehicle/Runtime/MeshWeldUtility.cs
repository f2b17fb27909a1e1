using System.Runtime.CompilerServices;

namespace Vostrane.Game;

/// <summary>Finds the corners that lie on each other, so that seams stay closed when a mesh gives way.</summary>
public static class MeshWeldUtility
{
    // By triangles, which a mesh shares with its copies.
    static readonly ConditionalWeakTable<int[][], int[]> known = [];

    /// <summary>For each vertex the first one at the same place; of an undamaged mesh.</summary>
    public static int[] GetWeldMap(Mesh mesh) => known.GetValue(mesh.Parts, _ => Weld(mesh));

    static int[] Weld(Mesh mesh)
    {
        Vector3[] places = mesh.Positions;
        int[] firsts = new int[places.Length];
        Dictionary<Vector3, int> seen = new(places.Length);
        for (int i = 0; i < places.Length; i++)
            firsts[i] = seen.TryAdd(places[i], i) ? i : seen[places[i]];
        return firsts;
    }
}
