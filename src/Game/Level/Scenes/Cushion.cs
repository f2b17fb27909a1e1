namespace Vostrane.Game;

/// <summary>Makes an object of old tyres soft: who drives into it is thrown back, but takes no damage.</summary>
public sealed class Cushion : Component
{
    static readonly PhysicsMaterial rubber = new()
    {
        Name = "rubber",
        DynamicFriction = 0.4f,
        Bounciness = 0.3f,
    };

    protected override void OnCreated()
    {
        foreach (Collider part in Object.GetAllInChildren<Collider>(true))
            part.Material = rubber;
    }
}
