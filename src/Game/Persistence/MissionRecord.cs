namespace Vostrane.Game;

/// <summary>The player's best in one mission. It is stored with these fields; all zero means never won.</summary>
[Serializable]
public struct MissionRecord
{
    /// <summary>The mission was won, and <see cref="timeLeft"/> counts.</summary>
    public bool isDone;

    /// <summary>Seconds left on the clock at the best win.</summary>
    public int timeLeft;

    /// <summary>The mission can be won only once, and was.</summary>
    public bool isSpent;

    /// <summary>Best place in the race, 1 to 3; 0 if it was never driven.</summary>
    public int topPlace;
}
