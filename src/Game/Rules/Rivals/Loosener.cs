namespace Vostrane.Game;

/// <summary>
/// Frees a rival in a race that leans on another vehicle: once they have touched for a second, it is pushed gently away from
/// the other one until they are apart.
/// </summary>
sealed class Loosener : Component, IContactBegin, IContactStay
{
    /// <summary>Seconds of touching after which the rival is pushed away.</summary>
    const float Longest = 1;

    /// <summary>The push in metres per second squared: more than two vehicles press on each other, but less than a blow.</summary>
    const float Push = 3;

    RigidBody body = null!;

    /// <summary>Way from the vehicle that was touched in the last physics step to this one; null if there was none.</summary>
    Vector3? away;

    /// <summary>Seconds of touching, less those without it: vehicles that lean on each other also part for moments.</summary>
    float touched;

    protected override void OnCreated() => body = Get<RigidBody>()!;

    public void OnContactBegin(Contact contact) => OnContactStay(contact);

    public void OnContactStay(Contact contact)
    {
        if (contact.OtherBody.Living() is { Object.Tag: "Car" or "AiCar" } other)
            away = (body.Position - other.Position) with { Y = 0 };
    }

    protected override void OnPhysicsStep()
    {
        touched = Math.Clamp(
            touched + (away is null ? -Clock.FixedStep : Clock.FixedStep),
            0,
            2 * Longest
        );
        if (touched > Longest && away is { } way)
            body.AddForce(Push * Maths.Normal(way), ForceKind.Acceleration);
        away = null;
    }
}
