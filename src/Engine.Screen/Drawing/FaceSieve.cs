using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Floats = System.Runtime.Intrinsics.Vector256<float>;

namespace Vostrane.Engine;

/// <summary>
/// Picks those triangles of a mesh that a picture shows: they turn their front to the eye, and one of the picture's samples may
/// lie on them. Where the processor draws, each one that is sent for nothing costs far more than a glance at it here.
/// </summary>
sealed class FaceSieve
{
    int[] corners = [];

    /// <summary>Where the three corners of each triangle lie in the space of its part: each of these nine numbers for all triangles, then the next one.</summary>
    float[] places = [];
    int room;

    public void Take(ReadOnlySpan<int> triangles)
    {
        if (corners.Length < triangles.Length)
        {
            corners = new int[triangles.Length];
            // The last ones are read eight at a time too.
            room = triangles.Length / 3 + Floats.Count;
            places = new float[room * 9];
        }
        triangles.CopyTo(corners);
    }

    /// <summary>Notes where some triangles lie, whose corners count from the first of these points.</summary>
    public void Measure(int first, int count, ReadOnlySpan<Vector3> points, int firstPoint)
    {
        for (int i = first; i < first + count; i++)
        for (int number = 0; number < 9; number++)
            places[number * room + i] = points[corners[i * 3 + number / 3] - firstPoint][
                number % 3
            ];
    }

    /// <summary>
    /// Writes down the corners of those triangles that are seen from an eye in their own space, and counts them; without an eye
    /// both sides show. The matrix leads from there to the picture's samples; an empty one leaves out none for them.
    /// </summary>
    public int Pick(int first, int count, Vector4? eye, in Matrix4x4 toSamples, Span<int> into)
    {
        ReadOnlySpan<int> from = corners;
        int written = 0;
        for (int i = 0; i < count; i += Floats.Count)
        {
            nuint at = (nuint)(first + i);
            uint seen = uint.MaxValue >> 32 - Floats.Count;
            if (count - i < Floats.Count)
                seen &= (1u << count - i) - 1;
            if (eye is { } e)
                seen &= Facing(e, at);
            if (seen != 0)
                seen &= ~Missed(toSamples, at);
            for (; seen != 0; seen &= seen - 1)
            {
                int triangle = (first + i + BitOperations.TrailingZeroCount(seen)) * 3;
                from.Slice(triangle, 3).CopyTo(into[written..]);
                written += 3;
            }
        }
        return written;
    }

    /// <summary>Which of eight triangles turn their front to an eye.</summary>
    uint Facing(Vector4 eye, nuint at)
    {
        (Floats x, Floats y, Floats z) = (Load(0, at), Load(1, at), Load(2, at));
        (Floats bx, Floats by, Floats bz) = (Load(3, at) - x, Load(4, at) - y, Load(5, at) - z);
        (Floats cx, Floats cy, Floats cz) = (Load(6, at) - x, Load(7, at) - y, Load(8, at) - z);
        return Vector256
            .GreaterThan(
                (by * cz - bz * cy) * (Vector256.Create(eye.X) - x * eye.W)
                    + (bz * cx - bx * cz) * (Vector256.Create(eye.Y) - y * eye.W)
                    + (bx * cy - by * cx) * (Vector256.Create(eye.Z) - z * eye.W),
                default
            )
            .ExtractMostSignificantBits();
    }

    /// <summary>Samples by which the driver's corners may lie elsewhere, and those for one metre before the eye, as the world's numbers are only so fine.</summary>
    const float Rounding = 0.02f;
    const float NearRounding = 0.05f;

    /// <summary>Which of eight triangles lie between two rows or columns of samples.</summary>
    uint Missed(in Matrix4x4 m, nuint at)
    {
        Floats lowX = Vector256.Create(float.MaxValue);
        Floats lowY = lowX;
        Floats highX = -lowX;
        Floats highY = highX;
        Floats nearest = lowX;
        for (int corner = 0; corner < 9; corner += 3)
        {
            Floats w = Sum(corner, at, m.M14, m.M24, m.M34, Vector256.Create(m.M44));
            Floats x = Sum(corner, at, m.M11, m.M21, m.M31, Vector256.Create(m.M41)) / w;
            Floats y = Sum(corner, at, m.M12, m.M22, m.M32, Vector256.Create(m.M42)) / w;
            (lowX, highX) = (Vector256.MinNative(lowX, x), Vector256.MaxNative(highX, x));
            (lowY, highY) = (Vector256.MinNative(lowY, y), Vector256.MaxNative(highY, y));
            nearest = Vector256.MinNative(nearest, w);
        }
        Floats rounding = Vector256.Create(NearRounding) / nearest + Vector256.Create(Rounding);
        return (
            Vector256.GreaterThan(nearest, default)
            & (
                Vector256.LessThan(Vector256.Floor(highX + rounding), lowX - rounding)
                | Vector256.LessThan(Vector256.Floor(highY + rounding), lowY - rounding)
            )
        ).ExtractMostSignificantBits();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Floats Sum(int first, nuint at, float x, float y, float z, Floats w) =>
        Load(first, at) * x + Load(first + 1, at) * y + (Load(first + 2, at) * z + w);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Floats Load(int number, nuint at) =>
        Vector256.LoadUnsafe(
            ref MemoryMarshal.GetArrayDataReference(places),
            (nuint)(number * room) + at
        );
}
