using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Rewards of a finished run. All of it is paid and saved already; screens only show it.</summary>
/// <param name="Number">The mission's in its level; crawls count from 11.</param>
public sealed record RunResult(MissionKind Kind, int Number)
{
    public bool IsDaily { get; init; }

    /// <summary>Seconds taken, and those to beat.</summary>
    public int Seconds { get; init; }
    public int Target { get; init; }

    /// <summary>Seconds of the best run before this one; null if there was none.</summary>
    public int? BestBefore { get; init; }
    public bool IsRecord { get; init; }

    /// <summary>The player's place in a race or derby, 1 for the first.</summary>
    public int Place { get; init; }

    /// <summary>The player's vehicle did not get to the end.</summary>
    public bool IsWrecked { get; init; }

    /// <summary>A derby ended because its time was over.</summary>
    public bool IsOutOfTime { get; init; }

    /// <summary>Rivals that the player destroyed.</summary>
    public int Kills { get; init; }

    /// <summary>Points for getting there or for the place.</summary>
    public int Reward { get; init; }
    public int TimeBonus { get; init; }
    public int KillPoints { get; init; }

    /// <summary>Sum of the points, before the player's multiplier.</summary>
    public int Points => Reward + TimeBonus + KillPoints;

    /// <summary>The report to the account.</summary>
    public FinishedRun? Told { get; init; }

    /// <summary>Gold and rare parts, which the account counts twice.</summary>
    public RunBonus Bonus { get; init; }

    /// <summary>Names of the missions that the win has unlocked.</summary>
    public string Opened { get; init; } = "";

    public bool IsWon => Place == 1 && !IsWrecked;
}
