using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>
/// Picks those triangles of a merged mesh that show their front. Where the processor draws, each one that is sent for
/// nothing costs far more than a glance at its plane here.
/// </summary>
sealed class FaceSieve
{
    int[] corners = [];

    // The planes of the triangles, each in the space of its part.
    float[] x = [];
    float[] y = [];
    float[] z = [];
    float[] w = [];

    public void Take(ReadOnlySpan<int> triangles)
    {
        if (corners.Length < triangles.Length)
        {
            corners = new int[triangles.Length];
            // The last ones are read eight at a time too.
            int room = triangles.Length / 3 + Vector256<float>.Count;
            (x, y, z, w) = (new float[room], new float[room], new float[room], new float[room]);
        }
        triangles.CopyTo(corners);
    }

    /// <summary>Works out the planes of some triangles, whose corners count from the first of these places.</summary>
    public void Measure(int first, int count, ReadOnlySpan<Vector3> places, int firstPlace)
    {
        for (int i = first; i < first + count; i++)
        {
            Vector3 a = places[corners[i * 3] - firstPlace];
            Vector3 b = places[corners[i * 3 + 1] - firstPlace];
            Vector3 c = places[corners[i * 3 + 2] - firstPlace];
            Vector3 n = Vector3.Cross(b - a, c - a);
            (x[i], y[i], z[i], w[i]) = (n.X, n.Y, n.Z, -Vector3.Dot(n, a));
        }
    }

    /// <summary>Writes down the corners of those triangles whose front is seen from an eye in their own space, and counts them.</summary>
    public int Pick(int first, int count, Vector4 eye, Span<int> into)
    {
        Vector256<float> ex = Vector256.Create(eye.X);
        Vector256<float> ey = Vector256.Create(eye.Y);
        Vector256<float> ez = Vector256.Create(eye.Z);
        Vector256<float> ew = Vector256.Create(eye.W);
        ReadOnlySpan<int> from = corners;
        int written = 0;
        for (int i = 0; i < count; i += Vector256<float>.Count)
        {
            nuint at = (nuint)(first + i);
            Vector256<float> above =
                Vector256.LoadUnsafe(ref MemoryMarshal.GetArrayDataReference(x), at) * ex
                + Vector256.LoadUnsafe(ref MemoryMarshal.GetArrayDataReference(y), at) * ey
                + Vector256.LoadUnsafe(ref MemoryMarshal.GetArrayDataReference(z), at) * ez
                + Vector256.LoadUnsafe(ref MemoryMarshal.GetArrayDataReference(w), at) * ew;
            uint seen = Vector256.GreaterThan(above, default).ExtractMostSignificantBits();
            if (count - i < Vector256<float>.Count)
                seen &= (1u << count - i) - 1;
            for (; seen != 0; seen &= seen - 1)
            {
                int triangle = (first + i + BitOperations.TrailingZeroCount(seen)) * 3;
                from.Slice(triangle, 3).CopyTo(into[written..]);
                written += 3;
            }
        }
        return written;
    }

    /// <summary>Writes down all corners of some triangles.</summary>
    public int PickAll(int first, int count, Span<int> into)
    {
        corners.AsSpan(first * 3, count * 3).CopyTo(into);
        return count * 3;
    }
}
