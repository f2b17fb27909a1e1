using System.Numerics;

namespace Vostrane.Engine;

/// <summary>Ties the body of its object to another body, or to the world.</summary>
public abstract class Joint : Component
{
    /// <summary>Null ties it to the world.</summary>
    public RigidBody? ConnectedBody { get; set; }

    /// <summary>In the own body's space.</summary>
    public Vector3 AnchorA { get; set; }

    /// <summary>In the connected body's space, or in the world. Left null, it is where the own anchor is at the start.</summary>
    public Vector3? AnchorB { get; set; }

    /// <summary>Whether the tied bodies still touch each other.</summary>
    public bool BodiesCollide { get; set; }

    /// <summary>Newtons that tear it apart.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    /// <summary>Newton metres that tear it apart.</summary>
    public float BreakTorque { get; set; } = float.PositiveInfinity;

    /// <summary>Newtons it passed on in the last step.</summary>
    public float Force { get; private protected set; }

    /// <summary>Newton metres it passed on in the last step.</summary>
    public float Torque { get; private protected set; }

    /// <summary>After it broke, with the force that did it. The joint is destroyed then.</summary>
    public event Action<float>? Broke;

    internal void TellBroke(float force) => Broke?.Invoke(force);
}
