namespace Vostrane.Game;

/// <summary>
/// Stack of straw bales that bursts when a vehicle drives into it. What remains is a flat heap that nothing hangs on, and the
/// stack is whole again when nobody sees it.
/// </summary>
public sealed class StrawBale : Component, IStanding, IScattered
{
    /// <summary>
    /// Distance in metres, at scale 1, from the stack's middle to the two points near its ends where it checks for vehicles.
    /// </summary>
    const float Arm = 0.8f;

    /// <summary>Mass in kilograms, at scale 1, by which the stack slows a vehicle down.</summary>
    const float Mass = 25;

    /// <summary>Distance in metres from the camera at which the stack may stand up again, because nobody sees it there.</summary>
    const float Far = 150;

    /// <summary>Size of the heap, relative to the stack.</summary>
    static readonly Vector3 Flattened = new(1.1f, 0.22f, 1.9f);

    /// <summary>Path of the stack's model.</summary>
    [LevelValue]
    string model = "Props/Bales";

    GameObject? heap;

    /// <summary>Whether the stack has burst, and its heap lies there.</summary>
    public bool IsBurst => heap != null;

    bool IScattered.IsBroken => IsBurst;

    /// <summary>Shows or hides the standing stack, if it is drawn together with others; <c>piece</c> is its index there.</summary>
    [NotCopied]
    Action<int, bool>? showStanding;

    [NotCopied]
    int piece;

    void IScattered.Join(int number, Action<int, bool> show) =>
        (piece, showStanding) = (number, show);

    int IStanding.Number { get; set; }

    protected override void OnEnabled() => Approach.Add(this);

    protected override void OnDisabled() => Approach.Remove(this);

    void IStanding.OnNear(IHeavy vehicle)
    {
        Vector3 arm = Arm * Object.WorldScale.X * Object.Right;
        if (
            !IsBurst
            && (
                Approach.Touches(vehicle, Position)
                || Approach.Touches(vehicle, Position + arm)
                || Approach.Touches(vehicle, Position - arm)
            )
        )
            Burst(vehicle.myBody!);
    }

    void Burst(RigidBody vehicle)
    {
        float size = Object.WorldScale.X;
        heap = ModelTemplates.LoadOrStandIn(model).Copy(Position, Object.Rotation);
        heap.Name = "Straw";
        heap.LocalScale = size * Flattened;
        GameObject.Destroy(heap.Get<StrawBale>()!);
        foreach (Collider part in heap.GetAllInChildren<Collider>(true))
            GameObject.Destroy(part);
        Stand(false);
        vehicle.Velocity *= vehicle.Mass / (vehicle.Mass + Mass * size * size * size);
        Vector3 middle = Position + new Vector3(0, 0.5f * size, 0);
        ImpactEffects.Straw(middle, size);
        AudioOneShotManager.PlayOneShot(
            SoundBank.Load($"Impacts/crashSoftLowSpeed{Chance.Effects.Range(1, 4)}"),
            middle,
            1,
            1
        );
    }

    /// <summary>Shows the whole stack and makes it solid, or neither.</summary>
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
