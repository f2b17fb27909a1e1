/*
 * Loads the mission data, splits the offers except crawls by whether they have rivals, and holds
 * each race's pay for the last place against the smallest win among the others.
 */
namespace Vostrane.Tests;

/// <summary>What the game's own missions pay, beside each other.</summary>
public sealed class PayTests : GameFixture
{
    [Fact]
    public void NobodyEarnsMoreByComingLastThanByCompletingAMission()
    {
        MissionSelectionManager missions = Ui.Get<MissionSelectionManager>()!;
        missions.DeserializeMissionInfos();
        ILookup<bool, MissionOffer> offers = Enumerable
            .Range(0, missions.allMissionInfos.Length)
            .SelectMany(level => MissionKind.All.SelectMany(kind => missions.OffersOf(level, kind)))
            .Select(static entry => entry.Offer)
            .Where(static offer => offer.Kind != MissionKind.Crawl)
            .ToLookup(static offer => offer.Kind.HasRivals);
        int least = offers[false].Min(static run => run.PointsForWin);
        // Assert.All passes on an empty sequence, so this must be checked as well. A reward of
        // 1000 with 2 opponents gives the last one 333 and the start money.
        Assert.NotEmpty(offers[true]);
        Assert.All(
            offers[true],
            race =>
                Assert.InRange(
                    race.Reward / (race.Opponents + 1)
                        + MissionOffer.StartMoneyFor(race.Reward, race.Opponents),
                    1,
                    least
                )
        );
    }
}
