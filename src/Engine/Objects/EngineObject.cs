using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>Base class of scene objects and components. Once destroyed, they compare equal to null.</summary>
public abstract class EngineObject
{
    /// <summary>Whether Destroy was called, even if the object still exists until the end of the frame.</summary>
    internal bool destroyed;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        bool noA = a is null || a.destroyed;
        bool noB = b is null || b.destroyed;
        return noA || noB ? noA == noB : ReferenceEquals(a, b);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals([NotNullWhen(true)] object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}
