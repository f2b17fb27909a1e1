using Vostrane.Backend;

namespace Vostrane.Game;

/// <summary>Result and rewards of a finished mission. Everything is already paid and saved; screens only show it.</summary>
/// <param name="Number">The mission's number in its level; crawls count from 11.</param>
public sealed record RunResult(MissionKind Kind, int Number)
{
    public bool IsDaily { get; init; }

    /// <summary>
    /// Time in seconds that the player needed for the mission. <see cref="Target"/> is the time to beat for a bonus.
    /// </summary>
    public int Seconds { get; init; }
    public int Target { get; init; }

    /// <summary>Time of the previous best result in seconds; null if there was none.</summary>
    public int? BestBefore { get; init; }
    public bool IsRecord { get; init; }

    /// <summary>The player's place in a race or derby, 1 for the first.</summary>
    public int Place { get; init; }

    /// <summary>
    /// The mishaps that cost the player most in a race that he hasn't won, or in a derby in which he was wrecked, and how many
    /// seconds; null in all other results.
    /// </summary>
    public (Setback What, float Seconds)? LostBy { get; init; }

    /// <summary>The drivers of a race with their times, the quickest first; empty in all other results.</summary>
    public IReadOnlyList<RaceTime> Times { get; init; } = [];

    /// <summary>The player's quickest lap in seconds, if there were laps.</summary>
    public float? BestLap { get; init; }

    /// <summary>Whether the player's vehicle was wrecked before the end of the mission.</summary>
    public bool IsWrecked { get; init; }

    /// <summary>Whether a derby ended because its time was over.</summary>
    public bool IsOutOfTime { get; init; }

    /// <summary>
    /// Kills: number of rivals that the player destroyed. BestRivalKills: in a derby, the most vehicles that any one rival
    /// destroyed.
    /// </summary>
    public int Kills { get; init; }
    public int BestRivalKills { get; init; }

    /// <summary>In a derby, the number of hard blows that the player has landed on rivals, and that he has taken.</summary>
    public int Landed { get; init; }
    public int Taken { get; init; }

    /// <summary>Name of the rival whose blow wrecked the player in a derby; null if nobody did.</summary>
    public string? WreckedBy { get; init; }

    /// <summary>
    /// Points for reaching the end of the mission, or in a race or derby for the place in which the player finished.
    /// </summary>
    public int Reward { get; init; }
    public int TimeBonus { get; init; }

    /// <summary>Points for winning, where <see cref="Reward"/> is the same for each place.</summary>
    public int WinBonus { get; init; }

    /// <summary>Points for taking part in a race or derby to its end, the same for each place.</summary>
    public int StartMoney { get; init; }
    public int KillPoints { get; init; }

    /// <summary>Level that rivals must have at least to be a match for the player's engine, so that they bring rare parts.</summary>
    public int FairLevel { get; init; }

    /// <summary>Percentage of the points that is paid. It is less than 100 if the player has merely repeated the mission.</summary>
    public int PayShare { get; init; } = 100;

    /// <summary>Sum of all points, before the player's income multiplier is applied.</summary>
    public int Points => (Reward + TimeBonus + WinBonus + StartMoney + KillPoints) * PayShare / 100;

    /// <summary>
    /// What the account service is told about the run, so that it pays gold and rare parts; null if it is told nothing.
    /// </summary>
    public FinishedRun? Told { get; init; }

    /// <summary>
    /// The bonus in gold and rare parts that the result screen shows. The account service works out the amounts that it pays
    /// by itself, from <see cref="Told"/>.
    /// </summary>
    public RunBonus Bonus { get; init; }

    /// <summary>Gold that the run would have brought in time, or in first place; 0 if it has brought gold, or could bring none.</summary>
    public int MissedGold =>
        Told is { } run && RunBonus.For(run).Gold == 0
            ? RunBonus.For(run with { Place = 1, Seconds = run.Target }).Gold
            : 0;

    /// <summary>Names of the missions that were unlocked by this one.</summary>
    public string Opened { get; init; } = "";

    /// <summary>Things that the run has brought for the people of the stories.</summary>
    internal (int Track, Favour Favour)[] Brought { get; init; } = [];

    /// <summary>A thing that takes several runs, of which this was one but not the last; null if there is none.</summary>
    internal Favour? Nearer { get; init; }

    public bool IsWon => Place == 1 && !IsWrecked;
}
