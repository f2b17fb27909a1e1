namespace Vostrane.Game;

/// <summary>What "goals.dat" holds: the goals, and the last day on which they count.</summary>
[Serializable]
public sealed class SavedGoals
{
    public List<GameGoal> goals = [];
    public DateTime goalsExpiryTime;
}
