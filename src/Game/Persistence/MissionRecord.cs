namespace Vostrane.Game;

/// <summary>The player's best result in one mission. Saves store exactly these fields; all are zero if it was never won.</summary>
[Serializable]
public struct MissionRecord
{
    /// <summary>Whether the mission was won, so that <see cref="timeLeft"/> is valid.</summary>
    public bool isDone;

    /// <summary>Seconds left on the clock at the best win.</summary>
    public int timeLeft;

    /// <summary>True if the mission can be won only once, and has been won.</summary>
    public bool isSpent;

    /// <summary>Best place in the race, 1 to 3; 0 if the player never reached one of these.</summary>
    public int topPlace;
}
