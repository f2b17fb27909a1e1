using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>A cache of simplified meshes. <see cref="MeshThinner"/> makes each once, on another thread.</summary>
static class ThinMeshes
{
    /// <summary>
    /// The largest error of a simplified mesh, in metres, that is invisible while the whole vehicle is in view: half a pixel
    /// with a software renderer.
    /// </summary>
    const float Tolerance = 0.006f;

    /// <summary>The number of triangles below which simplifying gains nothing.</summary>
    const int Few = 60;

    /// <summary>
    /// Simplified triangles, by the array of the original ones. Meshes that differ only in their vertices' positions share
    /// that array, so it is simplified only once for all of them.
    /// </summary>
    static readonly ConditionalWeakTable<int[][], Task<int[][]>> known = [];

    static Task last = Task.CompletedTask;

    /// <summary>Whether no mesh is being simplified at the moment.</summary>
    public static bool IsIdle => last.IsCompleted;

    /// <summary>Whether a mesh must keep all its triangles, as cloth and dented panels do, which may bend at any vertex.</summary>
    public static bool NeedsAll(Mesh mesh) =>
        mesh.IsDented || mesh.Version > 0 || mesh.Normals.Length != mesh.Positions.Length;

    /// <summary>
    /// Returns the remaining triangles of each part of a mesh after simplifying it. The difference isn't visible while the
    /// whole object is in view. Null while another thread is still calculating them.
    /// </summary>
    public static int[][]? Of(Mesh mesh, bool isTread)
    {
        if (NeedsAll(mesh) || mesh.Parts.Sum(static part => part.Length) < Few * 3)
            return mesh.Parts;
        if (!known.TryGetValue(mesh.Parts, out Task<int[][]>? found))
        {
            // Meshes are simplified one after the other, as drawing needs the processor too.
            found = Clock.IsStepped
                ? Task.FromResult(MeshThinner.Thin(mesh, Tolerance, isTread))
                : last.ContinueWith(
                    _ => MeshThinner.Thin(mesh, Tolerance, isTread),
                    TaskScheduler.Default
                );
            known.Add(mesh.Parts, found);
            last = found;
        }
        return found.IsCompleted ? found.Result : null;
    }
}
