using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Floats = System.Runtime.Intrinsics.Vector256<float>;

namespace Vostrane.Engine;

/// <summary>
/// Back-face and small-triangle culling on the processor: picks the triangles of a mesh that face the camera and cover
/// at least one sample. A software renderer takes far longer to reject a triangle itself.
/// </summary>
sealed class FaceSieve
{
    /// <summary>
    /// Vertex indices of the triangles, three for each, if all of them fit into 16 bits. Otherwise they are stored in <see
    /// cref="many"/>.
    /// </summary>
    ushort[] few = [];
    int[] many = [];

    /// <summary>
    /// Positions of each triangle's three corners, relative to their part. These are nine arrays in a row, one for each
    /// coordinate. They are stored as whole multiples of <see cref="step"/> from <see cref="middle"/>, as floats would take
    /// twice the memory.
    /// </summary>
    short[] places = [];

    Vector3 middle;

    /// <summary>The length in metres that one unit of the stored positions stands for.</summary>
    float step = 1;

    /// <summary>The greatest rounding error of positions along each axis, in metres.</summary>
    float error;

    /// <summary>
    /// How far the wind moves each corner, as a fraction of the greatest movement; in the same order as the positions. Empty
    /// if the wind moves nothing.
    /// </summary>
    float[] shares = [];
    int room;

    /// <summary>
    /// Sets the triangles among which the visible ones will be searched. Their corners lie in or near the given box; the
    /// exact positions must then be set with <see cref="Measure"/>.
    /// </summary>
    public void Take(ReadOnlySpan<int> triangles, Bounds box)
    {
        // Eight more entries are needed, because triangles are always read eight at a time.
        int needed = triangles.Length / 3 + Floats.Count;
        if (room < needed)
        {
            room = needed;
            places = new short[room * 9];
        }
        bool isShort = !triangles.ContainsAnyExceptInRange(0, ushort.MaxValue);
        if (isShort)
        {
            if (few.Length < triangles.Length)
                few = new ushort[triangles.Length];
            for (int i = 0; i < triangles.Length; i++)
                few[i] = (ushort)triangles[i];
            many = [];
        }
        else
        {
            if (many.Length < triangles.Length)
                many = new int[triangles.Length];
            triangles.CopyTo(many);
            few = [];
        }
        (middle, step) = GridOf(box);
        error = step / 2;
    }

    /// <summary>Chooses the middle and unit length for stored positions, so that they cover a whole box.</summary>
    static (Vector3 Middle, float Step) GridOf(Bounds box)
    {
        Vector3 half = box.Size / 2;
        float most = MathF.Max(half.X, MathF.Max(half.Y, half.Z));
        return (box.Centre, MathF.Max(most, 0.01f) / (short.MaxValue - 1));
    }

    /// <summary>Stores the corner positions of some of the triangles.</summary>
    /// <param name="first">Index of the first of these triangles.</param>
    /// <param name="count">The number of triangles.</param>
    /// <param name="points">Positions of the mesh's vertices, from the vertex with the index firstPoint on.</param>
    public void Measure(int first, int count, ReadOnlySpan<Vector3> points, int firstPoint)
    {
        Bounds box = Bounds.Empty;
        for (int i = first * 3; i < (first + count) * 3; i++)
            box.Include(points[Corner(i) - firstPoint]);
        if (count > 0)
            Fit(box);
        Vector3 scale = new(1 / step);
        for (int i = first; i < first + count; i++)
        for (int corner = 0; corner < 3; corner++)
        {
            Vector3 steps = Vector3.Round(
                (points[Corner(i * 3 + corner) - firstPoint] - middle) * scale
            );
            int at = corner * 3 * room + i;
            places[at] = (short)steps.X;
            places[at + room] = (short)steps.Y;
            places[at + 2 * room] = (short)steps.Z;
        }
    }

    int Corner(int number) => few.Length > 0 ? few[number] : many[number];

    /// <summary>
    /// Chooses a larger unit if the stored positions can't reach all corners of a box. This happens when a dent sticks out.
    /// </summary>
    void Fit(Bounds box)
    {
        float reach = step * short.MaxValue;
        Vector3 far = Vector3.Max(Vector3.Abs(box.Min - middle), Vector3.Abs(box.Max - middle));
        if (MathF.Max(far.X, MathF.Max(far.Y, far.Z)) <= reach)
            return;
        (Vector3 oldMiddle, float oldStep) = (middle, step);
        box.Include(middle - new Vector3(reach));
        box.Include(middle + new Vector3(reach));
        // Add some margin, because the next dent may stick out farther.
        (middle, step) = GridOf(box.Grown(reach / 8));
        error += step / 2;
        for (int number = 0; number < 9; number++)
        {
            float away = oldMiddle[number % 3] - middle[number % 3];
            foreach (ref short place in places.AsSpan(number * room, room))
                place = (short)MathF.Round((place * oldStep + away) / step);
        }
    }

    /// <summary>Stores how strongly the wind moves each corner of the triangles. Nothing is stored if it moves none.</summary>
    /// <param name="count">The number of triangles.</param>
    /// <param name="colours">The vertex colours, whose blue value is the strength.</param>
    public void MeasureWind(int count, ReadOnlySpan<uint> colours)
    {
        float[] found = new float[room * 3];
        float most = 0;
        for (int i = 0; i < count; i++)
        for (int corner = 0; corner < 3; corner++)
        {
            int point = Corner(i * 3 + corner);
            // A mesh without vertex colours counts as white, as in the shaders.
            float share = point < colours.Length ? (colours[point] >> 16 & 255) / 255f : 1;
            found[corner * room + i] = share;
            most = MathF.Max(most, share);
        }
        if (most > 0)
            shares = found;
    }

    public bool Sways => shares.Length > 0;

    /// <summary>How a view projects a group of triangles, to find those that are visible.</summary>
    /// <param name="ToSamples">Converts positions to pixels of the drawn frame. Pixel centres have whole-number coordinates.</param>
    /// <param name="Size">The frame's size in pixels.</param>
    /// <param name="Side">Which triangles are visible: fronts (1), backs (-1) or both (0).</param>
    /// <param name="Apart">Tolerance in pixels for the positions of corners.</param>
    /// <param name="Wind">The greatest movement by wind, converted with ToSamples but not yet divided by the distance.</param>
    public readonly record struct Sight(
        Matrix4x4 ToSamples,
        Vector2 Size,
        float Side,
        float Apart = 0,
        Vector3 Wind = default
    )
    {
        /// <summary>The same view for triangles that are shifted by this offset from their stored positions.</summary>
        public Sight Moved(Vector3 way) =>
            this with
            {
                ToSamples = Matrix4x4.CreateTranslation(way) * ToSamples,
            };
    }

    /// <summary>Writes the vertex indices of the triangles that may be visible, and returns how many there are.</summary>
    public int Pick(int first, int count, in Sight sight, Span<int> into)
    {
        Steps steps = new(sight, middle, step, error);
        int written = 0;
        bool isShort = few.Length > 0;
        ref ushort low = ref MemoryMarshal.GetReference(
            few.AsSpan(0, isShort ? (first + count) * 3 : 0)
        );
        for (int i = 0; i < count; i += Floats.Count)
        {
            uint seen = Seen(steps, (nuint)(first + i));
            if (count - i < Floats.Count)
                seen &= (1u << count - i) - 1;
            for (; seen != 0; seen &= seen - 1)
            {
                int triangle = (first + i + BitOperations.TrailingZeroCount(seen)) * 3;
                ref int next = ref MemoryMarshal.GetReference(into.Slice(written, 3));
                if (isShort)
                {
                    ref ushort corner = ref Unsafe.Add(ref low, triangle);
                    next = corner;
                    Unsafe.Add(ref next, 1) = Unsafe.Add(ref corner, 1);
                    Unsafe.Add(ref next, 2) = Unsafe.Add(ref corner, 2);
                }
                else
                    many.AsSpan(triangle, 3).CopyTo(into[written..]);
                written += 3;
            }
        }
        return written;
    }

    /// <summary>
    /// Tolerance in pixels for the positions of corners, because the driver rounds differently from this class. Near the
    /// camera more is needed: <see cref="NearRounding"/> is added at a distance of one metre, and less farther away.
    /// </summary>
    const float Rounding = 0.02f;
    const float NearRounding = 0.05f;

    /// <summary>
    /// The values of a <see cref="Sight"/>, converted so that they can be applied to the stored integer positions directly.
    /// </summary>
    readonly struct Steps
    {
        public readonly Vector4 X;
        public readonly Vector4 Y;
        public readonly Vector4 Z;
        public readonly Vector4 Start;
        public readonly Vector3 Wind;
        public readonly Vector2 Size;
        public readonly float Side;

        /// <summary>
        /// How far a triangle's corners may be from their calculated positions in the image, in pixels, whatever their
        /// distance from the camera.
        /// </summary>
        public readonly float Apart;

        /// <summary>
        /// Additional tolerance in pixels for corners near the camera. This is the value at a distance of one metre; it
        /// shrinks with distance. A part of it, <see cref="NearError"/>, is the error caused by storing positions as whole
        /// numbers.
        /// </summary>
        public readonly float NearApart;
        public readonly float NearError;

        public Steps(in Sight sight, Vector3 middle, float step, float error)
        {
            Matrix4x4 m = sight.ToSamples;
            (X, Y, Z) = (m.X * step, m.Y * step, m.Z * step);
            Start = m.X * middle.X + m.Y * middle.Y + m.Z * middle.Z + m.W;
            (Wind, Size, Side) = (sight.Wind, sight.Size, sight.Side);
            Apart = Rounding + sight.Apart;
            // Calculate by how many pixels rounding can move a corner at most. The error is greatest at the edges of the
            // image, so it is calculated there.
            Vector4 end = new(Size, 0, 0);
            Vector4 most = Vector4.Max(
                Vector4.Abs(m.X) + Vector4.Abs(m.Y) + Vector4.Abs(m.Z),
                Vector4.Abs(m.X - end * m.X.W)
                    + Vector4.Abs(m.Y - end * m.Y.W)
                    + Vector4.Abs(m.Z - end * m.Z.W)
            );
            NearError = error * MathF.Max(most.X, most.Y);
            NearApart = NearRounding + NearError;
        }
    }

    /// <summary>
    /// Tests eight triangles at once and returns a bit for each: set if it faces the camera, lies in the image and may cover
    /// the middle of a pixel.
    /// </summary>
    uint Seen(in Steps sight, nuint at)
    {
        (Floats ax, Floats ay, Floats aw, Floats an) = InPicture(sight, 0, at);
        (Floats bx, Floats by, Floats bw, Floats bn) = InPicture(sight, 1, at);
        (Floats cx, Floats cy, Floats cw, Floats cn) = InPicture(sight, 2, at);
        Floats nearest = Vector256.MinNative(aw, Vector256.MinNative(bw, cw));
        Floats near = Vector256.MaxNative(an, Vector256.MaxNative(bn, cn));
        Floats apart = near * sight.NearApart + Vector256.Create(sight.Apart);
        (Floats left, Floats right) = Ends(ax, bx, cx);
        (Floats low, Floats high) = Ends(ay, by, cy);
        // If a triangle is seen almost edge-on, rounding may change the side that it shows, so it counts as visible.
        Floats area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay);
        Floats least = (right - left + (high - low)) * (near * sight.NearError);
        return ~(
                Vector256.GreaterThan(nearest, default)
                & (
                    Misses(left - apart, right + apart, sight.Size.X)
                    | Misses(low - apart, high + apart, sight.Size.Y)
                    | Vector256.GreaterThan(area * sight.Side, least)
                )
            ).ExtractMostSignificantBits() & byte.MaxValue;
    }

    /// <summary>
    /// Projects one corner of eight triangles at once. Returns its position in the image, its distance in front of the
    /// camera, and 1 / distance.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    (Floats X, Floats Y, Floats Ahead, Floats Near) InPicture(in Steps sight, int corner, nuint at)
    {
        Floats x = Load(corner * 3, at);
        Floats y = Load(corner * 3 + 1, at);
        Floats z = Load(corner * 3 + 2, at);
        Floats across =
            x * sight.X.X + y * sight.Y.X + (z * sight.Z.X + Vector256.Create(sight.Start.X));
        Floats up =
            x * sight.X.Y + y * sight.Y.Y + (z * sight.Z.Y + Vector256.Create(sight.Start.Y));
        Floats w =
            x * sight.X.W + y * sight.Y.W + (z * sight.Z.W + Vector256.Create(sight.Start.W));
        if (shares.Length > 0)
        {
            Floats share = Vector256.LoadUnsafe(
                ref MemoryMarshal.GetArrayDataReference(shares),
                (nuint)(corner * room) + at
            );
            across += share * sight.Wind.X;
            up += share * sight.Wind.Y;
            w += share * sight.Wind.Z;
        }
        Floats near = Floats.One / w;
        return (across * near, up * near, w, near);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static (Floats Least, Floats Most) Ends(Floats a, Floats b, Floats c) =>
        (
            Vector256.MinNative(a, Vector256.MinNative(b, c)),
            Vector256.MaxNative(a, Vector256.MaxNative(b, c))
        );

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Floats Misses(Floats low, Floats high, float size) =>
        Vector256.LessThan(Vector256.Floor(high), low)
        | Vector256.LessThan(high, default)
        | Vector256.GreaterThan(low, Vector256.Create(size - 1));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Floats Load(int number, nuint at) =>
        Vector256.ConvertToSingle(
            Vector256.WidenLower(
                Vector128
                    .LoadUnsafe(
                        ref MemoryMarshal.GetArrayDataReference(places),
                        (nuint)(number * room) + at
                    )
                    .ToVector256Unsafe()
            )
        );
}
