namespace Vostrane.Game;

/// <summary>
/// The state of a running mission, for the driving screen. Checkpoints, position, laps and derby are groups of values. If one
/// of them doesn't apply to the mission, its <c>Total</c> is 0.
/// </summary>
readonly record struct MissionStatus
{
    /// <summary>Seconds left on the clock; null for missions without one.</summary>
    public int? Seconds { get; init; }
    public (int Passed, int Total) Checkpoints { get; init; }
    public (int Place, int Total) Position { get; init; }
    public (int Current, int Total) Laps { get; init; }

    /// <summary>
    /// Whole metres to the vehicle before the player in a race, or, if he leads, to the one behind him as a negative number;
    /// null if there is none.
    /// </summary>
    public int? Gap { get; init; }
    public (int Place, int Kills, int Running, int Total) Derby { get; init; }

    /// <summary>
    /// The rival that was wrecked last in a derby, and the rival who hit it last; without the second name it was the player.
    /// </summary>
    public (string? Wreck, string? Hitter) LastOut { get; init; }

    /// <summary>
    /// Arrived: number of rivals that have finished the race. Kills: number of vehicles that the player has destroyed.
    /// </summary>
    public int Arrived { get; init; }
    public int Kills { get; init; }

    /// <summary>Remaining hit points of the vehicle as a fraction from 0 to 1.</summary>
    public float Health { get; init; }
    public bool IsWrecked { get; init; }

    /// <summary>
    /// CanReset: whether the player may have his vehicle put back on its wheels. CanRestart: whether he may restart the
    /// mission.
    /// </summary>
    public bool CanReset { get; init; }
    public bool CanRestart { get; init; }
}
