namespace Vostrane.Engine;

/// <summary>
/// An OpenGL object that is freed once nothing refers to this any more. Classes that refer to game objects use it
/// instead of a finalizer of their own, which would keep all those objects in memory for another garbage collection
/// after a level's end.
/// </summary>
sealed class OwnedName(Gpu.Kind kind, uint name)
{
    readonly int life = Gpu.Life;

    ~OwnedName() => Gpu.Free(kind, name, life);

    public static implicit operator uint(OwnedName? owned) => owned?.Name ?? 0;

    uint Name => name;
}
