namespace Vostrane.Game;

/// <summary>A loose tyre that has come to rest on its side stays there, and vehicles drive over it.</summary>
public sealed class TireColliderDisabler : Component, IContactBegin, IContactEnd
{
    /// <summary>Metres a second up to which it rests, and the seconds after which that is for good.</summary>
    const float Still = 0.1f;
    const float LongEnough = 2;

    /// <summary>Tilt from which a tyre lies flat: the height of its axis, which is 1 when it points up.</summary>
    const float Flat = 0.7f;

    RigidBody myBody = null!;
    float timeAtRest;

    /// <summary>The tyre has been moved; until then it stays solid where it was put.</summary>
    bool wasMoved;

    /// <summary>Vehicles and other tyres that touch this one: without it they would drop.</summary>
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
