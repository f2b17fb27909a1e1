/*
 * Fetches four neighbouring frame pixels for each of eight output pixels, with one load and one
 * AVX2 permute per corner. The constructor copies them into vectors, so blending and finding their
 * per-channel range no longer read the rows.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Floats = System.Runtime.Intrinsics.Vector256<float>;
using Pixels = System.Runtime.Intrinsics.Vector256<uint>;

namespace Vostrane.Engine;

/// <summary>Colours of the four frame pixels around each of eight pixels of the full-size image.</summary>
readonly unsafe struct SamplesAround
{
    readonly Pixels lowLeft;
    readonly Pixels lowRight;
    readonly Pixels highLeft;
    readonly Pixels highRight;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public SamplesAround(SampleRows rows, int* columns)
    {
        // The first column is the base of all loads, so no other column may be smaller. Nine
        // pixels from there on must be readable in both rows.
        uint* below = rows.Below.Own + *columns;
        uint* above = rows.Above.Own + *columns;
        // Offsets must be 0 to 7, as the permute uses only their low three bits. Columns 10, 10,
        // 11, 12… give 0, 0, 1, 2…, which pick pixels 10, 10, 11, 12 on the left and 11, 11, 12,
        // 13 on the right.
        Pixels which = (Vector256.Load(columns) - Vector256.Create(*columns)).AsUInt32();
        lowLeft = Avx2.PermuteVar8x32(Vector256.Load(below), which);
        lowRight = Avx2.PermuteVar8x32(Vector256.Load(below + 1), which);
        highLeft = Avx2.PermuteVar8x32(Vector256.Load(above), which);
        highRight = Avx2.PermuteVar8x32(Vector256.Load(above + 1), which);
    }

    /// <summary>Blends the four colours. <c>right</c> and <c>up</c> say how far between them the result lies, 0 to 1.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Rgb At(Floats right, Floats up) =>
        Rgb.Mix(
            Rgb.Mix(Rgb.Of(lowLeft), Rgb.Of(lowRight), right),
            Rgb.Mix(Rgb.Of(highLeft), Rgb.Of(highRight), right),
            up
        );

    /// <summary>
    /// Compares bytes, not whole pixels, so each channel's minimum may come from a different
    /// corner.
    /// </summary>
    public Rgb Least
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get =>
            Rgb.Of(
                Vector256
                    .Min(
                        Vector256.Min(lowLeft.AsByte(), lowRight.AsByte()),
                        Vector256.Min(highLeft.AsByte(), highRight.AsByte())
                    )
                    .AsUInt32()
            );
    }

    public Rgb Most
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get =>
            Rgb.Of(
                Vector256
                    .Max(
                        Vector256.Max(lowLeft.AsByte(), lowRight.AsByte()),
                        Vector256.Max(highLeft.AsByte(), highRight.AsByte())
                    )
                    .AsUInt32()
            );
    }
}
