using System.Numerics;

namespace Vostrane.Engine;

/// <summary>
/// Smooths the normals of the vehicle panels that players can paint. Their vertices are about ten centimetres apart, too far
/// for strongly curved places: reflections of sky and trees would look smeared there.
/// </summary>
static class PanelLight
{
    const int Rounds = 8;

    /// <summary>
    /// Cosine of 20 degrees. Where neighbouring normals differ by more than this angle, the panel has a sharp crease, which
    /// isn't smoothed.
    /// </summary>
    const float Crease = 0.94f;

    /// <summary>
    /// Smooths the mesh's normals: moves each one towards those of its neighbours, except across sharp creases. Large
    /// triangles count more.
    /// </summary>
    /// <param name="corners">Vertex indices of the triangles to smooth, three for each.</param>
    public static void EvenOut(Mesh mesh, int[] corners)
    {
        (Vector3[] places, Vector3[] normals) = (mesh.Positions, mesh.Normals);
        float[] areas = new float[corners.Length / 3];
        for (int i = 0; i < areas.Length; i++)
        {
            Vector3 first = places[corners[3 * i]];
            areas[i] = Vector3
                .Cross(places[corners[3 * i + 1]] - first, places[corners[3 * i + 2]] - first)
                .Length();
        }
        Vector3[] sums = new Vector3[normals.Length];
        for (int round = 0; round < Rounds; round++)
        {
            for (int i = 0; i < corners.Length; i++)
            {
                int at = corners[i];
                int next = corners[i % 3 == 2 ? i - 2 : i + 1];
                if (Vector3.Dot(normals[at], normals[next]) < Crease)
                    continue;
                sums[at] += areas[i / 3] * normals[next];
                sums[next] += areas[i / 3] * normals[at];
            }
            foreach (int at in corners)
                if (sums[at] != default)
                {
                    normals[at] = Vector3.Normalize(normals[at] + Vector3.Normalize(sums[at]));
                    sums[at] = default;
                }
        }
    }
}
