namespace Vostrane.Engine;

/// <summary>
/// Most meshes of a scene are read once, when they are sent to be drawn, and many wait long for that or are never seen. Where
/// the processor draws, and memory has to hold the driver's copies as well, they are rather read again.
/// </summary>
static class SentMeshes
{
    /// <summary>Vertices below which it isn't worth the trouble.</summary>
    const int Few = 100;

    /// <summary>For when a scene stands: it shows what can be seen at its beginning.</summary>
    public static void LetGo()
    {
        if (!Gpu.IsSoftware)
            return;
        foreach (MeshRenderer renderer in MeshRenderer.All)
            // A group looks at its members' meshes in each picture.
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
