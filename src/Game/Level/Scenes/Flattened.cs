namespace Vostrane.Game;

/// <summary>
/// Thing that collapses when a vehicle drives into it. What remains is a flat heap that nothing hangs on, and the thing stands
/// again when nobody sees it.
/// </summary>
public abstract class Flattened : Component, IStanding, IScattered
{
    /// <summary>Distance in metres from the camera at which the thing may stand up again, because nobody sees it there.</summary>
    const float Far = 150;

    /// <summary>Path of the thing's model.</summary>
    [LevelValue]
    string model = "Props/Bales";

    GameObject? heap;

    /// <summary>Whether the thing has collapsed, and its heap lies there.</summary>
    public bool IsBurst => heap != null;

    bool IScattered.IsBroken => IsBurst;

    /// <summary>Shows or hides the standing thing, if it is drawn together with others; <c>piece</c> is its index there.</summary>
    [NotCopied]
    Action<int, bool>? showStanding;

    [NotCopied]
    int piece;

    /// <summary>Size of the heap, relative to the standing thing.</summary>
    protected abstract Vector3 Heap { get; }

    /// <summary>Mass in kilograms, at scale 1, by which the thing slows a vehicle down.</summary>
    protected abstract float Mass { get; }

    /// <summary>Whether wheels roll over the heap, instead of through it.</summary>
    protected virtual bool CarriesWheels => false;

    /// <summary>Whether a vehicle is about to drive into the standing thing.</summary>
    protected abstract bool IsReachedBy(IHeavy vehicle);

    /// <summary>Shows and plays how the thing collapses.</summary>
    protected abstract void Burst();

    void IScattered.Join(int number, Action<int, bool> show) =>
        (piece, showStanding) = (number, show);

    int IStanding.Number { get; set; }

    protected override void OnEnabled() => Approach.Add(this);

    protected override void OnDisabled() => Approach.Remove(this);

    void IStanding.OnNear(IHeavy vehicle)
    {
        if (!IsBurst && IsReachedBy(vehicle))
            Collapse(vehicle.myBody!);
    }

    void Collapse(RigidBody vehicle)
    {
        float size = Object.WorldScale.X;
        heap = ModelTemplates.LoadOrStandIn(model).Copy(Position, Object.Rotation);
        heap.Name = "Heap";
        heap.LocalScale = size * Heap;
        GameObject.Destroy(heap.Get<Flattened>()!);
        if (!CarriesWheels)
            foreach (Collider part in heap.GetAllInChildren<Collider>(true))
                GameObject.Destroy(part);
        foreach (Light lamp in heap.GetAllInChildren<Light>(true))
            GameObject.Destroy(lamp);
        Stand(false);
        // Things that stand only during a mission take their heaps away with them.
        heap.SetParent(Object, true);
        vehicle.Velocity *= vehicle.Mass / (vehicle.Mass + Mass * size * size * size);
        Burst();
    }

    /// <summary>Shows the whole thing and makes it solid, or neither.</summary>
    void Stand(bool stands)
    {
        foreach (GameObject part in Object.Children)
            part.Active = stands;
        showStanding?.Invoke(piece, stands);
    }

    protected override void OnFrame()
    {
        if (
            !IsBurst
            || Camera.Main is { } camera
                && Vector3.DistanceSquared(camera.Position, Position) < Far * Far
        )
            return;
        GameObject.Destroy(heap!);
        heap = null;
        Stand(true);
    }
}
