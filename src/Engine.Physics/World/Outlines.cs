using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>Bounding boxes seen from above, stored so that eight at a time can be compared with another box.</summary>
sealed class Outlines
{
    const int AtOnce = 8;

    // The western edges of the boxes, in groups of eight; the other three lists hold the other edges. Unused entries at the
    // end match nothing.
    readonly List<Vector256<float>> west = [];
    readonly List<Vector256<float>> east = [];
    readonly List<Vector256<float>> south = [];
    readonly List<Vector256<float>> north = [];
    int count;

    public void Clear()
    {
        count = 0;
        west.Clear();
        east.Clear();
        south.Clear();
        north.Clear();
    }

    public void Add(in Bounds box)
    {
        int at = count++ % AtOnce;
        if (at == 0)
        {
            west.Add(Vector256.Create(float.PositiveInfinity));
            east.Add(Vector256.Create(float.NegativeInfinity));
            south.Add(Vector256.Create(float.PositiveInfinity));
            north.Add(Vector256.Create(float.NegativeInfinity));
        }
        west[^1] = west[^1].WithElement(at, box.Min.X);
        east[^1] = east[^1].WithElement(at, box.Max.X);
        south[^1] = south[^1].WithElement(at, box.Min.Z);
        north[^1] = north[^1].WithElement(at, box.Max.Z);
    }

    /// <summary>Whether one of the stored boxes overlaps another box, seen from above.</summary>
    public bool Cross(in Bounds box)
    {
        ReadOnlySpan<Vector256<float>> west = CollectionsMarshal.AsSpan(this.west);
        ReadOnlySpan<Vector256<float>> east = CollectionsMarshal.AsSpan(this.east);
        ReadOnlySpan<Vector256<float>> south = CollectionsMarshal.AsSpan(this.south);
        ReadOnlySpan<Vector256<float>> north = CollectionsMarshal.AsSpan(this.north);
        for (int i = 0; i < west.Length; i++)
        {
            Vector256<float> apart =
                Vector256.GreaterThan(west[i], Vector256.Create(box.Max.X))
                | Vector256.LessThan(east[i], Vector256.Create(box.Min.X))
                | Vector256.GreaterThan(south[i], Vector256.Create(box.Max.Z))
                | Vector256.LessThan(north[i], Vector256.Create(box.Min.Z));
            if (apart.ExtractMostSignificantBits() != (1 << AtOnce) - 1)
                return true;
        }
        return false;
    }
}
