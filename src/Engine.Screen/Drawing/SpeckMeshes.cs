using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>Makes the simplest meshes, for plants and stones so far away that only outline and brightness can be seen.</summary>
static class SpeckMeshes
{
    /// <summary>
    /// How far the outline may change, as a fraction of half the object's size. That is invisible while the object covers
    /// only a few pixels.
    /// </summary>
    const float Tolerance = 0.12f;

    /// <summary>Factor on how much shading and colours may change here, compared to the simplification of other meshes.</summary>
    const float Blur = 4;

    /// <summary>The number of triangles above which a mesh isn't simplified, as it doesn't belong to a small object.</summary>
    const int Many = 400;

    static readonly ConditionalWeakTable<Mesh, Mesh> known = [];

    /// <summary>
    /// Makes a simpler mesh; null if it wouldn't have far fewer vertices. It shows only the texture's average colour, so the
    /// texture should look the same all over.
    /// </summary>
    public static Mesh? Of(Mesh far)
    {
        if (far.Parts.Length != 1 || far.Parts[0].Length > Many * 3 || ThinMeshes.NeedsAll(far))
            return null;
        Mesh speck = known.GetValue(far, Make);
        // Meshes of four vertices aren't used: they would be taken for cards, which turn to the camera.
        return speck.Count > 4 && speck.Count * 2 <= far.Count ? speck : null;
    }

    static Mesh Make(Mesh far)
    {
        Mesh whole = Join(far);
        float size = far.Bounds.Size.Length() / 2;
        int[] corners = MeshThinner.Thin(whole, size * Tolerance, false, Blur)[0];
        int[] left = [.. corners.Distinct()];
        // With fewer vertices, a round shape shrinks; the mesh is scaled up to keep its size.
        Bounds box = Bounds.Empty;
        foreach (int i in left)
            box.Include(whole.Positions[i]);
        Vector3 grown = far.Bounds.Size / Vector3.Max(box.Size, new Vector3(1e-3f));
        return new Mesh
        {
            Name = far.Name,
            Positions =
            [
                .. left.Select(i => far.Bounds.Centre + (whole.Positions[i] - box.Centre) * grown),
            ],
            Normals = [.. left.Select(i => whole.Normals[i])],
            Colours = [.. left.Select(i => whole.Colours[i])],
            Coordinates = [.. left.Select(i => Blurred(whole.Positions[i] / size))],
            Parts =
            [
                [.. corners.Select(i => Array.IndexOf(left, i))],
            ],
            Bounds = far.Bounds,
        };
    }

    /// <summary>Texture coordinates that repeat the texture many times within a pixel, so that its average colour shows.</summary>
    static Vector2 Blurred(Vector3 place) =>
        new Vector2(place.X + place.Y, place.Z - place.Y) * 200;

    /// <summary>
    /// Merges vertices at the same position. Texture coordinates are left out, as different ones would keep vertices apart.
    /// </summary>
    static Mesh Join(Mesh far)
    {
        Dictionary<Vector3, int> places = [];
        List<int> first = [];
        List<Vector3> normals = [];
        int[] numbers = new int[far.Count];
        for (int i = 0; i < numbers.Length; i++)
        {
            Vector3 place = Vector3.Round(far.Positions[i] * 1000);
            if (places.TryAdd(place, first.Count))
            {
                first.Add(i);
                normals.Add(default);
            }
            numbers[i] = places[place];
            normals[numbers[i]] += far.Normals[i];
        }
        return new Mesh
        {
            Positions = [.. first.Select(i => far.Positions[i])],
            Normals = [.. normals.Select(Maths.Normal)],
            Colours =
            [
                .. first.Select(i => i < far.Colours.Length ? far.Colours[i] : uint.MaxValue),
            ],
            Parts =
            [
                [.. far.Parts[0].Select(i => numbers[i])],
            ],
            Bounds = far.Bounds,
        };
    }
}
