using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Floats = System.Runtime.Intrinsics.Vector256<float>;
using Numbers = System.Runtime.Intrinsics.Vector256<uint>;

namespace Vostrane.Engine;

/// <summary>
/// An occlusion buffer, made from the depths of an earlier frame. With a software renderer most of a wood is hidden by its
/// first trees, and testing for that takes less time than drawing it.
/// </summary>
sealed unsafe class Foreground
{
    /// <summary>
    /// Width and height of a cell in pixels of the drawn frame. With smaller cells hardly any more objects would be
    /// recognised as hidden, but testing them would take far longer.
    /// </summary>
    const int Side = 4;

    /// <summary>
    /// Distance in metres below which objects are never treated as hidden, because they come out from behind others too fast.
    /// </summary>
    const float Near = 25;

    /// <summary>
    /// The image is divided into cells, small squares of pixels. This holds the distance in metres of the farthest point
    /// visible in each cell, or 0 if it is unknown.
    /// </summary>
    float[] cells = [];

    /// <summary>
    /// The image is divided into cells, small squares of pixels. This holds the distance of the farthest point found in each
    /// cell, while there are still gaps: cells without a value between objects that have come nearer.
    /// </summary>
    float[] found = [];
    int columns;
    int rows;
    bool isKnown;
    int looks;

    /// <summary>
    /// Converts positions in the world to cells of this buffer. <see cref="upwards"/> is the change of the result for each
    /// metre of height. <see cref="perMetre"/> is how many cells an object one metre wide covers if it is one metre away.
    /// </summary>
    Matrix4x4 toCells;
    Vector4 upwards;
    float perMetre;

    /// <summary>
    /// How much an object's width adds to its height in the image, because the camera is tilted or looks up or down. The
    /// object's upper and lower end each extend by half its width there, times this factor.
    /// </summary>
    float lean;

    /// <summary>Forgets all depths, so that nothing counts as hidden until the next update.</summary>
    public void Forget() => isKnown = false;

    /// <summary>
    /// Reads the depths of an earlier frame, which must be complete, and converts them to the camera's present view.
    /// </summary>
    /// <param name="fromThen">
    /// Converts points of that frame's image, with depth from -1 to 1, to positions relative to its camera.
    /// </param>
    /// <param name="toNow">Converts these positions to points in the present image.</param>
    /// <param name="shift">How far that frame's camera was shifted, in halves of the image's width and height.</param>
    public void Look(
        DrawnTexture depths,
        in Matrix4x4 fromThen,
        in Matrix4x4 toNow,
        Vector2 shift,
        View now
    )
    {
        (columns, rows) = (depths.Width / Side, depths.Height / Side);
        if (columns < Floats.Count)
            return;
        if (cells.Length < columns * rows)
            (cells, found) = (new float[columns * rows], new float[columns * rows]);
        Matrix4x4 spread =
            Matrix4x4.CreateScale(columns / 2f, rows / 2f, 1)
            * (Matrix4x4.Identity with { M41 = columns / 2f, M42 = rows / 2f });
        Array.Clear(found);
        Find(depths, fromThen, fromThen * toNow * spread, shift);
        Close();
        toCells = now.ToPicture * spread;
        upwards = new Vector4(toCells.M21, toCells.M22, toCells.M23, toCells.M24);
        perMetre = columns / (2 * now.Slope * now.Aspect);
        lean = MathF.Abs(now.Right.Y) + MathF.Abs(now.Ahead.Y);
        isKnown = true;
        looks++;
    }

    /// <summary>
    /// Transfers the depths of the earlier frame to the present view. Both images are divided into cells (small squares of
    /// pixels), and each old cell's depth is stored in the cell where the same points are visible now.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Find(DrawnTexture depths, in Matrix4x4 fromThen, in Matrix4x4 toCellsNow, Vector2 shift)
    {
        Matrix4x4 m = toCellsNow;
        Vector2 part = new(2f / columns, 2f / rows);
        Vector4 step = new Vector4(m.M11, m.M12, m.M13, m.M14) * part.X;
        Vector4 deep = new Vector4(m.M31, m.M32, m.M33, m.M34) * (2 * SampleRow.DepthPart);
        // How much a point's coordinate w changes with each unit of its stored depth. (The point's other coordinates are
        // divided by w for perspective.)
        float shareStep = fromThen.M34 * 2 * SampleRow.DepthPart;
        float shareStart = fromThen.M44 - fromThen.M34;
        int* across = stackalloc int[Floats.Count];
        int* up = stackalloc int[Floats.Count];
        float* ahead = stackalloc float[Floats.Count];
        int length = depths.Stride / sizeof(uint);
        fixed (float* into = found)
            for (int row = 0; row < rows; row++)
            {
                uint* from = depths.Row(row * Side);
                float left = part.X / 2 - 1 - shift.X;
                float height = (row + 0.5f) * part.Y - 1 - shift.Y;
                Vector4 start = Vector4.Transform(new Vector4(left, height, -1, 1), m);
                for (int next = 0; next < columns; next += Floats.Count)
                {
                    // Eight cells are handled at once. At the end of a row the last eight are taken, even if some of them
                    // were in the group before.
                    int column = Math.Min(next, columns - Floats.Count);
                    Floats depth = Vector256.ConvertToSingle(
                        Farthest(from + column * Side, length).AsInt32()
                    );
                    Floats x = Floats.Indices + Vector256.Create((float)column);
                    Floats w = x * step.W + (depth * deep.W + Vector256.Create(start.W));
                    Floats cellX = x * step.X + (depth * deep.X + Vector256.Create(start.X));
                    Floats cellY = x * step.Y + (depth * deep.Y + Vector256.Create(start.Y));
                    Vector256.ConvertToInt32Native(Vector256.Floor(cellX / w)).Store(across);
                    Vector256.ConvertToInt32Native(Vector256.Floor(cellY / w)).Store(up);
                    (w / (depth * shareStep + Vector256.Create(shareStart))).Store(ahead);
                    for (int i = 0; i < Floats.Count; i++)
                    {
                        if ((uint)across[i] >= (uint)columns || (uint)up[i] >= (uint)rows)
                            continue;
                        ref float to = ref into[up[i] * columns + across[i]];
                        if (ahead[i] > to)
                            to = ahead[i];
                    }
                }
            }
    }

    /// <summary>The farthest depth in each of eight neighbouring cells, which are squares of four by four pixels.</summary>
    /// <param name="from">The first cell's first pixel in the depth texture.</param>
    /// <param name="length">The number of pixels from one row of the texture to the next.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Numbers Farthest(uint* from, int length) =>
        OfPairs(
            OfPairs(InColumns(from, length), InColumns(from + Numbers.Count, length)),
            OfPairs(
                InColumns(from + Numbers.Count * 2, length),
                InColumns(from + Numbers.Count * 3, length)
            )
        );

    /// <summary>The farthest of four depths that lie above each other, for eight columns of pixels at once.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Numbers InColumns(uint* from, int length)
    {
        // Only the lower 24 bits are depth.
        Numbers bits = Vector256.Create(0xFFFFFFu);
        return Vector256.Max(
            Vector256.Max(Vector256.Load(from) & bits, Vector256.Load(from + length) & bits),
            Vector256.Max(
                Vector256.Load(from + length * 2) & bits,
                Vector256.Load(from + length * 3) & bits
            )
        );
    }

    /// <summary>
    /// Compares each two neighbouring numbers and returns the larger ones: first those from the first vector, then those from
    /// the second.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Numbers OfPairs(Numbers first, Numbers second)
    {
        (Floats a, Floats b) = (first.AsSingle(), second.AsSingle());
        Numbers larger = Vector256.Max(
            Avx.Shuffle(a, b, 0b10_00_10_00).AsUInt32(),
            Avx.Shuffle(a, b, 0b11_01_11_01).AsUInt32()
        );
        return Avx2.Permute4x64(larger.AsUInt64(), 0b11_01_10_00).AsUInt32();
    }

    /// <summary>
    /// Fills narrow gaps in the buffer, which are cells without a known depth, with the farthest depth beside them. Wider
    /// gaps stay empty, as objects that were hidden before may be visible there.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Close()
    {
        found.CopyTo(cells, 0);
        fixed (float* from = found)
        fixed (float* to = cells)
            for (int row = 1; row < rows - 1; row++)
            for (int x = 1; x + Floats.Count < columns; x += Floats.Count)
            {
                float* here = from + row * columns + x;
                Floats own = Vector256.Load(here);
                Floats beside = Vector256.MaxNative(
                    Vector256.MaxNative(Vector256.Load(here - 1), Vector256.Load(here + 1)),
                    Vector256.MaxNative(
                        Vector256.Load(here - columns),
                        Vector256.Load(here + columns)
                    )
                );
                Vector256
                    .ConditionalSelect(Vector256.Equals(own, Floats.Zero), beside, own)
                    .Store(to + row * columns + x);
            }
    }

    /// <summary>
    /// Whether an upright object may be visible. Once seen, it counts as visible for a whole round of the camera's small
    /// shifts, because a gap between leaves may only show it in some of these frames.
    /// </summary>
    /// <param name="foot">The object's lower end.</param>
    /// <param name="height">Its height in metres.</param>
    /// <param name="halfFoot">Half its width at the lower end.</param>
    /// <param name="halfTop">Half its width at the upper end.</param>
    /// <param name="seenIn">Stores when it was last seen.</param>
    public bool MayShow(Vector3 foot, float height, float halfFoot, float halfTop, ref int seenIn)
    {
        // An object that was seen a moment ago counts as visible without another test. Without known depths every object
        // does.
        if (!isKnown || looks - seenIn < FullPicture.Round / 2)
            return true;
        if (!Hides(foot, height, halfFoot, halfTop))
            seenIn = looks;
        return looks - seenIn < FullPicture.Round;
    }

    bool Hides(Vector3 foot, float height, float halfFoot, float halfTop)
    {
        Vector4 low = Vector4.Transform(foot, toCells);
        Vector4 high = low + upwards * height;
        float nearest = MathF.Min(low.W, high.W) - MathF.Max(halfFoot, halfTop);
        if (nearest < Near)
            return false;
        halfFoot *= perMetre / nearest;
        halfTop *= perMetre / nearest;
        float bottom = low.Y / low.W - halfFoot * lean;
        float top = high.Y / high.W + halfTop * lean;
        if (top <= bottom)
            return false;
        float left = low.X / low.W - halfFoot;
        float right = low.X / low.W + halfFoot;
        float leftStep = (high.X / high.W - halfTop - left) / (top - bottom);
        float rightStep = (high.X / high.W + halfTop - right) / (top - bottom);
        int last = Math.Min((int)top, rows - 1);
        bool isInside = false;
        for (int y = Math.Max((int)bottom, 0); y <= last; y++)
        {
            // The object may be wider at one end than at the other. Use its widest place within this row of cells, which is
            // at the row's lower or upper edge.
            float from = MathF.Max(y - bottom, 0);
            float to = MathF.Min(y + 1, top) - bottom;
            int first = (int)(left + leftStep * (leftStep > 0 ? from : to));
            int end = (int)(right + rightStep * (rightStep > 0 ? to : from)) + 1;
            (first, end) = (Math.Max(first, 0), Math.Min(end, columns));
            isInside |= first < end;
            if (first < end && IsOpen(y * columns + first, end - first, nearest))
                return false;
        }
        return isInside;
    }

    /// <summary>
    /// Whether an object at the distance "far" would be visible in any of these cells: one whose depth is at least as far, or
    /// unknown.
    /// </summary>
    bool IsOpen(int first, int count, float far)
    {
        ref float cell = ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(cells), first);
        int i = 0;
        for (; i + Floats.Count <= count; i += Floats.Count)
        {
            Floats here = Vector256.LoadUnsafe(ref cell, (nuint)i);
            Floats open =
                Vector256.GreaterThanOrEqual(here, Vector256.Create(far))
                | Vector256.Equals(here, Floats.Zero);
            if (open.ExtractMostSignificantBits() != 0)
                return true;
        }
        for (; i < count; i++)
            if (Unsafe.Add(ref cell, i) is var here && (here >= far || here == 0))
                return true;
        return false;
    }
}
