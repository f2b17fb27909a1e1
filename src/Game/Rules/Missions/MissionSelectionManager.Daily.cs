namespace Vostrane.Game;

/// <summary>Finds the mission of the daily event.</summary>
public partial class MissionSelectionManager
{
    /// <summary>Today's event with its rewards, and the name of its mission; null if the level has no such mission.</summary>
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
            MissionOffer offer = new MissionOffer(info).WithLentVehicle(info.targetTime);
            offer = offer with
            {
                Reward = Maths.Round(offer.Reward * MissionResults.DailyFactor),
                UsualReward = offer.Reward,
            };
            return (offer, $"{GetLevelName(today.dailyMissionLevel)} - {offer.Title}");
        }
    }
}
