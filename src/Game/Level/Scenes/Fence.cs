namespace Vostrane.Game;

/// <summary>Fence piece that stands until something heavy enough hits it, and then breaks loose.</summary>
public sealed class Fence : Component, IStanding, IContactBegin
{
    /// <summary>Metres from its middle to where its ends are looked at.</summary>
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

    /// <summary>A vehicle that will break it must not run into a wall first.</summary>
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
