namespace Vostrane.Game;

/// <summary>
/// The push of the player's nitrous: one press of its key gives one push of some seconds, and takes one bottle. Braking ends the
/// push; the next press goes on with what is left in the bottle.
/// </summary>
public sealed class NitrousPush
{
    /// <summary>How long a bottle lasts, in seconds.</summary>
    public const float Seconds = 3;

    /// <summary>Factor on the engine's power during a push.</summary>
    public const float Power = 2.25f;

    /// <summary>
    /// Speed in metres a second below which a vehicle stands against something. The push waits for it to move, but not longer
    /// than <see cref="Patience"/> seconds.
    /// </summary>
    const float Slow = 1;
    const float Patience = 1;

    bool wasPressed;
    NitrousRefusal hinderedBefore;
    NitrousRefusal refusal;
    float stood;

    /// <summary>Seconds of push that are left in the open bottle.</summary>
    public float Left { get; private set; }

    public bool IsOn { get; private set; }

    /// <summary>Returns why the last press gave no push, and forgets it, so that the player is told only once.</summary>
    public NitrousRefusal TakeRefusal()
    {
        NitrousRefusal taken = refusal;
        refusal = NitrousRefusal.None;
        return taken;
    }

    /// <summary>Runs the push for one frame.</summary>
    /// <param name="isPressed">Whether the player presses the key for nitrous.</param>
    /// <param name="hindrance">What keeps the vehicle from using nitrous now, such as its brakes.</param>
    /// <param name="speed">The vehicle's speed in metres a second.</param>
    /// <param name="bottles">The player's bottles; null if he has none.</param>
    public void Step(
        bool isPressed,
        NitrousRefusal hindrance,
        float speed,
        INitrousBottles? bottles
    )
    {
        // A key that is held at the start signal counts as pressed by it.
        bool starts =
            hinderedBefore == NitrousRefusal.Waiting && hindrance != NitrousRefusal.Waiting;
        if (isPressed && (!wasPressed || starts))
            Press(hindrance, bottles);
        (wasPressed, hinderedBefore) = (isPressed, hindrance);
        if (!IsOn)
            return;
        if (hindrance != NitrousRefusal.None)
            IsOn = false;
        else if (speed < Slow)
        {
            stood += Clock.Delta;
            if (stood > Patience)
                (IsOn, refusal) = (false, NitrousRefusal.Blocked);
        }
        else
        {
            if (Left <= 0)
            {
                bottles!.Use(1);
                Left = Seconds;
            }
            Left -= Clock.Delta;
            IsOn = Left > 0;
        }
    }

    void Press(NitrousRefusal hindrance, INitrousBottles? bottles)
    {
        refusal =
            IsOn ? NitrousRefusal.Running
            : hindrance != NitrousRefusal.None ? hindrance
            : Left <= 0 && bottles is not { Left: > 0 } ? NitrousRefusal.Empty
            : NitrousRefusal.None;
        if (refusal == NitrousRefusal.None)
            (IsOn, stood) = (true, 0);
    }
}
