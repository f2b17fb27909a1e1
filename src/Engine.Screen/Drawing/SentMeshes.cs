namespace Vostrane.Engine;

/// <summary>
/// Frees the main memory of meshes once they are on the graphics card, as most are never read again; one that is needed again
/// is read from its file. Only done with a software renderer, whose own copies take up main memory too.
/// </summary>
static class SentMeshes
{
    /// <summary>The number of vertices below which freeing a mesh gains nothing.</summary>
    const int Few = 100;

    /// <summary>
    /// Frees the main memory of the scene's meshes that the driver already has a copy of. Called when memory is cleaned up
    /// after loading.
    /// </summary>
    public static void LetGo()
    {
        if (!Gpu.IsSoftware)
            return;
        foreach (MeshRenderer renderer in MeshRenderer.All)
            // Vehicles and other objects drawn as a group read their meshes in each frame, so these are kept.
            if (renderer.Group is null)
                LetGo(renderer.Mesh, renderer.MiddleMesh, renderer.FarMesh);
        foreach (Scatter scatter in Scatter.All)
            LetGo(scatter.Mesh, scatter.MiddleMesh, scatter.FarMesh);
    }

    static void LetGo(params ReadOnlySpan<Mesh?> meshes)
    {
        foreach (Mesh? mesh in meshes)
            if (mesh is { Count: >= Few, Shapes.Length: 0 })
                mesh.LetGo();
    }
}
