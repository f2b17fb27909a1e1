using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// A lorry in the scenery. It stands like a wall until something as heavy runs into it, which dents it and shoves it away.
/// </summary>
public sealed class ParkedLorry : Component, IStanding
{
    /// <summary>The lorry's own mass in kilograms.</summary>
    const float Mass = 4200;

    /// <summary>Least momentum that moves it, in kilograms times metres a second: a pickup at 50 km/h doesn't.</summary>
    const float LeastBlow = 32_000;

    /// <summary>Metres from its middle to the points near its ends and sides where it looks out for vehicles.</summary>
    const float Length = 2.6f;
    const float Width = 1;

    /// <summary>Radius and depth of the dent in metres, and its height above the ground.</summary>
    const float Widest = 1.3f;
    const float Deepest = 0.45f;
    const float Bumper = 1.2f;

    /// <summary>Metres from its middle to the sheet metal of its sides and ends.</summary>
    static readonly Vector2 Sheet = new(1.2f, 3.1f);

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
                StartRoutine(Dent(other));
                Enabled = false;
                return;
            }
    }

    /// <summary>Dents the side that the other vehicle hits. It is worked out on another thread, so that no frame is late.</summary>
    IEnumerator Dent(RigidBody other)
    {
        Vector3 from = Object.InverseTransformPoint(other.Position);
        Vector3 side = new(Sheet.X, 0, Sheet.Y);
        Vector3 place = Object.TransformPoint(Vector3.Clamp(from, -side, side) with { Y = Bumper });
        List<(MeshRenderer Part, Task<Mesh?> Work)> parts = [];
        foreach (MeshRenderer part in Object.GetAllInChildren<MeshRenderer>())
            if (part.Mesh is { } whole)
            {
                BodyDent dent = new(part.Object, place, other.Velocity, Widest, Deepest, 1);
                parts.Add((part, Task.Run(() => Press(whole, dent))));
            }
        foreach ((MeshRenderer part, Task<Mesh?> work) in parts)
        {
            while (!work.IsCompleted)
                yield return null;
            if (work.Result is { } dented)
                part.Mesh = dented;
        }
    }

    static Mesh? Press(Mesh whole, BodyDent dent)
    {
        Mesh dented = whole.Copy();
        Vector3[] places = whole.Positions;
        return dent.DeformMesh(dented, ref places, 1) ? dented : null;
    }
}
