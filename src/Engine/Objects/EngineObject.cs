using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Vostrane.Engine;

/// <summary>The base of scene objects and components. Once destroyed, they equal null in every test.</summary>
public abstract class EngineObject
{
    /// <summary>True from the moment Destroy was called.</summary>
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
