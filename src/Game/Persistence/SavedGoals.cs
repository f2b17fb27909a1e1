namespace Vostrane.Game;

/// <summary>The daily goals as they are saved, and the last day on which they are valid.</summary>
[Serializable]
public sealed class SavedGoals
{
    public List<GameGoal> goals = [];
    public DateTime goalsExpiryTime;

    /// <summary>Removes goals that could not be read.</summary>
    internal void Mend() => (goals ??= []).RemoveAll(static goal => goal == null);
}
