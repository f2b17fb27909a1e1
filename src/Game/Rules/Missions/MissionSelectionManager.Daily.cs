namespace Vostrane.Game;

/// <summary>The mission that the day's event consists of.</summary>
public partial class MissionSelectionManager
{
    /// <summary>Today's, with its name; null if its level doesn't have it.</summary>
    internal (MissionOffer Offer, string Name)? DailyMission
    {
        get
        {
            if (
                DailyEvent.Current.currentDailyRaceInfo is not { } today
                || OfferOf(today) is not { } offer
            )
                return null;
            string name = today.dailyMissionType == Runs ? NameOfRun(offer) : NameOf(offer);
            return (offer, $"{GetLevelName(today.dailyMissionLevel)} - {name}");
        }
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
                return offer with
                {
                    Reward = Maths.Round(offer.Reward * MissionResults.DailyFactor),
                };
        return null;
    }
}
