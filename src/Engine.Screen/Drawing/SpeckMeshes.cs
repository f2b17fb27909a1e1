using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>The simplest meshes, for plants and stones so far away that only outline and brightness can be told.</summary>
static class SpeckMeshes
{
    /// <summary>How far the outline may move, as a part of half the thing's size: it shows with a few pixels.</summary>
    const float Tolerance = 0.12f;

    /// <summary>How much more than elsewhere light and colours may change across it.</summary>
    const float Blur = 4;

    /// <summary>Triangles above which a form isn't one of a small thing.</summary>
    const int Many = 400;

    static readonly ConditionalWeakTable<Mesh, Mesh> known = [];

    /// <summary>Makes a simpler mesh; null if it wouldn't have far fewer corners. The texture must look the same all over.</summary>
    public static Mesh? Of(Mesh far)
    {
        if (far.Parts.Length != 1 || far.Parts[0].Length > Many * 3 || ThinMeshes.NeedsAll(far))
            return null;
        Mesh speck = known.GetValue(far, Make);
        // Meshes of four corners are left alone: they would be taken for cards.
        return speck.Count > 4 && speck.Count * 2 <= far.Count ? speck : null;
    }

    static Mesh Make(Mesh far)
    {
        Mesh whole = Join(far);
        float size = far.Bounds.Size.Length() / 2;
        int[] corners = MeshThinner.Thin(whole, size * Tolerance, false, Blur)[0];
        int[] left = [.. corners.Distinct()];
        // Fewer corners cut into what is round: it keeps its size.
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

    /// <summary>Coordinates that repeat a picture many times within a pixel, so that its mean colour shows.</summary>
    static Vector2 Blurred(Vector3 place) =>
        new Vector2(place.X + place.Y, place.Z - place.Y) * 200;

    /// <summary>Merges vertices in the same position, without texture coordinates, which would keep them apart.</summary>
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
