namespace Vostrane.Game;

/// <summary>The day's goals as they are stored, and the last day on which they count.</summary>
[Serializable]
public sealed class SavedGoals
{
    public List<GameGoal> goals = [];
    public DateTime goalsExpiryTime;
}
