using System.Diagnostics;
using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

/// <summary>From the choice of a mission to its reward, as a player goes.</summary>
public sealed class MissionRoadTests : GameFixture
{
    readonly MissionSelectionManager missions;

    public MissionRoadTests()
    {
        ModelTemplates.Install();
        LevelList.Register();
        missions = Ui.Get<MissionSelectionManager>()!;
        missions.DeserializeMissionInfos();
    }

    static MissionController Control => MissionController.Current!;

    MenusEnum Menu => (MenusEnum)Ui.currentMenu;

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    static void Until(Func<bool> done)
    {
        // Levels are read beside the game, however many frames that takes.
        for (Stopwatch time = Stopwatch.StartNew(); !done(); )
        {
            Assert.InRange(time.Elapsed.TotalSeconds, 0, 30);
            Hands.Frame();
        }
    }

    static MissionRecord RecordOf(string mission) =>
        NativeManager.playerData3.Progress.Of(PlayerProgress.KeyOf("Forest", mission));

    Mission Running()
    {
        Until(static () => MissionController.Current is { restrictMissionStarts: true });
        return Control.activatedMission!;
    }

    [Fact]
    public void AChosenMissionStartsInItsLevelPaysOnceAndCanBeTriedAgain()
    {
        MoneyManager wallet = MoneyManager.Instance!;
        NativeManager.playerData.score = 0;
        Ui.MissionStart.GoTo(1, 0, 0);
        Assert.Equal(MenusEnum.LoadingPanel, Menu);
        Mission run = Running();
        Assert.Equal(1, run.missionIndex);
        Until(() => Menu == MenusEnum.InGameUI);
        string limit = MissionSelectionManager.Minutes(run.timeLimit);
        Until(() => Hands.Reads(limit));
        // Another language makes the screen anew, and the mission is still on it.
        string[] counts = [limit, $"0/{run.Checkpoints.Length + 1}"];
        Ui.SwitchLanguage((int)LanguageManager.languages.es);
        Frames(2);
        Assert.Equal(counts, counts.Where(Hands.Reads));
        Ui.SwitchLanguage((int)LanguageManager.languages.en);

        run.EndMission(run.timeLimit - 20);
        Assert.Equal(MenusEnum.FinishBlocker, Menu);
        Until(() => Menu == MenusEnum.WinMenu);
        // 20 seconds of nearly a minute, far below the bonus's time: it is limited to a fifth.
        Assert.Equal(run.missionReward * 6 / 5, wallet.score);
        Assert.True(Hands.Reads("0:20"));
        Assert.Equal(run.timeLimit - 20, RecordOf("GravelDash").timeLeft);
        Frames(150);
        Assert.True(Hands.Reads(Amounts.Points(run.missionReward * 6 / 5)));

        Hands.Press(Key.Escape);
        Assert.Equal(MenusEnum.InGameUI, Menu);
        // The marker's sign was never seen before: it must not come back blank.
        Assert.NotNull(run.MissionTextScript!.GroupToFade.Material.GetTexture("_MainTex"));
        Assert.All(Control.missionslist, static mission => Assert.True(mission.Enabled));

        missions.StartAgain();
        Assert.Same(run, Running());
        // While hands are held off no key opens a window: it could not be closed again.
        Until(() => Menu == MenusEnum.InGameUI);
        Assert.True(Ui.IsHeld);
        Hands.Press(Key.T, Key.Escape);
        Assert.Equal((MenusEnum.InGameUI, 1), (Menu, Clock.TimeScale));
        run.FailMission(Mission.OutOfTime);
        Assert.Equal(MenusEnum.FailMenu, Menu);
        Assert.True(Hands.Reads(TextManager.GetText("FAILTEXT1")));
        Frames(5);
        Hands.Press(Key.Enter);
        Assert.Same(run, Running());
        Assert.Equal(run.missionReward * 6 / 5, wallet.score);

        // The winner's first choice names what to drive next, and starts it.
        Win(20);
        HearOfAGoal();
        Assert.Equal(
            Labels.T("NextMission", $"{Labels.T(MissionKind.Race.Title)} 1"),
            Interface.Focused!.Label
        );
        Hands.Press(Key.Enter);
        Assert.Equal(MissionKind.Race, Running().Kind);
        Until(() => Menu == MenusEnum.InGameUI);
        HearOfAGoal();
        Running().FailMission(Mission.Cancelled);
    }

    /// <summary>The line that tells of it covers no word and no sign of the open screen.</summary>
    void HearOfAGoal()
    {
        Notices.Current!.TellInPassing("Goal reached: Earn points");
        Frames(2);
        Rect line = Ui.Modals[(int)ModalsEnum.SmallInfoText]!
            .GetInChildren<Text>()!
            .Area.ScreenRect;
        GameObject open = Ui.Menus[Ui.currentMenu]!;
        IEnumerable<Rect> others = open.GetAllInChildren<Text>()
            .Select(static text => text.Area.ScreenRect)
            .Concat(open.GetAllInChildren<Picture>().Select(static sign => sign.Area.ScreenRect))
            .Where(static rect => rect.Height is > 0 and < 60);
        Assert.DoesNotContain(others, line.Overlaps);
    }

    /// <summary>Wins the chosen mission, and waits for the screen that tells of it.</summary>
    RunResult Win(int secondsLeft)
    {
        RunResult? result = null;
        Mission run = Running();
        // The driving screen opens last.
        Frames(10);
        Until(() => Menu == MenusEnum.InGameUI);
        MissionResults.Ended += Hear;
        run.EndMission(secondsLeft);
        MissionResults.Ended -= Hear;
        Until(() => Menu == MenusEnum.WinMenu);
        Frames(150);
        return result!;

        void Hear(RunResult told) => result = told;
    }

    static void CrashUntilAPartHangs(GameObject truck)
    {
        GameObject wall = new("Wall");
        wall.Add<BoxCollider>().Size = new Vector3(1.2f, 3, 1);
        wall.SetPose(truck.Position + 4.5f * truck.Forward + 0.6f * truck.Right, truck.Rotation);
        (Vector3 place, Quaternion turn) = (truck.Position, truck.Rotation);
        List<Attachment> parts = truck.GetAllInChildren<Attachment>();
        for (int crash = 0; !parts.Exists(static part => part.hinge != null); crash++)
        {
            Assert.InRange(crash, 0, 10);
            truck.SetPose(place, turn);
            truck.Get<RigidBody>()!.Velocity = 12 * truck.Forward;
            Frames(45);
        }
        GameObject.Destroy(wall);
    }

    /// <summary>After a run that failed elsewhere, and left a part hanging, the next one begins at its own marker and looks down its way.</summary>
    [Fact]
    public void TheNextMissionBeginsAtItsOwnPlace()
    {
        Ui.MissionStart.GoTo(1, 0, 0);
        Mission run = Running();
        Until(() => Menu == MenusEnum.InGameUI);
        Frames(300);
        run.FailMission(Mission.OutOfTime);
        Ui.RunOutcome.DriveOn();
        Frames(60);
        CrashUntilAPartHangs(run.tPlayer!);
        Ui.Pause.OpenPauseMenu();
        Frames(10);
        // The map's legend leads to the nearest race, and with the next press to another one.
        Vector2[] races = [ChooseRace(), ChooseRace()];
        Assert.NotEqual(races[0], races[1]);
        Assert.Subset(
            Control
                .missionslist.Where(static m => m.Kind == MissionKind.Race)
                .Select(static m => new Vector2(m.Position.X, m.Position.Z))
                .ToHashSet(),
            races.ToHashSet()
        );
        Ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
        Frames(5);
        Mission next = Control.missionslist.Single(static m =>
            m.missionIndex == 2 && m.Kind == MissionKind.Run
        );
        missions.Choose(next);
        // As story missions begin, without the repair that comes with a choice from a list.
        Ui.Pause.Resume();
        Ui.StartRoutine(missions.StartMission());
        Assert.Same(next, Running());
        Frames(30);
        GameObject truck = next.tPlayer!;
        Vector3 way = next.Way.At(20) - truck.Position;
        Assert.InRange(Vector3.Distance(truck.Position, next.Position), 0, 2);
        Assert.InRange(Vector3.Dot(Maths.Normal(way), truck.Forward), 0.95f, 1);

        // Who picks another mission on the way gives this one up.
        missions.Choose(run);
        Ui.RunOutcome.StartChosen();
        Until(() => Control.activatedMission == run && Control.restrictMissionStarts);
        Assert.InRange(Vector3.Distance(truck.Position, run.Position), 0, 2);
        run.FailMission(Mission.Cancelled);

        Vector2 ChooseRace()
        {
            Hands.Click(Hands.Find(Labels.T(MissionKind.Race.Tab))!);
            Frames(2);
            return Ui.Waypoint.Place!.Value;
        }
    }

    /// <summary>Whoever was going to a far crate doesn't step through all farther places to find who waits for him.</summary>
    [Fact]
    public void TheMapsFirstStepLeadsToThePersonWhoWaits()
    {
        Ui.Travel.LoadLevel(2);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Frames(30);
        List<(Vector2 Place, float, Color)> crates = [];
        CrateManager.Current!.AddMarkers(crates);
        Ui.Waypoint.Choose(crates[0].Place);
        Ui.Pause.OpenPauseMenu();
        Frames(5);
        MiniMap map = Ui.Menus[(int)MenusEnum.PauseMenu]!.GetInChildren<MiniMap>()!;
        map.Step(true);
        Assert.NotNull(Control.StoryAt(Ui.Waypoint.Place!.Value));
        map.Step(true);
        Assert.Null(Control.StoryAt(Ui.Waypoint.Place!.Value));
    }

    /// <summary>Where there are no missions, crates are all that a gamepad or the keys can choose on the map.</summary>
    [Fact]
    public void TheMapsArrowsAlsoLeadToCrates()
    {
        Ui.Travel.LoadLevel(6);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Frames(30);
        List<(Vector2 Place, float, Color)> crates = [];
        CrateManager.Current!.AddMarkers(crates);
        Assert.NotEmpty(crates);
        Ui.Pause.OpenPauseMenu();
        Frames(5);
        MiniMap map = Ui.Menus[(int)MenusEnum.PauseMenu]!.GetInChildren<MiniMap>()!;
        HashSet<Vector2> chosen = [];
        for (map.Step(true); Ui.Waypoint.Place is { } place; map.Step(true))
            Assert.True(chosen.Add(place));
        Assert.Superset(crates.Select(static crate => crate.Place).ToHashSet(), chosen);

        // From the menu a single key leads to the map. There, the keys lead from place to place, and to each of them.
        Hands.Press(Key.Right);
        Assert.True(Interface.HasFocusIn(map.Object));
        Hands.Press(Key.Enter);
        Frames(2);
        Assert.Contains(Ui.Waypoint.Place!.Value, chosen);
        MapView view = map.Object.Get<MapView>()!;
        HashSet<Vector2> reached = [Ui.Waypoint.Place!.Value];
        Queue<Vector2> open = new(reached);
        while (open.TryDequeue(out Vector2 from))
            foreach (Vector2 way in (Vector2[])[new(1, 0), new(-1, 0), new(0, 1), new(0, -1)])
                if (view.Next(chosen, from, way) is { } next && reached.Add(next))
                    open.Enqueue(next);
        Assert.Equal(chosen.Count, reached.Count);

        // Who drives past a crate is led back to it, until he has opened it. Choosing the same place twice would end that.
        Ui.Waypoint.Choose(null);
        Ui.Waypoint.Choose(crates[0].Place);
        Frames(2);
        Assert.StartsWith(Labels.T("ThingCrate"), map.Destination);
        Vector2 goal = CrateManager.Current.CrateAt(crates[0].Place)!.Value;
        GameObject truck = PlayerVehicle.Object!;
        truck.Position = new Vector3(goal.X + 6, truck.Position.Y, goal.Y);
        Assert.Equal(goal, Ui.Waypoint.Lead(truck, 15)?.Point);
        GameObject
            .FindAll<Crate>()
            .Single(crate => new Vector2(crate.Position.X, crate.Position.Z) == goal)
            .Object.Active = false;
        Assert.Null(Ui.Waypoint.Lead(truck, 15));
    }

    [Fact]
    public void EachSuggestedDriveIsOfAnotherKind()
    {
        List<(MissionKind, int)> driven = [];
        // Expeditions are for trucks with a better engine than the first.
        GarageManager.Instance.garageData.ownedVehicles![0].Upgrade(UpgradeOffer.Engine, 1);
        Ui.MissionStart.GoTo(1, 0, 0);
        for (int drive = 0; drive < 5; drive++)
        {
            driven.Add((Running().Kind, Running().missionIndex));
            Win(20);
            Ui.RunOutcome.StartFollowing();
        }
        // The ninth mission is an expedition of several minutes.
        Assert.Equal(
            [
                (MissionKind.Run, 1),
                (MissionKind.Race, 1),
                (MissionKind.Run, 9),
                (MissionKind.Crawl, 11),
                (MissionKind.Run, 2),
            ],
            driven
        );
    }

    /// <summary>
    /// The key starts a short drive again without a question. The way to the workshop takes one question, and back to the start
    /// none.
    /// </summary>
    [Fact]
    public void AShortDriveStartsAgainAtOnceAndAlsoAfterTheWorkshop()
    {
        Ui.MissionStart.GoTo(1, 0, 0);
        Mission run = Running();
        Until(() => Menu == MenusEnum.InGameUI);
        Until(() => !Ui.IsHeld && run.Status.CanRestart);
        Frames(300);
        Hands.Press(Key.T);
        Frames(5);
        Assert.Equal((MenusEnum.InGameUI, 1), (Menu, Clock.TimeScale));
        Assert.InRange(Control.Driven, 0, 1);
        Until(() => !Ui.IsHeld && run.Status.CanRestart);

        Hands.Press(Key.Escape);
        Frames(30);
        Hands.Click(Hands.Find(Labels.T("WorkshopAndBack"))!);
        Frames(30);
        Hands.Click(Hands.Find(Labels.T("ToWorkshop"))!);
        Frames(30);
        Assert.Equal((MenusEnum.CarModMenu, false), (Menu, Control.restrictMissionStarts));
        Hands.Press(Key.Escape);
        Assert.Same(run, Running());
        Until(() => Menu == MenusEnum.InGameUI);
    }

    /// <summary>
    /// A mission that is meant for better engines sells the next one at once. Then its page names the price of the one after it,
    /// and its button starts the mission.
    /// </summary>
    [Fact]
    public void AMissionForStrongerTrucksSellsTheEngine()
    {
        Ui.Travel.LoadLevel(1);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Ui.Pause.OpenPauseMenu();
        Ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
        Frames(5);
        VehiclePreset build = GarageManager.Instance.GetActiveVehiclePreset();
        // With too few points a question about gold follows the window that sells the engine, and its selected button is Back.
        NativeManager.playerData.score = UpgradeOffer.For(build, UpgradeOffer.Engine).Points - 1;
        Fund(10, 0);
        Gold();
        Hands.Press(Key.Down, Key.Down, Key.Down, Key.Down, Key.Enter, Key.Up);
        Assert.Equal(Offered(), Interface.Focused!.Label);
        Hands.Press(Key.Enter);
        Frames(30);
        Hands.Press(Key.Enter);
        Frames(30);
        Hands.Press(Key.Right, Key.Enter);
        Frames(30);
        Assert.Equal(1, build.engineUpgradeLevel);
        Assert.NotNull(Hands.Find(Offered()));
        Hands.Click(Hands.Find(Labels.T("StartMission"))!);
        Assert.Equal(5, Running().missionIndex);

        string Offered() =>
            $"{Labels.T("Eng_LvlBuy")}  {Amounts.Points(UpgradeOffer.For(build, UpgradeOffer.Engine).Points)}";
    }

    [Fact]
    public void TyresForIceAreBoughtWhereTheyAreRecommendedAndTakenOffElsewhere()
    {
        VehiclePreset build = GarageManager.Instance.garageData.ownedVehicles![0];
        int usual = build.installedTires;
        Ui.Travel.LoadLevel(3);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        NativeManager.playerData.score = 1000;
        Ui.Pause.OpenPauseMenu();
        Ui.ScreenOf<LevelMissionsScreen>(MenusEnum.MissionSelectionMenu)
            .OpenNextAt(Control.missionslist.First(static m => m.WantsSnowTyres));
        Ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
        Frames(5);
        string snow = Labels.T("tyre_Snow");
        Assert.NotNull(Hands.Find(Labels.T("BuyTyres", snow, Amounts.Points(900))));
        // From the button that starts the mission up to the tyres, and back.
        Hands.Press(Key.Up, Key.Enter);
        Frames(30);
        Assert.Equal(Labels.T("StartMission"), Interface.Focused!.Label);
        Assert.Equal(100, NativeManager.playerData.score);
        Assert.Equal((2, 2), (build.installedTires, build.installedRearTires));
        Assert.All(
            PlayerVehicle.Upgrader!.Wheels,
            static wheel => Assert.InRange(wheel.tireRef!.myFrictions.iceGripMult, 1.2f, 2)
        );
        Assert.False(Hands.Reads(Labels.T("TyresForIce")));

        // The list of all levels' missions opens at this one, and the Forest comes two before it.
        Ui.ShowMenuEnum(MenusEnum.MainMenuMissionSelect);
        Ui.ScreenOf<AllMissionsScreen>(MenusEnum.MainMenuMissionSelect).ShowLevel(0);
        Frames(5);
        string name = Labels.T("tyre_" + WheelCatalogue.TyreNames[usual]);
        Hands.Click(Hands.Find(Labels.T("FitTyres", name))!);
        Assert.Equal(
            (usual, usual, 100),
            (build.installedTires, build.installedRearTires, NativeManager.playerData.score)
        );
    }

    /// <summary>Who is warned before a race and upgrades his vehicle comes back to that race, and from there to the pause menu.</summary>
    [Fact]
    public void TheWorkshopLeadsBackToTheRaceThatWasTooDifficult()
    {
        Ui.Travel.LoadLevel(1);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Mission race = Control.missionslist.Last(static m =>
            m.Kind == MissionKind.Race && m.missionAiLevel > 1
        );
        Ui.Pause.OpenPauseMenu();
        Hands.Click(Hands.Find(Labels.T("SelectMission"))!);
        Ui.ScreenOf<LevelMissionsScreen>(MenusEnum.MissionSelectionMenu).OpenNextAt(race);
        Ui.ShowMenuEnum(MenusEnum.PauseMenu);
        Ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
        Frames(5);
        Hands.Press(Key.Enter);
        Frames(30);
        Hands.Click(Hands.Find(Labels.T("ToWorkshop"))!);
        Frames(30);
        Assert.Equal(MenusEnum.CarModMenu, Menu);
        Hands.Press(Key.Down);
        Assert.Equal(Labels.T(UpgradeButton.Names[0]), Interface.Focused!.Object.Name);
        Hands.Press(Key.Escape);
        Frames(5);
        Assert.Equal(MenusEnum.MissionSelectionMenu, Menu);
        Assert.Equal(race.missionName, missions.ChosenOffer?.Name);
        Assert.Equal(Labels.T("StartMission"), Interface.Focused!.Label);
        Hands.Press(Key.Escape);
        Frames(5);
        Assert.Equal(MenusEnum.PauseMenu, Menu);
    }

    [Fact]
    public void ThePauseMenuLeadsStraightToAnotherLevelsMission()
    {
        Ui.Travel.LoadLevel(1);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Ui.Pause.OpenPauseMenu();
        Frames(5);
        Hands.Click(Hands.Find(Labels.T("SelectMission"))!);
        Frames(5);
        Hands.Press(Key.L);
        Frames(5);
        Assert.True(Hands.Reads(MissionSelectionManager.GetLevelName(2)));
        Hands.Press(Key.Escape);
        Frames(5);
        Assert.Equal(MenusEnum.PauseMenu, Menu);

        Hands.Click(Hands.Find(Labels.T("SelectMission"))!);
        Frames(5);
        Hands.Press(Key.L);
        Frames(5);
        Hands.Click(Hands.Find(Labels.T("StartMission"))!);
        Until(() => LevelList.Current.Number == 2 && Menu == MenusEnum.InGameUI);
        Assert.Equal(MissionKind.Run, Running().Kind);
        Assert.Equal(1, Clock.TimeScale);
    }

    [Fact]
    public void ARaceIsDrivenByDayAndTheChosenNightReturnsAfterIt()
    {
        Ui.ShowMenuEnum(MenusEnum.LevelSelectionMenu);
        Frames(5);
        Ui.Menus[(int)MenusEnum.LevelSelectionMenu]!.GetInChildren<Tabs>(true)!.Value = 1;
        Ui.Travel.LoadLevel(1);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Assert.True(LevelInfo.Current!.IsNight);
        Ui.MissionStart.GoTo(1, 1, 0);
        Running();
        Until(static () => !LevelInfo.Current.IsNight);
        Control.RestartMission();
        Frames(10);
        Assert.False(LevelInfo.Current.IsNight);

        // A run has no rivals, so it keeps the night.
        Ui.MissionStart.GoTo(1, 0, 0);
        Until(static () => LevelInfo.Current.IsNight);
        Assert.Equal(MissionKind.Run, Running().Kind);

        Ui.MissionStart.GoTo(1, 1, 0);
        Until(static () => !LevelInfo.Current.IsNight);
        Control.CancelMission();
        Until(static () => LevelInfo.Current.IsNight);
    }

    [Fact]
    public void ACrawlOpensOthersAndARacePaysForItsPlace()
    {
        MoneyManager wallet = MoneyManager.Instance!;
        (NativeManager.playerData.score, int gold) = (0, Gold());
        Ui.MissionStart.GoTo(1, 0, 9);
        // Two of the first crawl's three minutes would be in time.
        RunResult crawl = Win(80);
        Assert.Equal((1500, 1500), (crawl.Points, wallet.score));
        Assert.Equal(gold + 3, Gold());
        Assert.True(Hands.Reads(Labels.T("CrawlComplete", 1)));
        Assert.True(Hands.Reads(Labels.T("NowOpen", crawl.Opened)) && crawl.Opened != "");
        // From here one can see the missions of all levels, and come back.
        Hands.Click(Hands.Find(Labels.T("Missions"))!);
        Frames(30);
        Assert.Equal(MenusEnum.MainMenuMissionSelect, Menu);
        Hands.Press(Key.Escape);
        Frames(5);
        Assert.Equal(MenusEnum.WinMenu, Menu);

        NativeManager.playerData.score = 0;
        Ui.MissionStart.GoTo(1, 1, 1);
        RunResult race = Win(0);
        Assert.Equal(350 + 2350 / race.Place, wallet.score);
        Assert.True(Hands.Reads(Amounts.AddOrdinal(race.Place)));
        Assert.Equal(gold + (race.Place == 1 ? 3 + 7 : 3), Gold());
        Assert.Equal(race.Place <= 3 ? race.Place : 0, RecordOf("BridgeSprint").topPlace);

        // The next one may lie in another level.
        Hands.Click(Hands.Find(Labels.T("Missions"))!);
        Frames(30);
        Ui.MissionStart.GoTo(2, 0, 0);
        Until(static () => LevelList.Current.Number == 2);
        Assert.Equal(1, Running().missionIndex);
        Until(() => Menu == MenusEnum.InGameUI);
    }

    [Fact]
    public void ADerbyPaysInPointsAndGoldAndAStoryInThanks()
    {
        MoneyManager wallet = MoneyManager.Instance!;
        (NativeManager.playerData.score, int gold) = (0, Gold());
        Ui.MissionStart.GoTo(2, 2, 0);
        Win(100);
        Assert.Equal((1300, gold + 2), (wallet.score, Gold()));
        Assert.True(Hands.Reads(Labels.T("DerbyComplete")));

        Ui.RunOutcome.DriveOn();
        SpecialMission story = GameObject
            .FindByName("StoryEngineByPost")!
            .GetInChildren<SpecialMission>(true)!;
        SpecialMissionManager.Offered = story;
        Ui.Story.Listen();
        Ui.Story.Begin();
        Running().EndMission(5);
        Assert.Equal(ModalsEnum.CharMission, (ModalsEnum)Ui.currentModal);
        Assert.True(Hands.Reads(TextManager.GetText(story.backendId + "_win")));
        Assert.Equal((1300 + story.missionReward, gold + 2), (wallet.score, Gold()));
        Assert.Equal(story.thisSpecialMissionCompletionToSet, story.Stage);
    }

    [Fact]
    public void TheLastDriveOfAStoryEndsInTheTruckThatItPays()
    {
        const int Marta = 1;
        Ui.MissionStart.GoTo(7, 0, 0);
        Running();
        Control.CancelMission();
        SpecialMission last = Control
            .Object.GetAllInChildren<SpecialMission>(true)
            .Single(static m => m.backendId == "Special1Stage8");
        Until(() => last.started);
        GarageManager garage = GarageManager.Instance;
        int owned = garage.garageData.ownedVehicles!.Count;
        SpecialMissionManager.Reach(Marta, last.thisSpecialMissionId + 1);
        SpecialMissionManager.RefreshSpecialMissions();
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        SpecialMissionManager.Offered = last;
        Ui.Story.Listen();
        Ui.Story.Begin();
        Vector3 end = Running().Position;
        Running().EndMission(5);
        string truck = VehicleNames.Of(last.Earned!);
        Assert.True(Hands.Reads(Labels.T("StoryPrize", truck)));
        Frames(30);
        Hands.Click(Hands.Find(Labels.T("StoryGetIn"))!);
        Until(() => garage.garageData.ownedVehicles.Count == owned + 1);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Assert.Equal(
            SpecialMissionManager.vehicleIds[Marta],
            PlayerVehicle.Current!.vehiclePreset!.modelId
        );
        Assert.Equal(truck, VehicleNames.Of(garage.GetActiveVehiclePreset()));
        Assert.Null(last.Earned);
        Assert.InRange(Vector3.Distance(end, PlayerVehicle.Object!.Position), 0, 30);
    }

    /// <summary>Ines has bet the truck: the race for it ends like other stories, with the player in it and without rivals.</summary>
    [Fact]
    public void AStoryCanEndWithARaceForItsTruck()
    {
        Ui.MissionStart.GoTo(2, 0, 0);
        Running();
        Control.CancelMission();
        SpecialMission bet = Control
            .Object.GetAllInChildren<SpecialMission>(true)
            .Single(static m => m.backendId == "Special0Stage8");
        Until(() => bet.started);
        SpecialMissionManager.Reach(0, bet.thisSpecialMissionId + 1);
        SpecialMissionManager.RefreshSpecialMissions();
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        SpecialMissionManager.Offered = bet;
        Ui.Story.Begin();
        Until(() => Running() == bet && !bet.tPlayer!.Get<RigidBody>()!.Kinematic);
        foreach (CapsuleCollider stop in bet.Checkpoints.Append(bet.MissionEndPoint!))
        {
            bet.tPlayer!.Position = stop.Position + Vector3.UnitY;
            bet.tPlayer!.Get<RigidBody>()!.Velocity = 20 * bet.tPlayer!.Forward;
            Frames(12);
        }
        Assert.True(Hands.Reads(Labels.T("StoryPrize", VehicleNames.Of(bet.Earned!))));
        Frames(30);
        Hands.Click(Hands.Find(Labels.T("StoryGetIn"))!);
        Until(() =>
            Menu == MenusEnum.InGameUI
            && PlayerVehicle.IsReady
            && PlayerVehicle.Current!.vehiclePreset!.modelId == SpecialMissionManager.vehicleIds[0]
        );
        Frames(30);
        Assert.Empty(GameObject.FindAll<SimpleAICarController>(true));
    }

    /// <summary>Who declines to drive it at once finds it in the next level among his trucks.</summary>
    [Fact]
    public void AnEarnedTruckCanBeChosenInAnyLevel()
    {
        GarageManager garage = GarageManager.Instance;
        garage.AddProjectVehicleToGarage(
            SpecialMissionManager.ProjectOf(2)!,
            "Special2FinalUnlock",
            2
        );
        SpecialMissionManager.Reach(2, 9);
        Ui.Travel.LoadLevel(3);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        string change = TextManager.GetText("SwitchVehicle");
        Ui.Pause.OpenPauseMenu();
        Frames(30);
        Assert.False(Hands.Reads(change));
        Ui.Pause.Resume();

        SpecialMissionManager.Reach(2, GarageManager.ProjectSteps);
        Ui.Pause.OpenPauseMenu();
        Frames(30);
        Hands.Click(Hands.Find(change)!);
        Frames(30);
        string truck = VehicleNames.Of(SpecialMissionManager.EarnedVehicles.Single());
        Hands.Click(GameObject.FindByName(truck)!.Get<Button>()!);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        Assert.Equal(truck, VehicleNames.Driven);
        Assert.Same(garage.GetActiveVehiclePreset(), PlayerVehicle.Current!.vehiclePreset);
        Assert.Equal(2, garage.garageData.ownedVehicles!.Count);
        Assert.Empty(SpecialMissionManager.EarnedVehicles);
    }

    /// <summary>Marta's first drive begins on the rim and ends in the valley; she takes the player along to where the next one begins.</summary>
    [Fact]
    public void AWonDriveThatEndsFarBelowLeavesThePlayersOwnTruckWhereTheNextOneBegins()
    {
        Ui.MissionStart.GoTo(7, 0, 0);
        Running();
        Control.CancelMission();
        SpecialMission first = Control
            .Object.GetAllInChildren<SpecialMission>(true)
            .Single(static m => m.backendId == "Special1Stage0");
        Until(() => first.started);
        Frames(90);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        GameObject own = PlayerVehicle.Object!;
        SpecialMissionManager.Offered = first;
        Ui.Story.Listen();
        Ui.Story.Begin();
        Assert.Same(first, Running());
        first.EndMission(5);
        Assert.Same(own, PlayerVehicle.Object);
        Assert.InRange(Vector3.Distance(own.Position, SpecialMissionManager.Next!.Position), 0, 45);
        // She has no truck to give before the last letter, and tells how many have arrived.
        Assert.Empty(GarageManager.Instance.garageData.ownedProjects ?? []);
        string arrived = Labels.T("StoryLetters", 1, 12);
        Assert.Contains(
            Ui.canvasParent.GetAllInChildren<Text>(),
            text => text.Content.Contains(arrived, StringComparison.Ordinal)
        );
    }

    [Fact]
    public void AStoryGoesOnInTheSameDrive()
    {
        Ui.MissionStart.GoTo(2, 0, 0);
        Running();
        Control.CancelMission();
        SpecialMission next = Control
            .Object.GetAllInChildren<SpecialMission>(true)
            .Single(static m => m.backendId == "Special0Stage4");
        Until(() => next.started);
        Assert.False(next.Object.ActiveInHierarchy);
        // Who has heard of the people that lend their trucks is led to each of them, until he has spoken to him.
        Ui.Waypoint.Choose(null);
        Ui.Waypoint.LeadToStory();
        Assert.Null(Ui.Waypoint.Place);
        Preferences.SetBool("awaitedByStory", true);
        Ui.Waypoint.LeadToStory();
        Vector3 first = SpecialMissionManager.Find(static _ => true)!.Position;
        Vector2 person = new(first.X, first.Z);
        Assert.Equal(person, Ui.Waypoint.Place);
        // Clicking this person on the map confirms the way; only the next click takes it back.
        Ui.Waypoint.Choose(person);
        Assert.Equal(person, Ui.Waypoint.Place);
        Ui.Waypoint.Choose(person);
        Assert.Null(Ui.Waypoint.Place);
        AccountNews.Meet(2);
        Ui.Waypoint.LeadToStory();
        Assert.Equal(person, Ui.Waypoint.Place);
        Ui.Waypoint.Choose(null);
        AccountNews.Meet(0);
        Ui.Waypoint.LeadToStory();
        Assert.Null(Ui.Waypoint.Place);
        SpecialMissionManager.Reach(next.thisSpecialMissionTrack, next.thisSpecialMissionId);
        SpecialMissionManager.RefreshSpecialMissions();
        Frames(90);
        Until(() => Menu == MenusEnum.InGameUI && PlayerVehicle.IsReady);
        StandAt(0);
        Assert.True(IsOffered());
        // People call from so far away that a player has time to brake, and wait for one who has rolled past.
        StandAt(40);
        Frames(600);
        Assert.True(IsOffered());
        StandAt(150);
        Frames(660);
        Assert.False(IsOffered());
        // A new player isn't bothered with rare parts: he gets enough of them for the first drives, which are paid for at once.
        Preferences.SetBool("toldOfRareParts", false);
        Ui.Story.Listen();
        Until(() => next.purchased);
        Assert.Null(Hands.Find(Labels.T("StoryPay")));
        Ui.Story.Begin();
        Until(() => Running() == next && !next.tPlayer!.Get<RigidBody>()!.Kinematic);
        foreach (CapsuleCollider stop in next.Checkpoints.Append(next.MissionEndPoint!))
        {
            next.tPlayer!.Position = stop.Position + Vector3.UnitY;
            next.tPlayer!.Get<RigidBody>()!.Velocity = 20 * next.tPlayer!.Forward;
            Frames(12);
        }
        Assert.True(Hands.Reads(TextManager.GetText(next.backendId + "_win")));
        // The truck is brought to where the next mission begins, and stays while the character speaks.
        SpecialMission following = SpecialMissionManager.Next!;
        Assert.Equal("Special0Stage6", following.backendId);
        GameObject truck = PlayerVehicle.Object!;
        Frames(1200);
        Vector3 stand = truck.Position;
        Assert.InRange(Vector3.Distance(following.Position, stand), 0, 70);
        Frames(600);
        Assert.InRange(Vector3.Distance(stand, truck.Position), 0, 0.2f);
        // Once Ines has what she needs for it, the arrow leads on to it.
        Assert.Null(Ui.Waypoint.Place);
        foreach (Favour favour in following.Favours)
            while (!favour.IsDone)
            {
                string mission = favour.Next;
                NativeManager.playerData3.Progress.KeepTime(mission, 5);
                NativeManager.playerData3.Progress.KeepPlace(mission, 1);
            }
        Ui.Waypoint.LeadToStory();
        Assert.Equal(new Vector2(following.Position.X, following.Position.Z), Ui.Waypoint.Place);
        Assert.True(PlayerVehicle.Driver!.brakesLocked);
        // As long as somebody speaks, nobody else asks: the same key would answer both.
        truck.Position = following.Position + Vector3.UnitY;
        Frames(60);
        Assert.False(IsOffered());
        truck.Position = stand;
        Hands.Press(Key.Enter);
        Assert.Equal((false, 1), (PlayerVehicle.Driver!.brakesLocked, Clock.TimeScale));
        // Who lacks rare parts for a drive is told what they are. From then on the thanks tell what the next one takes.
        Ui.AccountNews.SpareFirstParts(99, static () => { }, static () => { });
        Until(static () => Hands.Reads(Labels.T("TeachRarePartsMessage")));
        Ui.Story.Thank(next);
        string parts = Labels.T(
            "RarePartsOf",
            MoneyManager.Instance!.RareParts,
            SpecialMissionManager.PartsForNext(0)
        );
        Assert.Contains(
            Ui.canvasParent.GetAllInChildren<Text>(),
            text => text.Content.Contains(parts)
        );

        bool IsOffered() => Ui.IsModalShown(ModalsEnum.ShowSpecialMissionInfoModal);

        void StandAt(float metres)
        {
            Vector3 at = next.Object.Position + new Vector3(metres, 0, 0);
            PlayerVehicle.Object!.Position = at with
            {
                Y = LevelInfo.Current!.File.HeightAt(at.X, at.Z) + 1,
            };
            Frames(60);
        }
    }

    [Fact]
    public void TheDaysEventCanBeTriedAgainForItsGoldAndIsOverThen()
    {
        MoneyManager wallet = MoneyManager.Instance!;
        (NativeManager.playerData.score, int gold) = (0, Gold());
        foreach (string key in (string[])["lastUsedDailyRace", "lastUsedDailyDate"])
            Preferences.Delete(key);
        DailyEvent.Current.InitDaily();
        Ui.DailyVisit.StartDailyRace();
        Win(0);
        Assert.Equal(gold, Gold());
        Assert.NotNull(Hands.Find(Labels.T("TryAgain")));
        Ui.RunOutcome.TryAgain();
        // The mission pays 1600 points and 4 gold on other days; 320 points are the most for being quick.
        Win(80);
        Assert.Equal(4000 + 4000 + 800, wallet.score);
        Assert.Equal(gold + 3 * 4, Gold());
        Assert.Equal(
            (false, false),
            (DailyEvent.Current.dailyRacePending, Session.Current.dailyRaceMode)
        );
        Assert.Null(Hands.Find(Labels.T("TryAgain")));
        // The event's vehicle goes back. The player drives on in his own.
        Ui.RunOutcome.DriveOn();
        VehiclePreset own = GarageManager.Instance.GetActiveVehiclePreset();
        Until(() => PlayerVehicle.Current is { spawning: false } now && now.vehiclePreset == own);
        // However rich he is, his way home leads past the event's page, which could sell him its vehicle.
        NativeManager.playerData.score = 900_000;
        Ui.Opening.firstMenuShown = false;
        Ui.Travel.GoToMainMenu();
        Until(() => Ui.Opening.firstMenuShown && !Ui.darkening);
        Assert.Equal(UIManager.MenusEnum.MainMenu, (UIManager.MenusEnum)Ui.currentMenu);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ALessonsRewardWaitsForTheYard(bool crawl)
    {
        MoneyManager wallet = MoneyManager.Instance!;
        NativeManager.playerData.score = 0;
        Session.Current.InitFtue();
        Ui.Lesson.FtueRaceOrCrawl(crawl);
        RunResult result = Win(0);
        Assert.Equal((0, MissionResults.LessonReward), (wallet.score, result.Reward));
        Assert.Equal(3, Session.Current.ftueStage);
        // Who drives it again, for fun, is paid only once, and wins no more gold.
        int gold = Gold();
        Ui.RunOutcome.TryAgain();
        result = Win(90);
        Assert.Equal(gold, Gold());
        Ui.Travel.GoToMainMenu(true);
        Until(() => wallet.score > 0);
        Assert.Equal(result.Points, wallet.score);
    }

    void StandAt(Mission mission, float beside = 0)
    {
        mission.tPlayer!.Position = mission.Position + new Vector3(beside, 1, 0);
        mission.tPlayer.Get<RigidBody>()!.Velocity = Vector3.Zero;
        Frames(30);
    }

    [Fact]
    public void AVehicleThatAStoryLendsObeysAfterALostTryToo()
    {
        Ui.MissionStart.GoTo(2, 0, 0);
        Running();
        Control.CancelMission();
        SpecialMission story = Control
            .Object.GetAllInChildren<SpecialMission>(true)
            .Single(static m => m.backendId == "Special0Stage2");
        GameObject own = PlayerVehicle.Object!;
        SpecialMissionManager.Reach(0, story.thisSpecialMissionId);
        SpecialMissionManager.RefreshSpecialMissions();
        Until(() => story.started && VehicleSpawner.Current!.SelectableVehicles.Count > 1);
        SpecialMissionManager.Offered = story;
        Ui.Story.Begin();
        Assert.Same(story, Running());
        GameObject lent = PlayerVehicle.Object!;
        Assert.NotSame(own, lent);
        Until(() => Menu == MenusEnum.InGameUI);
        // The level's opening shows the driving screen once more, over whatever else is open by then.
        Frames(5);
        story.FailMission(Mission.OutOfTime);
        Assert.Same(own, PlayerVehicle.Object);
        Until(() => Menu == MenusEnum.FailMenu);
        Frames(5);
        Hands.Press(Key.Enter);
        Assert.Same(story, Running());
        Assert.Same(lent, PlayerVehicle.Object);
        // It waits for the throttle, however long the player looks round.
        Until(() => story.AwaitsThrottle);
        Frames(600);
        Assert.True(PlayerVehicle.Driver!.waitToStart);
        Keys.Throttle.Written = 1;
        Until(static () => !PlayerVehicle.Driver!.waitToStart);
        Frames(150);
        Keys.Throttle.Written = 0;
        Assert.InRange(lent.Get<RigidBody>()!.Velocity.Length(), 2, 30);
        Control.CancelMission();
    }

    [Fact]
    public void AMarkersOfferWaitsWhileAMenuIsOpenAndARestartMendsTheVehicle()
    {
        Ui.MissionStart.GoTo(1, 0, 0);
        Running();
        Control.CancelMission();
        Until(static () => Control.missionslist.All(static mission => mission.started));
        Mission race = Array.Find(
            Control.missionslist,
            static mission => mission.Kind == MissionKind.Race
        )!;
        StandAt(race);
        Assert.Equal(ModalsEnum.ShowRaceInfoModal, (ModalsEnum)Ui.currentModal);
        // The truck rolls on past the marker. Its driver needn't go back: he can stop beside it.
        PlayerVehicle.Object!.Position += new Vector3(30, 0, 0);
        Frames(5);
        Assert.NotEqual(ModalsEnum.ShowRaceInfoModal, (ModalsEnum)Ui.currentModal);
        StandAt(race, 6.5f);
        Assert.Equal(ModalsEnum.ShowRaceInfoModal, (ModalsEnum)Ui.currentModal);
        Ui.Pause.OpenPauseMenu();
        Frames(3);
        // Goes on with the drive; the same key starts what a marker offers.
        Hands.Press(Key.Enter);
        Assert.Equal((MenusEnum.InGameUI, false), (Menu, Control.restrictMissionStarts));
        Frames(5);
        Assert.Equal(ModalsEnum.ShowRaceInfoModal, (ModalsEnum)Ui.currentModal);
        Hands.Press(Key.Enter);
        Assert.Same(race, Running());

        Wheel wheel = race.tPlayer!.Get<Axles>()!.allWheels[0];
        wheel.Health.BreakWheel(true, true);
        Control.RestartMission();
        Assert.Same(race, Running());
        Assert.False(wheel.Health.isBroken);
        Control.CancelMission();
        Frames(2);
        Assert.Null(GameObject.FindFirst<SimpleAICarController>());
    }
}
