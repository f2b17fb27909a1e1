/*
 * Plays story missions through the game's managers and screens to check when a mission is offered,
 * which drives bring the things a person asks for, and where the buttons lead. The tests work on
 * shared static state: SpecialMissionManager holds the stage of a track and the offered mission,
 * and the player's Progress holds kept times and places. The order of Reach, KeepTime, KeepPlace
 * and Favour.Note therefore matters. Add builds one small mission from text, while other tests use
 * the game's own stories. Tests of screens act first, then run frames with Hands.Frame, and only
 * then look at what is shown.
 */
namespace Vostrane.Tests;

/// <summary>Missions that belong to a story: when they are offered, and what the account's items do to their track.</summary>
public sealed class StoryTests : GameFixture
{
    /// <summary>
    /// Builds a crawl of track 1 that is open at stage 2 and leads to stage 4. Several tests assert
    /// these numbers and the person's place, so a change in the text must be followed there.
    /// </summary>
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
            who Marta Serious Glad
            marker 10 20 90
            person 10 25 0
            check 30 20
            end 50 20
            """,
            "missions"
        );
        MissionScene.Add(text, null);
        // Looked at once the scene is built, so a mistake in the text above shows here and not as
        // a puzzling failure in the calling test.
        Assert.Empty(text.Problems);
        // The search passes true to include inactive objects, since a mission that isn't on offer
        // is inactive.
        return GameObject.FindFirst<SpecialMission>(true)!;
    }

    /// <summary>
    /// Follows two letters, one brought by a finished drive and one only by beating somebody, from
    /// the request to the button that starts the mission. The pairs of booleans below keep the
    /// order of the mission's own favours: first the letter from Tundra_LakeSprint, then the one
    /// from Desert_CanyonRoad.
    /// </summary>
    [Fact]
    public void ACharacterWaitsForWhatThePlayerWinsElsewhere()
    {
        ModelTemplates.Install();
        SpecialMission letter = Add();
        (letter.thisSpecialMissionId, letter.thisSpecialMissionCompletionToSet) = (8, 10);
        PlayerProgress progress = NativeManager.playerData3.Progress;
        // Kept before the stage is reached. It must not bring the letter now, but the last
        // assertion of this test relies on it.
        progress.KeepTime("Desert_CanyonRoad", 5);
        SpecialMissionManager.Reach(1, 2);
        SpecialMissionManager.Offered = letter;
        Favour[] wanted =
        [
            .. letter.Favours.Where(static one =>
                one.Thing is "LetterFisherman" or "LetterWellDigger"
            ),
        ];

        // What he drove before he was asked brings nothing, and the last of four has beaten nobody.
        Assert.Equal([false, false], wanted.Select(static one => one.IsDone));
        // Place 0 is enough for the letter that only needs the drive, whereas place 4 in the
        // sprint leaves the other one open.
        Favour.Note("Desert_CanyonRoad", 0);
        Favour.Note("Tundra_LakeSprint", 4);
        Assert.Equal([false, true], wanted.Select(static one => one.IsDone));
        // Letters ride along through the whole story: one that has arrived isn't asked for again.
        SpecialMissionManager.Reach(1, 8);
        Assert.Equal([false, true], wanted.Select(static one => one.IsDone));
        // Brings all the rest, so that one letter alone keeps the start button away in the next
        // check.
        foreach (Favour other in letter.Favours.Except(wanted))
            Favour.Note(other.Next, 1);
        Ui.Story.Listen();
        Hands.Frame();
        Assert.Null(Hands.Find(Labels.T("StoryStart")));
        // What is missing leads to the list of missions, and that back to the paused drive.
        Hands.Click(Hands.Find(FavourList.Tell(wanted[0]))!);
        Assert.Equal(
            (UIManager.MenusEnum.MainMenuMissionSelect, 0),
            ((UIManager.MenusEnum)Ui.currentMenu, Clock.TimeScale)
        );
        // The first Escape only leaves the list for the pause menu; the second one lets time run
        // again.
        Hands.Press(Key.Escape);
        Assert.Equal(UIManager.MenusEnum.PauseMenu, (UIManager.MenusEnum)Ui.currentMenu);
        Hands.Press(Key.Escape);
        Assert.Equal(1, Clock.TimeScale);

        // Third of four has beaten somebody, so the last missing letter arrives and the start
        // button can appear.
        Favour.Note("Tundra_LakeSprint", 3);
        Ui.Story.Listen();
        Hands.Frame();
        Assert.NotNull(Hands.Find(Labels.T("StoryStart")));
        // In saves from before such were noted, earlier drives still count.
        progress.errands = null;
        // Without errands the result comes from Progress. Desert_CanyonRoad was kept there by
        // KeepTime at the start and counts, but the sprint was only noted through Favour.Note, so
        // its letter is missing again.
        Assert.Equal([false, true], wanted.Select(static one => one.IsDone));
    }

    /// <summary>Nobody needs to repeat what he has done before he was asked for it.</summary>
    [Fact]
    public void WhatWasDoneBeforeCounts()
    {
        // Number of the story's track, as Reach and Favour.Of expect it.
        const int Ines = 0;
        LevelList.Register();
        PlayerProgress progress = NativeManager.playerData3.Progress;
        // Three places are kept before the stage is reached, yet only two things are counted
        // below. The letters in the first test behave differently: there an earlier drive brings
        // nothing.
        progress.KeepPlace("Desert_HighwaySprint", 2);
        progress.KeepPlace("Desert_CanyonRace", 1);
        progress.KeepPlace("Desert_DuneRace", 4);
        SpecialMissionManager.Reach(Ines, 6);
        Assert.Equal(
            [("FavourMirrors", 2), ("FavourSheepskin", 0)],
            Favour.Of(Ines, 6).Select(static one => (one.Thing, one.Done))
        );
    }

    /// <summary>Who has brought all, and then drives something else, is still led to the person who waits for him.</summary>
    [Fact]
    public void WhoeverHasBroughtAllIsExpectedElsewhere()
    {
        const int Bruno = 2;
        LevelList.Register();
        SpecialMissionManager.Reach(Bruno, 6);
        // Reaching the stage isn't enough; nobody is named while things are still missing.
        Assert.Null(SpecialMissionManager.ReadyElsewhere);
        foreach (Favour favour in Favour.Of(Bruno, 6))
        {
            string mission = favour.Next;
            // Both a time and a place are kept, so the favour is met whether it asks for a
            // finished drive or for a rival beaten. Place 3 suffices for the latter.
            NativeManager.playerData3.Progress.KeepTime(mission, 5);
            NativeManager.playerData3.Progress.KeepPlace(mission, 3);
        }
        Assert.Equal(Bruno, SpecialMissionManager.ReadyElsewhere);
    }

    /// <summary>Each thing that is missing leads to the next mission that brings it, and at last a button to who waits for it all.</summary>
    [Fact]
    public void AResultLeadsToWhatAStoryNeedsAndToThePersonInAnotherLevel()
    {
        const int Bruno = 2;
        ModelTemplates.Install();
        LevelList.Register();
        SpecialMissionManager.Reach(Bruno, 6);
        MissionSelectionManager missions = Ui.Get<MissionSelectionManager>()!;
        // The list is filled and marked as initialised by hand, before the first click on a result
        // has to pick a mission from it.
        missions.DeserializeMissionInfos();
        missions.inited = true;
        // Read once and kept, because the same favours are compared at the end with those of the
        // mission offered in the other level.
        Favour[] wanted = Favour.Of(Bruno, 6);
        foreach (Favour favour in wanted)
        {
            // The result is shown anew in each pass, as the click before has led away from it to
            // the list of missions.
            ShowResult();
            Hands.Click(Hands.Find(FavourList.Tell(favour))!);
            MissionOffer picked = missions.Picked.Offer;
            Assert.Equal((favour.Level.Number, favour.Kind), (picked.Level, picked.Kind));
            // Records the picked mission by its name instead of driving it. One such drive must
            // complete the favour, or its button would return and the visit below would not be
            // offered.
            NativeManager.playerData3.Progress.KeepTime(picked.Name, 5);
            NativeManager.playerData3.Progress.KeepPlace(picked.Name, 2);
            Assert.True(favour.IsDone);
        }

        ShowResult();
        Hands.Click(Hands.Find(Labels.T("StoryVisit", "Bruno", "Arena"))!);
        // Loading takes a varying number of frames. The limit of 1800 ends a load that never
        // arrives, and the assertions below then fail.
        for (int i = 0; i < 1800 && Ui.currentMenu != (int)UIManager.MenusEnum.InGameUI; i++)
            Hands.Frame();
        for (int i = 0; i < 60; i++)
            Hands.Frame();
        Assert.Equal(wanted, SpecialMissionManager.Offered!.Favours);
        // The player must be put down near the speaker, but not on top of him: at least 2 and at
        // most 9 units away.
        Assert.InRange(
            Vector3.Distance(
                SpecialMissionManager.Offered.Speaker!.Value,
                PlayerVehicle.Object!.Position
            ),
            2,
            9
        );

        // Shows a won run that brought the first favour, whatever the loop has reached, and waits
        // 60 frames so that the buttons can be found.
        void ShowResult()
        {
            Ui.ScreenOf<WinScreen>(UIManager.MenusEnum.WinMenu)
                .Show(new(MissionKind.Run, 1) { Reward = 900, Brought = [(Bruno, wanted[0])] });
            Ui.ShowMenuEnum(UIManager.MenusEnum.WinMenu);
            for (int i = 0; i < 60; i++)
                Hands.Frame();
        }
    }

    /// <summary>Bruno's derby brings his truck, and the last show, to which the player may come once, no second one.</summary>
    [Fact]
    public void TheTruckIsThePlayersBeforeTheLastShow()
    {
        ModelTemplates.Install();
        LevelList.Register();
        SpecialMissionManager.Reach(2, 0);
        SpecialMissionManager.Reach(2, 8);
        // The project vehicle must be in the garage before the derby, since winning it is what
        // turns the project into an owned truck.
        GarageManager.Instance.AddProjectVehicleToGarage(
            SpecialMissionManager.ProjectOf(2)!,
            "Special2FinalUnlock",
            2
        );
        Ui.Story.Visit(2);
        for (int i = 0; i < 1800 && Ui.currentMenu != (int)UIManager.MenusEnum.InGameUI; i++)
            Hands.Frame();
        for (int i = 0; i < 120; i++)
            Hands.Frame();
        SpecialMission derby = SpecialMissionManager.Offered!;
        Assert.Equal(8, derby.thisSpecialMissionId);
        while (!derby.IsReady)
            Hands.Frame();
        Ui.Story.Begin();
        // Holds the throttle until the start is released. The first 100 frames run regardless, so
        // a waitToStart that is not yet set can't end the loop early, and Driver isn't read during
        // them.
        for (int i = 0; i < 2400 && (i < 100 || PlayerVehicle.Driver!.waitToStart); i++)
            Hands.Frame(static () => Input.SetKey(Key.W, true));
        Hands.Frame(static () => Input.SetKey(Key.W, false));
        for (int i = 0; i < 200; i++)
            Hands.Frame();
        // Takes 60 points at a time with 45 frames between, so the game can react to each hit. Ten
        // hits remove up to 600 points, and the loop goes on to the next rival as soon as one is
        // dead.
        foreach (SimpleAICarController rival in GameObject.FindAll<SimpleAICarController>(false))
            for (int k = 0; k < 10; k++)
            {
                rival.ModHp(-60);
                for (int i = 0; i < 45; i++)
                    Hands.Frame();
                if (rival.deadCar)
                    break;
            }
        // The stage changes some frames after the last rival is out, so it is awaited and not read
        // at once.
        for (int i = 0; i < 900 && SpecialMissionManager.StageOf(2) < 10; i++)
            Hands.Frame();
        Assert.Equal(10, SpecialMissionManager.StageOf(2));
        for (int i = 0; i < 120; i++)
            Hands.Frame();
        Assert.True(Hands.Reads(Labels.T("StoryPrize", "LIL TIMMY")));
        Assert.True(SpecialMissionManager.Next!.IsLastShow);
        // Counted before getting in, so that the truck is seen to be added exactly once, here and
        // again after the last show.
        int owned = GarageManager.Instance.garageData.ownedVehicles!.Count;
        Ui.Story.GetIn();
        for (int i = 0; i < 300; i++)
            Hands.Frame();
        Assert.Equal(owned + 1, GarageManager.Instance.garageData.ownedVehicles!.Count);
        Assert.Equal(25, PlayerVehicle.Current!.vehiclePreset!.modelId);
        Ui.Story.Visit(2);
        for (int i = 0; i < 120; i++)
            Hands.Frame();
        SpecialMission lap = SpecialMissionManager.Offered!;
        Assert.True(lap.IsLastShow && lap.IsReady);
        Ui.Story.Begin();
        for (int i = 0; i < 2400 && (i < 100 || PlayerVehicle.Driver!.waitToStart); i++)
            Hands.Frame(static () => Input.SetKey(Key.W, true));
        Hands.Frame(static () => Input.SetKey(Key.W, false));
        for (int i = 0; i < 100; i++)
            Hands.Frame();
        // Ends the lap directly with a time of its own; the test is about what follows the win and
        // not about the driving.
        lap.EndMission(50);
        for (int i = 0; i < 900; i++)
            Hands.Frame();
        Assert.True(Hands.Reads(TextManager.GetText("Special2Stage9_win")));
        // With the last show won, the story has nothing more to offer and no second truck is
        // given.
        Assert.Null(SpecialMissionManager.Next);
        Assert.Equal(owned + 1, GarageManager.Instance.garageData.ownedVehicles!.Count);
        Assert.Empty(GarageManager.Instance.garageData.ownedProjects!);
    }

    /// <summary>Nobody should be sent for something that no level has, and each series must lead on from mission to mission.</summary>
    [Fact]
    public void EverySeriesCanBeFinished()
    {
        for (int track = 0; track < SpecialMissionManager.vehicleIds.Length; track++)
        {
            // The first character of the level's entry is dropped to get the name of its folder.
            string folder = SpecialMissionManager.levels[track][1..];
            MissionScene.Add(
                SectionText.Read(Resources.FileOf($"Levels/{folder}/missions", ".txt")!, folder),
                null
            );
            // Missions added in earlier passes can still be found, hence the filter by track.
            // Sorting by id gives the chain below its order.
            SpecialMission[] series =
            [
                .. GameObject
                    .FindAll<SpecialMission>(true)
                    .Where(mission => mission.thisSpecialMissionTrack == track)
                    // The player has the truck by then.
                    .Where(static mission => !mission.IsLastShow)
                    .OrderBy(static mission => mission.thisSpecialMissionId),
            ];
            // Shifted by one, each completion must equal the id of the next mission. Ids 0 and 4
            // with completions 4 and 10 give 0, 4, 10 against 0, 4 and ProjectSteps, which match
            // only if ProjectSteps is 10. A gap or a double id breaks the match.
            Assert.Equal(
                [0, .. series.Select(static mission => mission.thisSpecialMissionCompletionToSet)],
                [
                    .. series.Select(static mission => mission.thisSpecialMissionId),
                    GarageManager.ProjectSteps,
                ]
            );
            foreach (SpecialMission mission in series)
            foreach (bool asks in (bool[])[true, false])
                Assert.NotNull(Resources.FileOf(mission.PortraitOf(asks), ".webp"));
            foreach (Favour favour in series.SelectMany(static mission => mission.Favours))
            {
                Assert.NotNull(Resources.FileOf($"Interface/{favour.Look}", ".webp"));
                Assert.NotNull(Resources.FileOf($"Props/{favour.Look}", ".glb"));
                // A label that comes back as its own key counts as missing.
                Assert.NotEqual($"{favour.Thing}Given", Labels.T($"{favour.Thing}Given"));
                // The level must hold at least as many missions of the wanted kind as the favour
                // asks for, or it could never be completed.
                Assert.InRange(
                    MissionSelectionManager
                        .ReadLevel(favour.Level)
                        .All.Count(mission => mission.Kind == favour.Kind),
                    favour.Number,
                    int.MaxValue
                );
            }
        }
    }

    /// <summary>
    /// Checks that the header and numbers of the text arrive in the mission, and that the ordinary
    /// list of offers leaves a story mission out.
    /// </summary>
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
        // Made of the track and the id, here 1 and 2.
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
            // A fresh preset of the same model stands for the factory look, against which the
            // build's colours are compared.
            VehiclePreset shown = new(build.modelId, true, 0);
            Assert.Equal(
                (FactoryPaint.Of(shown), shown.secColor),
                (FactoryPaint.Of(build), build.secColor)
            );
        }
    }

    /// <summary>
    /// The mission has id 2 and leads to 4, so it is open at 2, stays open at 3 until it has been
    /// driven, and is closed at 1 and 4.
    /// </summary>
    [Theory]
    [InlineData(1, false, false)]
    [InlineData(2, false, true)]
    [InlineData(3, false, true)]
    [InlineData(3, true, false)]
    [InlineData(4, false, false)]
    public void ItIsOfferedAtItsStageAndUntilDrivenAtTheNextByWhoWaitsThere(
        int stage,
        bool driven,
        bool offered
    )
    {
        ModelTemplates.Install();
        SpecialMission mission = Add();
        SpecialMissionManager.Reach(1, stage);
        if (driven)
            NativeManager.playerData3.Progress.KeepTime(mission.missionName, 5);
        // Set by hand so that the refresh can be called directly, without frames having to pass
        // first.
        mission.started = true;
        mission.RefreshAvailability();
        Assert.Equal(offered, mission.Object.ActiveInHierarchy);
        GameObject? person = mission.Object.Parent!.Find("Marta");
        // A person who is absent and one who is inactive both count as not waiting.
        Assert.Equal(offered, person is { ActiveInHierarchy: true });
        // The person's line reads 10 25 0: the first number becomes x and the second z.
        if (offered)
            Assert.Equal(new Vector3(10, 0, 25), person!.Position);
    }
}
