namespace Vostrane.Game;

/// <summary>The mission that the day's event consists of.</summary>
public partial class MissionSelectionManager
{
    /// <summary>Today's event with its rewards and its name; null if its level doesn't have it.</summary>
    internal (MissionOffer Offer, string Name)? DailyMission
    {
        get
        {
            if (
                DailyEvent.Current.currentDailyRaceInfo is not { } today
                || allMissionInfos.ElementAtOrDefault(today.dailyMissionLevel - 1) is not { } level
                || level.Of(today.dailyMissionType).ElementAtOrDefault(today.dailyMissionIndex)
                    is not { } info
            )
                return null;
            MissionOffer offer = new(info);
            offer = offer with { Reward = Maths.Round(offer.Reward * MissionResults.DailyFactor) };
            return (offer, $"{GetLevelName(today.dailyMissionLevel)} - {offer.Title}");
        }
    }
}
