namespace Vostrane.Game;

/// <summary>
/// Keeps a race close: each rival aims to be some seconds before or behind the player. This aim drifts, so that the rivals
/// change places with each other and with him. To get there, a rival drives a little slower or faster than the player would
/// at the same place, which nobody can see.
/// </summary>
sealed class Closeness(SimpleAICarController driver)
{
    /// <summary>
    /// Seconds by which the best rival may lead at the finish. Easy: in the easiest races, whose polite rivals arrive a little
    /// later than that, so that who drives cleanly mostly wins. Harder: for each level of skill. Weaker: for each level by
    /// which the player's engine is below the rivals' skill. Stronger: the same for each level above it; they follow him at a
    /// longer distance then.
    /// </summary>
    const float Easy = -0.6f;
    const float Harder = 0.5f;
    const float Weaker = 1.2f;
    const float Stronger = 0.8f;

    /// <summary>Seconds of lead for each second that the player has lost by mishaps, and the most that these bring.</summary>
    const float Slipped = 0.3f;
    const float MostSlipped = 3;

    /// <summary>
    /// The same limit in the easiest races. The last rival still arrives behind a beginner then, who has many mishaps.
    /// </summary>
    const float MostSlippedEasy = 1.6f;

    /// <summary>The longest lead at the finish in seconds, and how much more a rival may lead at the start.</summary>
    const float Longest = 5;
    const float Earlier = 3;

    /// <summary>
    /// Seconds between the aims of two rivals, and how much they grow with each kilometre of the race. Without them, all would
    /// drive in one group that nobody can pass; and if everybody finished a long race within three seconds, they would seem to
    /// have waited.
    /// </summary>
    const float Apart = 1.2f;
    const float ApartByLength = 0.9f;

    /// <summary>The most seconds by which a rival wants to be behind: farther back, the player would feel alone.</summary>
    const float Farthest = -9;

    /// <summary>Seconds by which a rival's aim drifts to and fro, and the shortest and longest time that this takes.</summary>
    const float Drift = 1.2f;
    const float Quickest = 25;
    const float Slowest = 45;

    /// <summary>
    /// Speed of a rival as a fraction of what the player would drive, at most. For each second away from his aim it changes by
    /// Change.
    /// </summary>
    const float Most = 1.12f;
    const float Change = 0.08f;

    /// <summary>
    /// The least such fraction for a rival ahead of the player. The best rival hardly slows down, so that who has made mistakes
    /// passes the others, but doesn't win; LeastByRank is how much lower it is for each rank after him.
    /// </summary>
    const float Least = 0.95f;
    const float LeastByRank = 0.04f;

    /// <summary>
    /// In the easiest races, a rival that leads by more than Unseen seconds is out of sight. He may be that much slower then,
    /// so that somebody who has made a mistake soon sees the others again.
    /// </summary>
    const float Unseen = 6;
    const float LeastUnseen = 0.88f;
    const float LeastUnseenByRank = 0.09f;

    /// <summary>Least speed in km/h: slower rivals would get stuck on slopes and in mud.</summary>
    const float Crawling = 13;

    readonly float swing = Chance.Game.Range(Quickest, Slowest);
    readonly float begins = Chance.Game.Range(0, MathF.Tau);

    /// <summary>
    /// How much farther behind his aim this rival stays today, in parts of the distance between two rivals: else they would
    /// finish like on a string.
    /// </summary>
    readonly float uneven = Chance.Game.Range(-0.1f, 0.9f);

    /// <summary>
    /// Factor, from 1, by which engine and tyres are better while the rival has to catch up; null as long as the player hasn't
    /// got going.
    /// </summary>
    public float? Help { get; private set; }

    /// <summary>The speed in km/h that the rival aims for; its engine must allow it.</summary>
    public float Wanted { get; private set; }

    /// <summary>Returns the speed in km/h at which the rival drives, if it could drive at <c>able</c> km/h.</summary>
    public float Limit(float able)
    {
        Help = null;
        Wanted = 0;
        if (
            driver.tracker.Living() is not { place: 0, manager: { } race } tracker
            || driver.aiCarCol.Living()?.currentRace.Living()
                is not { Trouble.HasStarted: true } mission
        )
            return able;
        float lead = 3.6f * tracker.Lead / MathF.Max(race.PlayerPace, Crawling);
        int rank = race.RankOf(tracker);
        float least =
            tracker.aiLevel == 0 && lead > Unseen
                ? LeastUnseen - LeastUnseenByRank * rank
                : Least - LeastByRank * rank;
        float part = Math.Clamp(1 + Change * (Aim(tracker, race, mission) - lead), least, Most);
        Help = MathF.Max(part, 1);
        Wanted = MathF.Max(part * race.Form.Where(able), Crawling);
        return MathF.Min(able, Wanted);
    }

    /// <summary>Seconds by which this rival wants to lead the player now; below 0 it wants to be behind him.</summary>
    float Aim(CarTracker tracker, RaceManager race, Mission mission)
    {
        float ahead = LeadAtFinish(tracker, race, mission) + Earlier * (1 - tracker.PartDone);
        float drift = MathF.Sin((float)(Clock.Time / swing * MathF.Tau) + begins);
        // The aim settles towards the finish, where the skill decides.
        return MathF.Max(ahead + Drift * drift * (1 - tracker.PartDone), Farthest);
    }

    /// <summary>Seconds by which this rival may lead the player at the finish.</summary>
    float LeadAtFinish(CarTracker tracker, RaceManager race, Mission mission)
    {
        int skill = tracker.aiLevel;
        float weaker = skill - race.playerEngineLevel;
        float best = skill == 0 ? Easy : Harder * skill;
        best += weaker * (weaker > 0 ? Weaker : Stronger);
        best += MathF.Min(
            Slipped * mission.Trouble.Lost,
            skill == 0 ? MostSlippedEasy : MostSlipped
        );
        float apart = Apart + ApartByLength * tracker.RaceLength / 1000;
        return MathF.Min(best, Longest) - apart * (race.RankOf(tracker) + uneven);
    }
}
