using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Floats = System.Runtime.Intrinsics.Vector256<float>;
using Numbers = System.Runtime.Intrinsics.Vector256<int>;
using Pixels = System.Runtime.Intrinsics.Vector256<uint>;

namespace Vostrane.Engine;

/// <summary>
/// Finds the stair-steps of slanting edges in a frame, eight pixels at a time, and how to smooth them. Only moving objects
/// need this: what stands still is smoothed by combining several frames.
/// </summary>
static unsafe class SlantingEdges
{
    /// <summary>
    /// How many pixels a jagged edge is followed to each side, to find where its step ends. Longer steps are treated as if
    /// they ended there.
    /// </summary>
    public const int Reach = 7;

    /// <summary>
    /// The least difference in brightness that counts as an edge, where white is 32,640: 3 % of white. In bright areas, the
    /// difference must be at least a fifth of the brightness.
    /// </summary>
    const int Least = 980;

    /// <summary>
    /// Finds jagged edges at eight pixels of a row. Returns for each pixel how much of its neighbour beyond the edge to blend
    /// in, so that the edge looks straight; <c>neighbour</c> gets that neighbour's colour. The row must be at least <see
    /// cref="Reach"/> rows away from the image's first and last one. At a row's ends, pixels of other rows are read, which
    /// doesn't show.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Floats Find(
        DrawnTexture picture,
        int x,
        int y,
        Pixels here,
        Pixels left,
        Pixels right,
        Pixels below,
        Pixels above,
        out Pixels neighbour
    )
    {
        neighbour = here;
        Numbers own = Light(here);
        Numbers north = Light(above);
        Numbers south = Light(below);
        Numbers east = Light(right);
        Numbers west = Light(left);
        Numbers most = Vector256.Max(
            own,
            Vector256.Max(Vector256.Max(north, south), Vector256.Max(east, west))
        );
        Numbers least = Vector256.Min(
            own,
            Vector256.Min(Vector256.Min(north, south), Vector256.Min(east, west))
        );
        Numbers isEdge = Vector256.GreaterThan(
            most - least,
            Vector256.Max(Vector256.Create(Least), (most * 51) >> 8)
        );
        if (isEdge == Numbers.Zero)
            return Floats.Zero;

        Numbers lies = Vector256.GreaterThanOrEqual(
            Vector256.Abs(north + south - own - own),
            Vector256.Abs(east + west - own - own)
        );
        Numbers first = Vector256.ConditionalSelect(lies, north, east);
        Numbers second = Vector256.ConditionalSelect(lies, south, west);
        Numbers isFirst = Vector256.GreaterThanOrEqual(
            Vector256.Abs(first - own),
            Vector256.Abs(second - own)
        );
        Numbers beyond = Vector256.ConditionalSelect(isFirst, first, second);
        neighbour = Vector256.ConditionalSelect(
            lies.AsUInt32(),
            Vector256.ConditionalSelect(isFirst.AsUInt32(), above, below),
            Vector256.ConditionalSelect(isFirst.AsUInt32(), right, left)
        );

        // Follow the jagged edge to both ends of its step: their distances tell where a straight line would run.
        Numbers row = Vector256.Create(picture.Stride / sizeof(uint));
        Numbers along = Vector256.ConditionalSelect(lies, Numbers.One, row);
        Numbers across = Vector256.ConditionalSelect(lies, row, Numbers.One);
        across = Vector256.ConditionalSelect(isFirst, across, -across);
        Numbers jump = Vector256.Abs(beyond - own) >> 2;
        Numbers edge = (beyond + own) >> 1;
        uint* from = picture.Row(y) + x;
        (Numbers back, Numbers endBack) = FindEnd(from, -along, across, edge, jump);
        (Numbers ahead, Numbers endAhead) = FindEnd(from, along, across, edge, jump);
        Numbers isBack = Vector256.LessThan(back, ahead);
        Numbers nearest = Vector256.ConditionalSelect(isBack, back, ahead);
        Numbers end = Vector256.ConditionalSelect(isBack, endBack, endAhead);
        Numbers slants = ((end ^ (own - edge)) >> 31) & isEdge;
        Floats share =
            Vector256.Create(0.5f)
            - Vector256.ConvertToSingle(nearest) / Vector256.ConvertToSingle(back + ahead);
        return Vector256.ConditionalSelect(slants.AsSingle(), share, Floats.Zero);
    }

    /// <summary>
    /// Follows an edge in one direction. Returns the distance in pixels to its end, and how much the brightness there differs
    /// from that along the edge.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static (Numbers Far, Numbers End) FindEnd(
        uint* from,
        Numbers along,
        Numbers across,
        Numbers edge,
        Numbers jump
    )
    {
        // Read the brightness at all three distances before comparing any: this takes less time than to check after each
        // whether the edge has ended.
        Numbers two = along + along;
        Numbers at = Numbers.Indices + along;
        Numbers near = Between(from, at, across) - edge;
        Numbers farther = Between(from, at + two, across) - edge;
        Numbers last = Between(from, at + two + two + two, across) - edge;
        Numbers isNear = Vector256.GreaterThan(Vector256.Abs(near), jump);
        Numbers isFarther = Vector256.GreaterThan(Vector256.Abs(farther), jump);
        return (
            Vector256.ConditionalSelect(
                isNear,
                Numbers.One,
                Vector256.ConditionalSelect(isFarther, Vector256.Create(3), Vector256.Create(Reach))
            ),
            Vector256.ConditionalSelect(
                isNear,
                near,
                Vector256.ConditionalSelect(isFarther, farther, last)
            )
        );
    }

    /// <summary>Brightness at eight places of an edge, each the average of two neighbouring pixels.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Numbers Between(uint* from, Numbers at, Numbers across) =>
        Light(
            Avx2.Average(
                    Avx2.GatherVector256((int*)from, at, sizeof(uint)).AsByte(),
                    Avx2.GatherVector256((int*)from, at + across, sizeof(uint)).AsByte()
                )
                .AsUInt32()
        );

    /// <summary>Brightness of eight colours, from 0 for black to 32,640 (255 times 128) for white.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Numbers Light(Pixels colours) =>
        Avx2.MultiplyAddAdjacent(
            Avx2.MultiplyAddAdjacent(
                colours.AsByte(),
                Vector256.Create(38 | 77 << 8 | 13 << 16).AsSByte()
            ),
            Vector256.Create((short)1)
        );
}
