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

    /// <summary>How far wind moves each of the three corners, in the same order. None where it moves nothing.</summary>
    float[] shares = [];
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

    /// <summary>Notes how far wind moves each point, if it moves any.</summary>
    public void MeasureWind(int count, ReadOnlySpan<uint> colours)
    {
        float[] found = new float[room * 3];
        float most = 0;
        for (int i = 0; i < count; i++)
        for (int corner = 0; corner < 3; corner++)
        {
            int point = corners[i * 3 + corner];
            // As the shaders have it, what has no colours has all of them.
            float share = point < colours.Length ? (colours[point] >> 16 & 255) / 255f : 1;
            found[corner * room + i] = share;
            most = MathF.Max(most, share);
        }
        if (most > 0)
            shares = found;
    }

    public bool Sways => shares.Length > 0;

    /// <summary>
    /// How a picture shows some triangles: the way from their own space to its samples, which lie where both numbers are whole,
    /// and how many samples it has; whether fronts show (1), backs (-1) or both (0); by how many samples corners may lie
    /// elsewhere; and the way that wind takes what it moves most, in samples and ahead, before they are divided by that.
    /// </summary>
    public readonly record struct Sight(
        Matrix4x4 ToSamples,
        Vector2 Size,
        float Side,
        float Apart = 0,
        Vector3 Wind = default
    )
    {
        /// <summary>The same if all triangles lie so far aside.</summary>
        public Sight Moved(Vector3 way) =>
            this with
            {
                ToSamples = Matrix4x4.CreateTranslation(way) * ToSamples,
            };
    }

    /// <summary>Writes down the corners of those triangles that a picture may show, and counts them.</summary>
    public int Pick(int first, int count, in Sight sight, Span<int> into)
    {
        ReadOnlySpan<int> from = corners;
        int written = 0;
        for (int i = 0; i < count; i += Floats.Count)
        {
            uint seen = Seen(sight, (nuint)(first + i));
            if (count - i < Floats.Count)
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

    /// <summary>Samples by which the driver's corners may lie elsewhere, and those for one metre before the eye, as the world's numbers are only so fine.</summary>
    const float Rounding = 0.02f;
    const float NearRounding = 0.05f;

    /// <summary>Which of eight triangles turn the right side to the eye and don't lie beside the picture or between two of its rows or columns.</summary>
    uint Seen(in Sight sight, nuint at)
    {
        (Floats ax, Floats ay, Floats aw) = InPicture(sight, 0, at);
        (Floats bx, Floats by, Floats bw) = InPicture(sight, 1, at);
        (Floats cx, Floats cy, Floats cw) = InPicture(sight, 2, at);
        Floats nearest = Vector256.MinNative(aw, Vector256.MinNative(bw, cw));
        Floats apart =
            Vector256.Create(NearRounding) / nearest + Vector256.Create(Rounding + sight.Apart);
        Floats area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay);
        return ~(
                Vector256.GreaterThan(nearest, default)
                & (
                    Misses(ax, bx, cx, apart, sight.Size.X)
                    | Misses(ay, by, cy, apart, sight.Size.Y)
                    | Vector256.GreaterThan(area * sight.Side, default)
                )
            ).ExtractMostSignificantBits() & byte.MaxValue;
    }

    /// <summary>Where one corner of eight triangles lies, and how far ahead of the eye.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    (Floats X, Floats Y, Floats Ahead) InPicture(in Sight sight, int corner, nuint at)
    {
        Matrix4x4 m = sight.ToSamples;
        Floats x = Load(places, corner * 3, at);
        Floats y = Load(places, corner * 3 + 1, at);
        Floats z = Load(places, corner * 3 + 2, at);
        Floats across = x * m.M11 + y * m.M21 + (z * m.M31 + Vector256.Create(m.M41));
        Floats up = x * m.M12 + y * m.M22 + (z * m.M32 + Vector256.Create(m.M42));
        Floats w = x * m.M14 + y * m.M24 + (z * m.M34 + Vector256.Create(m.M44));
        if (shares.Length > 0)
        {
            Floats share = Load(shares, corner, at);
            across += share * sight.Wind.X;
            up += share * sight.Wind.Y;
            w += share * sight.Wind.Z;
        }
        return (across / w, up / w, w);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Floats Misses(Floats a, Floats b, Floats c, Floats apart, float size)
    {
        Floats low = Vector256.MinNative(a, Vector256.MinNative(b, c)) - apart;
        Floats high = Vector256.MaxNative(a, Vector256.MaxNative(b, c)) + apart;
        return Vector256.LessThan(Vector256.Floor(high), low)
            | Vector256.LessThan(high, default)
            | Vector256.GreaterThan(low, Vector256.Create(size - 1));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Floats Load(float[] from, int number, nuint at) =>
        Vector256.LoadUnsafe(
            ref MemoryMarshal.GetArrayDataReference(from),
            (nuint)(number * room) + at
        );
}
