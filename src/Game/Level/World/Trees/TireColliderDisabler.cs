namespace Vostrane.Game;

/// <summary>Loose tyre that stops colliding once it rests on its side, so that vehicles can drive over it.</summary>
public sealed class TireColliderDisabler : Component, IContactBegin, IContactEnd
{
    /// <summary>
    /// Speed in metres a second up to which the tyre counts as resting. After <see cref="LongEnough"/> seconds of rest it
    /// stops colliding.
    /// </summary>
    const float Still = 0.1f;
    const float LongEnough = 2;

    /// <summary>
    /// Vertical part of the axle's direction (1 when it points straight up) from which a tyre counts as lying flat.
    /// </summary>
    const float Flat = 0.7f;

    RigidBody myBody = null!;
    float timeAtRest;

    /// <summary>Whether the tyre has been moved. Until then it stays solid where it was placed.</summary>
    bool wasMoved;

    /// <summary>Vehicles and other tyres that touch this tyre. They would drop if it stopped being solid.</summary>
    [NotCopied]
    readonly HashSet<RigidBody> touching = [];

    public void OnContactBegin(Contact contact)
    {
        if (contact.OtherBody is { } other)
            touching.Add(other);
    }

    public void OnContactEnd(Contact contact)
    {
        if (contact.OtherBody is { } other)
            touching.Remove(other);
    }

    protected override void OnCreated() => myBody = Get<RigidBody>()!;

    protected override void OnPhysicsStep()
    {
        if (myBody.Kinematic)
            return;
        bool moves = myBody.Velocity.Length() > Still;
        wasMoved |= moves;
        timeAtRest = moves ? 0 : timeAtRest + Clock.FixedStep;
        if (!wasMoved || timeAtRest < LongEnough || MathF.Abs(Object.Up.Y) < Flat)
            return;
        touching.RemoveWhere(static body => body == null);
        if (touching.Count > 0)
            return;
        myBody.Kinematic = true;
        myBody.DetectCollisions = false;
    }
}
