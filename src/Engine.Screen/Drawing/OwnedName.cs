namespace Vostrane.Engine;

/// <summary>
/// An OpenGL object that is freed when nothing refers to this instance any more. Classes that refer to game objects use it
/// instead of a finalizer, which would keep all those objects in memory until the next garbage collection but one.
/// </summary>
sealed class OwnedName(Gpu.Kind kind, uint name)
{
    readonly int life = Gpu.Life;

    ~OwnedName() => Gpu.Free(kind, name, life);

    public static implicit operator uint(OwnedName? owned) => owned?.Name ?? 0;

    uint Name => name;
}
