namespace Vostrane.Game;

/// <summary>Makes an object of old tyres soft: who drives into it is thrown back, but takes no damage.</summary>
public sealed class Cushion : Component
{
    /// <summary>Slippery, as a truck that goes on pushing would otherwise lean on it with its nose in the air.</summary>
    static readonly PhysicsMaterial rubber = new()
    {
        Name = "rubber",
        DynamicFriction = 0.05f,
        FrictionCombine = Combine.Minimum,
        Bounciness = 0.3f,
    };

    /// <summary>
    /// Height in metres up to which the tyres hold a vehicle, more than they are high. Large wheels would climb them otherwise,
    /// and a tall truck that hits them at an angle would roll over them.
    /// </summary>
    const float Holds = 4;

    protected override void OnCreated() => Guard(Object, rubber);

    /// <summary>Makes an object lead vehicles along its side, so that none climbs it or hangs on it.</summary>
    internal static void Guard(GameObject thing, PhysicsMaterial side)
    {
        foreach (Collider part in thing.GetAllInChildren<Collider>(true))
        {
            part.Material = side;
            // As with plants, neither wheels nor cameras take the empty part above it for ground or a wall.
            part.Object.Layer = Layers.Trees;
            if (part is not BoxCollider box)
                continue;
            float foot = box.Centre.Y - box.Size.Y / 2;
            box.Size = box.Size with { Y = Holds - foot };
            box.Centre = box.Centre with { Y = (Holds + foot) / 2 };
        }
    }
}
