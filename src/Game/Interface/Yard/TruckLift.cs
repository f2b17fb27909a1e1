namespace Vostrane.Game;

/// <summary>Two rails in the workshop's floor that raise the vehicle above them, so that one can look below it.</summary>
public sealed class TruckLift : BaseComponent
{
    /// <summary>
    /// Height in metres of the raised lift above the floor. The next value, Speed, says how fast the lift moves, in metres
    /// per second.
    /// </summary>
    const float Top = 1.05f;
    const float Speed = 0.7f;

    /// <summary>
    /// Height in metres of the lowered rails above the floor. At exactly the same height the two surfaces would flicker.
    /// </summary>
    const float Sunk = 0.006f;

    /// <summary>
    /// The plate on which the wheels really stand, as wide as any axle. The narrow rails are only for show: if they carried
    /// the wheels, they would drag the tyres along when they move sideways.
    /// </summary>
    GameObject deck = null!;
    readonly GameObject[] rails = new GameObject[2];
    readonly GameObject[] pits = new GameObject[2];
    bool isWanted;
    float height = Sunk;

    /// <summary>Distance in metres from the lift's centre to each rail.</summary>
    float aside = 0.8f;

    /// <summary>Whether the lift has reached its target height.</summary>
    public bool IsStill => height == Goal;

    /// <summary>
    /// Height in metres of the ridges on the rails. The vehicle's shadow is drawn this much higher, as the ridges would
    /// otherwise hide it.
    /// </summary>
    const float Tread = 0.02f;

    /// <summary>The height at which the shadow of a vehicle on the lift is drawn.</summary>
    public float Floor => deck.Position.Y + Tread;

    float Goal => isWanted ? Top : Sunk;

    public static TruckLift Add(GameObject hall)
    {
        TruckLift made = new GameObject("TruckLift", hall).Add<TruckLift>();
        made.deck = new GameObject("Deck", made.Object);
        BoxCollider collider = made.deck.Add<BoxCollider>();
        (collider.Centre, collider.Size) = (new(0, -0.07f, 0), new(5, 0.14f, 8));
        for (int i = 0; i < 2; i++)
        {
            made.pits[i] = new GameObject("Pit", made.Object);
            made.rails[i] = new GameObject("Rail", made.Object);
        }
        made.Lay();
        return made;
    }

    /// <summary>Loads the models of the rails and of the pits below them.</summary>
    public void Build()
    {
        for (int i = 0; i < 2; i++)
        {
            Resources.Load<GameObject>("Props/LiftRail")!.Copy(rails[i]);
            Resources.Load<GameObject>("Props/LiftPit")!.Copy(pits[i]);
        }
    }

    public void Raise(bool up) => isWanted = up;

    /// <summary>Lowers the lift immediately, before another vehicle is placed on it.</summary>
    public void Reset()
    {
        (isWanted, height) = (false, Sunk);
        Lay();
    }

    void Lay()
    {
        deck.LocalPosition = new Vector3(0, height, 0);
        for (int i = 0; i < 2; i++)
        {
            float x = i == 0 ? -aside : aside;
            rails[i].LocalPosition = new Vector3(x, height, 0);
            pits[i].LocalPosition = new Vector3(x, 0, 0);
        }
    }

    protected override void OnPhysicsStep()
    {
        float track = PlayerVehicle.Upgrader is { cAxles: { } axles } ? Track(axles) : 0;
        // Ends early if the lift stands still and its rails are already below the wheels, or if no vehicle is on it.
        if (IsStill && (track == 0 || MathF.Abs(track - aside) < 0.02f))
            return;
        // Moves the rails below the wheels, also while the player previews wider axles.
        if (track > 0)
            aside = track;
        float step = Speed * Clock.Delta;
        height += Math.Clamp(Goal - height, -step, step);
        Lay();
        Renderer.Floor = Floor;
        PlayerVehicle.Object.Living()?.Get<RigidBody>()?.WakeUp();
    }

    /// <summary>
    /// Average distance in metres between the lift's middle line and the points where the wheels touch the lift; 0 if no
    /// vehicle stands on it.
    /// </summary>
    float Track(Axles axles)
    {
        (float sum, int count) = (0, 0);
        foreach (Axle axle in new[] { axles.frontAxle, axles.rearAxle })
        foreach (Wheel? wheel in new[] { axle.leftWheel, axle.rightWheel })
            if (wheel is { newContavo: { isGrounded: true } solver })
            {
                Vector3 at = Object.InverseTransformPoint(solver.wheelHit.point);
                if (at.Length() > 6)
                    return 0;
                (sum, count) = (sum + MathF.Abs(at.X), count + 1);
            }
        return count == 0 ? 0 : Math.Clamp(sum / count, 0.5f, 2);
    }
}
