namespace Vostrane.Engine;

/// <summary>
/// A thing on the graphics card that goes when nobody holds this any more. Who knows objects of the game keeps its names in
/// these instead of having a finalizer: with one, all that it knows would outlive the first collection after a level's end.
/// </summary>
sealed class OwnedName(Gpu.Kind kind, uint name)
{
    readonly int life = Gpu.Life;

    ~OwnedName() => Gpu.Free(kind, name, life);

    public static implicit operator uint(OwnedName? owned) => owned?.Name ?? 0;

    uint Name => name;
}
