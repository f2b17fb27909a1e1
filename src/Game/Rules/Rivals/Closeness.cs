namespace Vostrane.Game;

/// <summary>
/// Keeps a race close: a rival that leads the player by too much lifts off the gas until the player is in reach again. How
/// much it may lead at the finish depends on its skill, on the player's truck and on his mishaps.
/// </summary>
sealed class Closeness(SimpleAICarController driver)
{
    /// <summary>
    /// Seconds by which the best rival may lead at the finish. Easy: in the easiest races; it is below 0, because who drives
    /// cleanly wins them. Harder: for each level of skill. Weaker: for each level by which the player's engine is below the
    /// rivals' skill.
    /// </summary>
    const float Easy = -1;
    const float Harder = 0.3f;
    const float Weaker = 1.2f;

    /// <summary>
    /// Seconds of lead for each second that the player has lost by mishaps, and the most that these bring. In the easiest
    /// races they bring less.
    /// </summary>
    const float Slipped = 0.3f;
    const float MostSlipped = 3;
    const float MostSlippedEasy = 1.5f;

    /// <summary>The longest lead at the finish in seconds, and how much more a rival may lead at the start.</summary>
    const float Longest = 5;
    const float Earlier = 3;

    /// <summary>Seconds between the leads of two rivals. Without them, all would drive in one group that nobody can pass.</summary>
    const float Apart = 1.2f;

    /// <summary>Seconds in which a rival that leads by too much lets the player catch up.</summary>
    const float Patience = 8;

    /// <summary>
    /// Least speed of a rival that waits, as a fraction of the player's own pace. Seen: up to Sight metres away, where he
    /// would notice it. Unseen: farther away.
    /// </summary>
    const float Sight = 60;
    const float Seen = 0.9f;
    const float Unseen = 0.6f;

    /// <summary>Least speed in km/h: slower rivals would get stuck on slopes and in mud.</summary>
    const float Slowest = 16;

    /// <summary>Returns the speed in km/h at which the rival drives, if it could drive at <c>able</c> km/h.</summary>
    public float Limit(float able)
    {
        if (
            driver.tracker.Living() is not { Lead: > 0, manager: { } race } tracker
            || driver.aiCarCol.Living()?.currentRace.Living()
                is not { Trouble.HasStarted: true } mission
        )
            return able;
        float pace = race.PlayerPace / 3.6f;
        float most = LeadAtFinish(tracker, race, mission) + Earlier * (1 - tracker.PartDone);
        float wanted = 3.6f * (pace + (most * pace - tracker.Lead) / Patience);
        float least = race.PlayerPace * (tracker.actualPlayerDistance > Sight ? Unseen : Seen);
        return MathF.Min(able, MathF.Max(wanted, MathF.Max(least, Slowest)));
    }

    /// <summary>Seconds by which this rival may lead the player at the finish.</summary>
    static float LeadAtFinish(CarTracker tracker, RaceManager race, Mission mission)
    {
        int skill = tracker.aiLevel;
        float best = skill == 0 ? Easy : Harder * skill;
        best += Weaker * MathF.Max(skill - race.playerEngineLevel, 0);
        best += MathF.Min(
            Slipped * mission.Trouble.Lost,
            skill == 0 ? MostSlippedEasy : MostSlipped
        );
        return MathF.Min(best, Longest) - Apart * race.RankOf(tracker);
    }
}
