/*
 * Keeps a part at an offset held in the local space of target, without making it a child of
 * target. OnCreated puts a marker under target, RefreshPos measures the offset again, and
 * OnAfterFrame moves the part to the marker's coordinates. If target is null at creation, there is
 * no marker and both later steps do nothing.
 */
namespace Vostrane.Game;

/// <summary>Lets a suspension part follow another moving part along a single axis.</summary>
[Order(20)]
public class HeightEqualizer : Component
{
    /// <summary>
    /// OnAfterFrame uses these values as vector indices, so X, Y, Z must stay 0, 1, 2.
    /// </summary>
    public enum Axes
    {
        X,
        Y,
        Z,
    }

    public GameObject? target;
    public Axes axisToEqualize { get; private set; }
    public bool useAxisToMove;
    Axes axisToMove = Axes.Y;

    /// <summary>Object attached to the followed part, at this part's original position.</summary>
    GameObject? fakeTarget;
    Vector3 ownPlace;
    /// <summary>
    /// Marker coordinates that OnAfterFrame pins; zero until RefreshPos, like those that OnCreated
    /// clears.
    /// </summary>
    Vector3 heldPlace;

    protected override void OnCreated()
    {
        if (target == null)
            return;
        fakeTarget = new GameObject("targ", target) { Position = Object.Position };
        ownPlace = Object.LocalPosition;
        Vector3 p = fakeTarget.LocalPosition;
        fakeTarget.LocalPosition = axisToEqualize switch
        {
            Axes.X => p with { X = 0 },
            Axes.Y => new Vector3(p.X, 0, 0),
            _ => p with { Z = 0 },
        };
    }

    /// <summary>Recalculates the position after the suspension was rebuilt.</summary>
    public void RefreshPos()
    {
        if (fakeTarget == null)
            return;
        Vector3 p = Object.LocalPosition;
        Log.Detail($"HeightEqualizer {Name} RefreshPos was {p.X} {p.Y} {p.Z}");
        // The part returns to its starting place first, or the offset would include its shift from
        // earlier frames.
        Object.LocalPosition = ownPlace;
        fakeTarget!.Position = Object.Position;
        heldPlace = fakeTarget.LocalPosition;
        Log.Detail(
            $"HeightEqualizer {Name} RefreshPos is now {ownPlace.X} {ownPlace.Y} {ownPlace.Z}"
        );
    }

    protected override void OnAfterFrame()
    {
        if (fakeTarget == null || target == null)
            return;
        Vector3 held = fakeTarget!.LocalPosition;
        held = axisToEqualize switch
        {
            Axes.X => held with { X = heldPlace.X },
            Axes.Y => heldPlace with { X = held.X },
            _ => held with { Z = heldPlace.Z },
        };
        fakeTarget.LocalPosition = held;
        if (!useAxisToMove)
            Object.LocalPosition = Object.LocalPosition with { X = ownPlace.X };
        Vector3 p = target!.InverseTransformPoint(Object.Position);
        // With p (0.3, 0.1, 0.5) and held (0, 0.2, 0.4), the result is (0.3, 0.2, 0.4), or (0.3,
        // 0.2, 0.5) if useAxisToMove is set.
        if (!useAxisToMove)
            p = held with { X = p.X };
        else
            p[(int)axisToMove] = held[(int)axisToMove];
        Object.Position = target.TransformPoint(p);
    }
}
