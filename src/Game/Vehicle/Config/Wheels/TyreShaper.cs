/*
 * Fits a tyre with reshaped copies of its meshes. Shape builds a Size key for each of the
 * renderer's three meshes and puts on what Find returns: a mesh made earlier for an equal key, or
 * a new one from Make. The cache is static, so tyres share it, but it holds its meshes weakly: a
 * mesh lasts only while something else refers to it.
 */
namespace Vostrane.Game;

/// <summary>
/// Scales a tyre's meshes. The alpha channel of each vertex colour tells how far the vertex belongs to the tread (1) or to
/// the rim's edge (0). Tyres of the same size share their meshes.
/// </summary>
sealed class TyreShaper(MeshRenderer renderer)
{
    /// <summary>
    /// The key holds every input that Make reads; with one left out, tyres of different shapes
    /// would get the same mesh.
    /// </summary>
    readonly record struct Size(
        Mesh From,
        Vector3 Inside,
        Vector3 Outside,
        Vector3 Offset,
        float Fat,
        float LowProfile
    );

    static readonly Dictionary<Size, WeakReference<Mesh>> made = [];

    static TyreShaper() => Engine.Memory.Freeing += ForgetUnworn;

    /// <summary>
    /// Shape starts from these first meshes each time, because scaling the renderer's current mesh
    /// would add to the previous scaling.
    /// </summary>
    readonly Mesh? near = renderer.Mesh;
    readonly Mesh? middle = renderer.MiddleMesh;
    readonly Mesh? far = renderer.FarMesh;

    public void Shape(Vector3 inside, Vector3 outside, Vector3 offset, float fat, float lowProfile)
    {
        renderer.IsTread = true;
        renderer.Mesh = Shaped(near);
        renderer.MiddleMesh = Shaped(middle);
        renderer.FarMesh = Shaped(far);

        Mesh? Shaped(Mesh? from) =>
            from is null || from.Positions.Length == 0
                ? from
                : Find(new Size(from, inside, outside, offset, fat, lowProfile));
    }

    static Mesh Find(in Size size)
    {
        if (made.TryGetValue(size, out WeakReference<Mesh>? known) && known.TryGetTarget(out var m))
            return m;
        // Forget meshes that are no longer used, because moving a slider creates many sizes that are never needed again.
        if (made.Count > 200)
            ForgetUnworn();
        Mesh mesh = Make(size);
        made[size] = new WeakReference<Mesh>(mesh);
        return mesh;
    }

    static void ForgetUnworn()
    {
        foreach (Size old in made.Where(p => !p.Value.TryGetTarget(out _)).Select(p => p.Key))
            made.Remove(old);
    }

    static Mesh Make(in Size size)
    {
        Mesh mesh = size.From.Copy();
        Vector3[] places = mesh.Positions;
        Vector3[] normals = mesh.Normals;
        foreach (Mesh.Shape shape in mesh.Shapes)
        {
            float weight =
                shape.Name == TireReference.FatShape ? size.Fat
                : shape.Name == TireReference.LowProfileShape ? size.LowProfile
                : 0;
            if (weight == 0)
                continue;
            for (int i = 0; i < places.Length; i++)
                places[i] += weight * shape.Offsets[i];
            if (shape.Normals is { } turned)
                for (int i = 0; i < places.Length; i++)
                    normals[i] += weight * turned[i];
        }
        for (int i = 0; i < places.Length; i++)
        {
            // Alpha 51 gives 51 / 255 = 0.2: the scale lies a fifth of the way from Inside to
            // Outside, and 0.8 of Offset is added. Vertices without a colour count as tread.
            float tread = i < mesh.Colours.Length ? (mesh.Colours[i] >> 24) / 255f : 1;
            Vector3 scale = Vector3.Lerp(size.Inside, size.Outside, tread);
            places[i] = places[i] * scale + (1 - tread) * size.Offset;
            // Dividing by the scale keeps normals perpendicular to an unevenly stretched surface.
            normals[i] = Maths.Normal(normals[i] / scale);
        }
        mesh.Shapes = [];
        mesh.RecalculateBounds();
        return mesh;
    }
}
