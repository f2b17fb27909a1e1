using System.Numerics;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>Loops over those of up to eight neighbouring cells that a SIMD test has selected.</summary>
ref struct Columns(int first, int last, Vector256<float> picked)
{
    uint left = picked.ExtractMostSignificantBits() & (1u << Math.Min(last - first + 1, 8)) - 1;

    public int Current { get; private set; }

    public readonly Columns GetEnumerator() => this;

    public bool MoveNext()
    {
        if (left == 0)
            return false;
        Current = first + BitOperations.TrailingZeroCount(left);
        left &= left - 1;
        return true;
    }
}
