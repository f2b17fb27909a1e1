namespace Vostrane.Tests;

/// <summary>Missions that belong to a story: when they are offered, and what the account's items do to their track.</summary>
public sealed class StoryTests : GameFixture
{
    static SpecialMission Add()
    {
        SectionText text = SectionText.Parse(
            """
            [story-crawl Hill]
            number 2
            track 1
            id 2
            stage 4
            time 170
            who Marta
            marker 10 20 90
            person 10 25 0
            check 30 20
            end 50 20
            """,
            "missions"
        );
        MissionScene.Add(text, null);
        Assert.Empty(text.Problems);
        return GameObject.FindFirst<SpecialMission>(true)!;
    }

    [Fact]
    public void WhoIsUnknownInTheStandsMustFirstShowHimself()
    {
        SectionText text = SectionText.Parse(
            """
            [race Round]
            number 1
            rivals 2
            marker 10 20 90
            check 30 20
            end 50 20

            [story-run Show]
            number 6
            track 2
            id 6
            stage 8
            podiums 1
            who Bruno
            marker 90 20 90
            check 110 20
            end 150 20
            """,
            "missions"
        );
        ModelTemplates.Install();
        MissionScene.Add(text, null);
        Assert.Empty(text.Problems);
        SpecialMissionManager.Reach(2, 7);
        Hands.Frame();
        Mission race = MissionController.Current!.missionslist[0];
        SpecialMission show = GameObject.FindFirst<SpecialMission>(true)!;
        SpecialMissionManager.Offered = show;

        // The last of three has beaten nobody.
        NativeManager.playerData3.Progress.KeepPlace(race.missionName, 3);
        Ui.Story.Listen();
        Hands.Frame();
        Assert.Null(Hands.Find(Labels.T("StoryStart")));
        Assert.True(Hands.Reads($"{Labels.Count("StoryPodiums", 1)} {Labels.T("DoneOf", 0, 1)}"));
        Hands.Press(Key.Escape);

        NativeManager.playerData3.Progress.KeepPlace(race.missionName, 2);
        Ui.Story.Listen();
        Hands.Frame();
        Assert.NotNull(Hands.Find(Labels.T("StoryStart")));
    }

    [Fact]
    public void AStoryStandsInItsOwnListAndIsReadWithItsStage()
    {
        SpecialMission mission = Add();
        Assert.Equal(
            (1, 2, 4, 170, MissionKind.Crawl),
            (
                mission.thisSpecialMissionTrack,
                mission.thisSpecialMissionId,
                mission.thisSpecialMissionCompletionToSet,
                mission.timeLimit,
                mission.Kind
            )
        );
        Assert.Equal("Special1Stage2", mission.backendId);
        MissionSelectionManager offers = Ui.Get<MissionSelectionManager>()!;
        offers.FindMissions();
        Assert.Empty(offers.missions);
    }

    /// <summary>The pictures show the models in their factory paint.</summary>
    [Theory]
    [InlineData("Derp", "Project0")]
    [InlineData("Rocky", "Project1")]
    [InlineData("Timmy", "Project2")]
    public void AStorysTrucksArePaintedAsInTheirPicture(string lent, string earned)
    {
        foreach (string name in (string[])[lent, earned])
        {
            VehiclePreset build = SpecialMissionManager.ReadBuild(name)!;
            VehiclePreset shown = new(build.modelId, true, 0);
            Assert.Equal(
                (FactoryPaint.Of(shown), shown.secColor),
                (FactoryPaint.Of(build), build.secColor)
            );
        }
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    [InlineData(3, true)]
    [InlineData(4, false)]
    public void ItIsOfferedAtItsStageAndTheNextByWhoWaitsThere(int stage, bool offered)
    {
        ModelTemplates.Install();
        SpecialMission mission = Add();
        SpecialMissionManager.Reach(1, stage);
        mission.started = true;
        mission.RefreshAvailability();
        Assert.Equal(offered, mission.Object.ActiveInHierarchy);
        GameObject? person = mission.Object.Parent!.Find("Marta");
        Assert.Equal(offered, person is { ActiveInHierarchy: true });
        if (offered)
            Assert.Equal(new Vector3(10, 0, 25), person!.Position);
    }
}
