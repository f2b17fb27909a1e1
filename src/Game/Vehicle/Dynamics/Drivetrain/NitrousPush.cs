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
    float stood;

    /// <summary>Seconds of push that are left in the open bottle.</summary>
    public float Left { get; private set; }

    public bool IsOn { get; private set; }

    /// <summary>True after a push that ended because the vehicle didn't move; no bottle was taken for it.</summary>
    public bool WasBlocked { get; private set; }

    /// <summary>Runs the push for one frame.</summary>
    /// <param name="isPressed">Whether the player presses the key for nitrous.</param>
    /// <param name="brakes">Whether he brakes.</param>
    /// <param name="speed">The vehicle's speed in metres a second.</param>
    /// <param name="bottles">The player's bottles; null if he has none.</param>
    public void Step(bool isPressed, bool brakes, float speed, INitrousBottles? bottles)
    {
        if (isPressed && !wasPressed && !IsOn)
            (IsOn, WasBlocked, stood) = (Left > 0 || bottles is { Left: > 0 }, false, 0);
        wasPressed = isPressed;
        if (!IsOn)
            return;
        if (brakes)
            IsOn = false;
        else if (speed < Slow)
        {
            stood += Clock.Delta;
            if (stood > Patience)
                (IsOn, WasBlocked) = (false, true);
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
}
