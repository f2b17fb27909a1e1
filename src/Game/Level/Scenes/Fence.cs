namespace Vostrane.Game;

/// <summary>Fence piece that stands until something heavy enough hits it, and then breaks loose.</summary>
public sealed class Fence : Component, IStanding, IContactBegin
{
    /// <summary>Distance in metres from the fence's middle to the two points near its ends where it checks for vehicles.</summary>
    const float Arm = 1.2f;

    /// <summary>Momentum that breaks the fence, in kilograms times metres a second.</summary>
    [LevelValue]
    public float MinImpactForce = 1;

    [LevelValue]
    public float MassOfFinalObject = 200;
    public float force;
    public RigidBody? body;

    int IStanding.Number { get; set; }

    protected override void OnEnabled() => Approach.Add(this);

    protected override void OnDisabled() => Approach.Remove(this);

    /// <summary>Breaks the fence just before a heavy vehicle reaches it, so that the vehicle isn't stopped as if by a wall.</summary>
    void IStanding.OnNear(IHeavy vehicle)
    {
        Vector3 arm = Object.Right * Arm;
        if (
            Approach.Touches(vehicle, Position)
            || Approach.Touches(vehicle, Position + arm)
            || Approach.Touches(vehicle, Position - arm)
        )
            Hit(vehicle.myBody!, vehicle.myBody!.Velocity);
    }

    public void OnContactBegin(Contact contact)
    {
        if (contact.OtherBody is { } other)
            Hit(other, contact.RelativeVelocity);
    }

    void Hit(RigidBody other, Vector3 speed)
    {
        force = speed.Length() * other.Mass;
        if (force <= MinImpactForce || body != null)
            return;
        body = Object.Add<RigidBody>();
        body.Mass = MassOfFinalObject;
        GameObject.Destroy(this);
    }
}
