namespace Vostrane.Game;

/// <summary>The mission that the day's event consists of.</summary>
public partial class MissionSelectionManager
{
    /// <summary>What the screen of the day's event says of it.</summary>
    internal MissionPanel? Daily { get; set; }

    public void SetupDailyMissionInfo()
    {
        if (
            GameStateManager.Instance.currentDailyRaceInfo is not { } today
            || OfferOf(today) is not { } offer
        )
            return;
        string level = GetLevelName(today.dailyMissionLevel);
        if (today.dailyMissionType == Runs)
            Daily?.ShowRun(offer, $"{level} - {NameOfRun(offer)}", "-:--");
        else
            Daily?.ShowRace(offer, $"{level} - {NameOf(offer)}");
    }

    /// <summary>An event's mission with what it pays on its day; null if its level doesn't have it.</summary>
    MissionOffer? OfferOf(DailyRaceInfoShort daily)
    {
        foreach (
            (int place, MissionOffer offer) in OffersOf(
                    daily.dailyMissionLevel - 1,
                    daily.dailyMissionType
                )
                .Concat(OffersOf(daily.dailyMissionLevel - 1, Crawls))
        )
            if (place == daily.dailyMissionIndex)
                return offer with { Reward = Maths.Round(offer.Reward * Mission.DailyFactor) };
        return null;
    }

    public void PreselectDailyRace()
    {
        if (GameStateManager.Instance.currentDailyRaceInfo is { } today)
            PreselectMissionAndLoadLevel(
                today.dailyMissionLevel,
                today.dailyMissionType,
                today.dailyMissionIndex
            );
    }
}
