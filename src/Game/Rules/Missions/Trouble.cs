namespace Vostrane.Game;

/// <summary>
/// Notices what holds the player up in a mission: a slip off a race's road, from which he doesn't get back by himself, or
/// wheels that spin on soft ground.
/// </summary>
sealed class Trouble
{
    /// <summary>
    /// Distances in metres from the middle of a race's road. Beside: the player drives next to the road, where snow or sand
    /// may be deep. Off: he has left it, and a barrier may keep him from coming back.
    /// </summary>
    const float Beside = 5;
    const float Off = 10;

    /// <summary>
    /// Speeds in metres a second. Slow: soft ground holds a player who is slower than this beside the road. Standing: a
    /// slower one hangs on something, wherever he is.
    /// </summary>
    const float Slow = 5;
    const float Standing = 1;

    /// <summary>Seconds for which a slip must last before the player is offered help.</summary>
    const float Patience = 1.5f;

    /// <summary>Seconds for which rivals consider a slip after it has ended.</summary>
    const float Remembered = 25;

    /// <summary>
    /// Wheels spin if their treads are faster than the vehicle by this many metres a second. Tiring: seconds of that in one
    /// drive from which on the ground has really held the player up.
    /// </summary>
    const float Spinning = 2;
    const float Tiring = 4;

    /// <summary>Whether the player has got going. Before that, he waits on the starting grid.</summary>
    bool hasStarted;

    /// <summary>Seconds that the present slip has lasted.</summary>
    float slipped;

    /// <summary>Seconds for which the wheels have spun while the vehicle hardly moved.</summary>
    float spun;

    double lastSlip = double.NegativeInfinity;

    /// <summary>Whether the player has slipped off a race's road and needs help to get back.</summary>
    public bool HasSlipped => slipped > Patience;

    /// <summary>Whether the player has slipped off the road not long ago.</summary>
    public bool IsRecent => Clock.Time < lastSlip + Remembered;

    /// <summary>Whether soft or slippery ground has held the player up for some time in this drive.</summary>
    public bool WasBogged => spun > Tiring;

    /// <summary>Called in each frame of the mission.</summary>
    /// <param name="aside">Metres between the vehicle and the middle of a race's road; null if the mission is no race.</param>
    /// <param name="speed">The vehicle's speed in metres a second.</param>
    /// <param name="tread">Speed in metres a second of the driven wheels' treads.</param>
    public void Step(float? aside, float speed, float tread)
    {
        hasStarted |= speed > Slow;
        if (speed < Slow && tread > speed + Spinning)
            spun += Clock.Delta;
        bool slips =
            hasStarted
            && aside is { } metres
            && (metres > Off || speed < (metres > Beside ? Slow : Standing));
        slipped = slips ? slipped + Clock.Delta : 0;
        if (HasSlipped)
            lastSlip = Clock.Time;
    }
}
