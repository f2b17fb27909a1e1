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

    /// <summary>
    /// Height in metres up to which the tyres hold a vehicle, more than they are high. Large wheels would climb them otherwise,
    /// and the vehicle would hang there.
    /// </summary>
    const float Holds = 2.2f;

    protected override void OnCreated()
    {
        foreach (Collider part in Object.GetAllInChildren<Collider>(true))
        {
            part.Material = rubber;
            if (part is not BoxCollider box)
                continue;
            float foot = box.Centre.Y - box.Size.Y / 2;
            box.Size = box.Size with { Y = Holds - foot };
            box.Centre = box.Centre with { Y = (Holds + foot) / 2 };
        }
    }
}
