namespace Vostrane.Game;

/// <summary>
/// Makes a dry-stone wall lead trucks along it: who touches it in a race slides on, and nobody ends on top of it with his wheels in
/// the air.
/// </summary>
public sealed class StoneWall : Component
{
    static readonly PhysicsMaterial side = new()
    {
        Name = "stone",
        DynamicFriction = 0.1f,
        FrictionCombine = Combine.Minimum,
    };

    protected override void OnCreated() => Cushion.Guard(Object, side);
}
