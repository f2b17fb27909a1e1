namespace Vostrane.Engine;

/// <summary>An array to work in, used again until memory is collected: loading needs large ones, and then nobody does.</summary>
sealed class WorkRoom<T>
    where T : unmanaged
{
    readonly WeakReference<T[]> kept = new([]);

    /// <summary>Holds whatever the last work left in it.</summary>
    public Span<T> For(int count)
    {
        if (!kept.TryGetTarget(out T[]? room) || room.Length < count)
            kept.SetTarget(room = GC.AllocateUninitializedArray<T>(count));
        return room.AsSpan(0, count);
    }
}
