/*
 * Plays a run that has a shorter limit for monster trucks from its parsed text to its result,
 * beside a crawl without such a limit. The missions are added before the account is opened, and
 * Until steps frames between the stages. The listener on MissionResults.Ended collects the result
 * and is taken off in a finally block, so that it can't hear later tests.
 */
namespace Vostrane.Tests;

/// <summary>Runs against the clock, driven with a monster truck.</summary>
public sealed class MonsterTimeTests() : VehicleTest(25)
{
    /// <summary>
    /// Checks the count before it steps, so a condition that never comes true fails the test after
    /// some 3600 frames instead of hanging it.
    /// </summary>
    static void Until(Func<bool> done)
    {
        for (int frame = 0; !done(); frame++)
        {
            Assert.InRange(frame, 0, 3600);
            Frames(1);
        }
    }

    [Fact]
    public void MonsterTrucksGetLessTimeForTheSameRecord()
    {
        MissionScene.Add(
            SectionText.Parse(
                """
                [run Straight]
                number 1
                time 100
                monster 40
                marker 100 150 0
                check 100 175
                end 100 195
                [crawl Aside]
                number 11
                time 100
                marker 300 100 0
                end 300 130
                """,
                "missions"
            ),
            null
        );
        OpenAccount();
        Mission[] both = [.. GameObject.FindAll<Mission>().OrderBy(m => m.missionIndex)];
        Until(() => both.All(static mission => mission.started));
        Assert.Equal([40, 100], both.Select(static mission => new MissionOffer(mission).TimeLimit));
        List<RunResult> results = [];
        MissionResults.Ended += results.Add;
        try
        {
            MissionController.Current!.Choose(both[0]);
            MissionController.Current.startActiveMission();
            Until(() => both[0].IsUnderWay);
            Assert.Equal(40, both[0].timer);
            Drive(throttle: 1);
            Until(() => results.Count > 0);
        }
        finally
        {
            MissionResults.Ended -= results.Add;
        }
        // After a run of 12 s, 28 s of his 40 are left, but the record below has to say 100 - 12 =
        // 88.
        Assert.InRange(results[0].Seconds, 1, 20);
        Assert.Equal(26, results[0].Target);
        // Another truck of the player's has to beat this time, not what was left of the shorter limit.
        Assert.Equal(100 - results[0].Seconds, both[0].Record.timeLeft);
        Assert.Equal(results[0].Seconds, new MissionOffer(both[0]).BestTime);
    }
}
