namespace Vostrane.Game;

/// <summary>The list of the day's goals. It is brought up to date whenever it opens.</summary>
public sealed class GoalManager : BaseComponent
{
    /// <summary>The rows that there are so far.</summary>
    List<GoalListing> Listings = [];

    protected override void OnEnabled()
    {
        List<GameGoal> goals = GameStateManager.Instance.savedGoals.goals;
        while (Listings.Count < goals.Count)
            Listings.Add(GoalListing.Make(Object));
        for (int i = 0; i < Listings.Count; i++)
        {
            Listings[i].Object.Active = i < goals.Count;
            if (i < goals.Count)
                Listings[i].InitGoal(goals[i]);
        }
    }
}
