using System.Numerics;
using System.Runtime.Intrinsics;

namespace Vostrane.Engine;

/// <summary>
/// Loops over neighbouring cells of the ground, up to eight, and skips those that a test of all eight at once has ruled out.
/// </summary>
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
