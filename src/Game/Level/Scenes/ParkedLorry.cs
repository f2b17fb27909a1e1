namespace Vostrane.Game;

/// <summary>A lorry in the scenery. It stands like a wall until something as heavy runs into it and shoves it away.</summary>
public sealed class ParkedLorry : Component, IStanding
{
    /// <summary>The lorry's own mass in kilograms.</summary>
    const float Mass = 4200;

    /// <summary>Least momentum that moves it, in kilograms times metres a second: a pickup at 50 km/h doesn't.</summary>
    const float LeastBlow = 32_000;

    /// <summary>Metres from its middle to the points near its ends and sides where it looks out for vehicles.</summary>
    const float Length = 2.6f;
    const float Width = 1;

    int IStanding.Number { get; set; }

    protected override void OnEnabled() => Approach.Add(this);

    protected override void OnDisabled() => Approach.Remove(this);

    /// <summary>Lets go of the ground just before the blow, or the vehicle would be stopped as if by a wall.</summary>
    void IStanding.OnNear(IHeavy vehicle)
    {
        RigidBody other = vehicle.myBody!;
        Vector3 way = (Position - other.Position) with { Y = 0 };
        if (Vector3.Dot(other.Velocity, Maths.Normal(way)) * other.Mass < LeastBlow)
            return;
        Vector3 along = Length * Object.Forward;
        Vector3 across = Width * Object.Right;
        foreach (Vector3 off in (ReadOnlySpan<Vector3>)[default, along, -along, across, -across])
            if (Approach.Touches(vehicle, Position + off))
            {
                Object.Add<RigidBody>().Mass = Mass;
                GameObject.Destroy(this);
                return;
            }
    }
}
