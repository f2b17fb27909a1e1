namespace Vostrane.Game;

/// <summary>
/// Moves the movable pieces of a bolt-on part, such as a tipping load bed, by the controls that the vehicle's driver uses.
/// </summary>
public class AuxController : Component, IObserved
{
    [LevelValue]
    public AuxControl[] Controls = [];

    /// <summary>The piece of the part on which other vehicles can stand.</summary>
    [LevelValue]
    public GameObject? platform;

    // Positions of the pieces, 0 to 1, received from another player's game. The fields that begin with "current" hold the
    // latest positions, and those with "last" the ones before. The pieces are shown moving smoothly from one to the other.
    public float[] lastMovementPercentage { get; private set; } = [];
    float[] lastRotationPercentage = [];
    public float[] currentMovementPercentage { get; private set; } = [];
    float[] currentRotationPercentage = [];
    public Drivetrain? drivetrain;

    [NotCopied]
    readonly List<Collider> cleared = [];

    protected override void OnCreated()
    {
        foreach (AuxControl control in Controls)
            control.Init(this);
        lastMovementPercentage = new float[Controls.Length];
        lastRotationPercentage = new float[Controls.Length];
        currentMovementPercentage = new float[Controls.Length];
        currentRotationPercentage = new float[Controls.Length];
        drivetrain = GetInParents<Drivetrain>(true);
        GetInParents<NetworkView>(true).Living()?.ObservedComponents.Add(this);
        if (platform != null && drivetrain != null)
            ClearPlatform();
    }

    /// <summary>
    /// Disables the solid colliders at the rear of the vehicle's body. They would fill the space above this part's platform,
    /// where other vehicles can stand.
    /// </summary>
    void ClearPlatform()
    {
        GameObject body = drivetrain!.Object.Find("Body")!;
        foreach (HullCollider solid in body.GetAllInChildren<HullCollider>(true))
            if (solid.Enabled && Array.TrueForAll(solid.Points, static point => point.Z < 0))
            {
                solid.Enabled = false;
                cleared.Add(solid);
            }
    }

    /// <summary>
    /// Gives the platform its own collision layer. Until now it had the vehicle's layer, on which no wheel can stand.
    /// </summary>
    protected override void OnFirstFrame()
    {
        if (platform != null)
            foreach (GameObject piece in platform!.Tree())
                piece.Layer = Layers.Platform;
    }

    protected override void OnDestroyed()
    {
        foreach (Collider solid in cleared)
            if (solid != null)
                solid.Enabled = true;
    }

    protected override void OnFrame()
    {
        if (drivetrain == null)
            drivetrain = GetInParents<Drivetrain>(true);
        if (drivetrain != null && !drivetrain!.vehicleInfo!.MySim())
            FollowOwner();
        foreach (AuxControl control in Controls)
            control.Step();
    }

    void FollowOwner()
    {
        float part = Maths.Clamp01(Clock.Delta);
        for (int i = 0; i < Controls.Length; i++)
            if (Controls[i].Turns)
                Controls[i]
                    .SetRotationByPercentage(
                        Maths.Lerp(lastRotationPercentage[i], currentRotationPercentage[i], part)
                    );
            else
                Controls[i]
                    .SetMovementByPercentage(
                        Maths.Lerp(lastMovementPercentage[i], currentMovementPercentage[i], part)
                    );
    }

    public virtual void Serialize(RoomStream stream)
    {
        for (int i = 0; i < Controls.Length; i++)
            if (stream.IsWriting)
                stream.Send(Controls[i].Percentage);
            else if (Controls[i].Turns)
                Take(stream, ref lastRotationPercentage[i], ref currentRotationPercentage[i]);
            else
                Take(stream, ref lastMovementPercentage[i], ref currentMovementPercentage[i]);

        static void Take(RoomStream stream, ref float last, ref float current) =>
            (last, current) = (current, Maths.Clamp01(stream.Receive(current)));
    }
}
