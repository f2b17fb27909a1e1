using System.Collections;

namespace Vostrane.Tests;

/// <summary>The way between scenes, what covers it, and what the player sees when it fails.</summary>
public sealed class SceneFlowTests : GameFixture
{
    public SceneFlowTests()
    {
        Scenes.Register("menu", LevelList.Menu, static _ => Empty());
        Scenes.Register("broken", 2, static _ => throw new InvalidDataException("no ground"));
    }

    static IEnumerator Empty()
    {
        yield break;
    }

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    [Fact]
    public void TheInterfaceOutlivesEveryLoadAndBindsToScenesThatAreNotOnlyLight()
    {
        Scenes.Register("forestNIGHT", 90, static _ => Empty());
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
        Frames(10);
        Ui.Opening.firstMenuShown = true;
        Scenes.Load(90);
        Frames(2);
        Assert.True(Ui.Opening.firstMenuShown);
        Assert.Equal("menu", GameStateManager.loadedLevelNameS);
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
        Frames(10);
        Assert.False(Ui.Opening.firstMenuShown);
        Assert.Equal(["UIRoot", "menu"], Scenes.Loaded.Select(static s => s.Name));
    }

    [Fact]
    public void NothingOfTheYardStaysInMemoryWhileItsPlayerIsElsewhere()
    {
        ModelTemplates.Install();
        LevelList.Register();
        Scenes.Load(LevelList.Menu);
        for (int i = 0; i < 900 && !Ui.Opening.firstMenuShown; i++)
            Hands.Frame();
        WeakReference ground = Ground();
        Scenes.Register("elsewhere", 3, static _ => Empty());
        GameStateManager.Instance.LoadSceneConservatively(3);
        Frames(60);
        Memory.Free();
        Assert.False(ground.IsAlive);

        static WeakReference Ground() => new(LevelInfo.Current!.File);
    }

    [Fact]
    public void ALoggedInPlayersAccountIsToldHowManyVehiclesHeHas()
    {
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
        Frames(10);
        Ui.Opening.firstMenuShown = true;
        Frames(60);
        Assert.Equal(1, BackendLogin.Instance.PlayerFigures.statQueue["Most Vehicles"]);
    }

    [Fact]
    public void AnArrowPointsAtWhatIsNew()
    {
        Ui.showcaseNewFeatures = true;
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
        GameObject arrow = Assert.Single(Ui.canvasParent.GetAllInChildren<ScalePulse>()).Object;
        Frames(60);
        Assert.True(arrow.ActiveInHierarchy);
        Assert.InRange(arrow.LocalScale.X, 0.6f, 1);
    }

    [Theory]
    [InlineData(LevelList.Menu)]
    [InlineData(3)]
    public void PartsOfAScreenKeepToTheMenu(int scene)
    {
        Scenes.Register("level", 3, static _ => Empty());
        GameStateManager.Instance.LoadSceneConservatively(scene);
        Frames(10);
        bool menu = scene == LevelList.Menu;
        GameObject forMenu = new("Menu");
        forMenu.Add<MenuDisabler>();
        Frames(1);
        Assert.Equal(menu, forMenu.Active);
    }

    [Fact]
    public void ALevelFromTheEditorStartsAtItsMarkAndShowsAllOfItsMap()
    {
        // Without a vehicle the player would be led back to the menu.
        ImageTexture.Install();
        ModelTemplates.Install();
        Scenes.Register("LE_LevelGame", LevelList.EditorTrial, static _ => Build());
        GameStateManager.BeginTestDrive();
        Ui.Travel.LoadLevel(LevelList.EditorTrial - 1);
        Frames(10);
        Assert.True(GameStateManager.fromMapEditor);
        Assert.Equal(new Vector3(40, 2, 60), GameObject.FindByTag("CarCol")!.Position);
        Assert.Equal(512, Ui.Opening.LevelContext!.minimapDefaultHeight);

        static IEnumerator Build()
        {
            new GameObject("PlayerStart 1") { Position = new Vector3(40, 2, 60) };
            GameObject level = new("Level");
            level.Add<LevelInfo>().File = LevelFile.Read("");
            level.Add<LevelContext>();
            // Disabled, it makes no vehicle; one that can't be made would end the level.
            new GameObject("CarCollection") { Tag = "CarCol" }
                .Add<StartGame>()
                .Enabled = false;
            yield break;
        }
    }

    [Fact]
    public void ALevelThatFailsLeadsBackToTheMenuWithAMessage()
    {
        Ui.Travel.LoadLevel(1);
        Assert.True(Renderer.SceneIsCovered);
        Frames(30);
        Assert.True(GameStateManager.isMenu);
        Assert.Equal("LevelDamaged", Ui.queuedModalGetText);
    }

    [Fact]
    public void AnUnknownLevelLeavesThePlayerWhereHeIs()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.LevelSelectionMenu);
        Ui.Travel.LoadLevel(17);
        Frames(5);
        Assert.Equal((int)UIManager.MenusEnum.LevelSelectionMenu, Ui.currentMenu);
        Assert.True(Ui.Modals[(int)UIManager.ModalsEnum.SmallInfoModal]!.Active);
    }

    [Fact]
    public void ARoomThatNeverOpensLeadsBackToTheMenuWithAMessage()
    {
        Ui.Lobby.loadToMp = true;
        Ui.ShowMenuEnum(UIManager.MenusEnum.LoadingPanel);
        Ui.Lobby.StartRandomRoomWaiter();
        Frames(18 * 60);
        Assert.Equal((int)UIManager.MenusEnum.MainMenu, Ui.currentMenu);
        Assert.True(Ui.Modals[(int)UIManager.ModalsEnum.SmallInfoModal]!.Active);
        Assert.False(Ui.Lobby.loadToMp);
    }

    [Fact]
    public void AnInstallWithoutContentSaysSoAndEnds()
    {
        string folder = Resources.Folder;
        Resources.Folder = Path.Combine(folder, "Levels");
        try
        {
            new GameObject("InstallCheck").Add<InstallCheck>();
            Frames(30);
            Assert.False(GameStateManager.isMenu);
            Assert.Contains(
                GameObject.FindAll<Text>(),
                static text => text.Content.Contains("files are missing")
            );
            Hands.Press(Key.Enter);
            Assert.True(Loop.Quitting);
        }
        finally
        {
            Resources.Folder = folder;
        }
    }

    [Fact]
    public void TheCountdownIsHeldByAPauseAndTellsEachListenerOnce()
    {
        StartGame level = new GameObject("CarCollection").Add<StartGame>();
        int started = 0;
        Countdown.Finished += () => started++;
        level.StartRoutine(Countdown.Run(level, null));
        Frames(100);
        Clock.TimeScale = 0;
        Frames(200);
        Clock.TimeScale = 1;
        Frames(70);
        Assert.Equal(0, started);
        Frames(20);
        Assert.Equal(1, started);
        level.StartRoutine(Countdown.Run(level, null));
        Frames(190);
        Assert.Equal(1, started);
    }

    [Fact]
    public void ALessonAndTheDaysEventBringTheirOwnVehicle()
    {
        VehiclePreset race = GarageManager.Instance.ftuePresetRace = new VehiclePreset(0);
        VehiclePreset crawl = GarageManager.Instance.ftuePresetCrawl = new VehiclePreset(1);
        Session.Current.InitFtue();
        Assert.Null(Session.LentBuild);
        Session.Current.GoOnWithFtue(2);
        Assert.Same(race, Session.LentBuild);
        Session.Current.ftueCrawl = true;
        Assert.Same(crawl, Session.LentBuild);
        Preferences.SetInt("currentShiftingType", 2);
        DailyEvent.Current.InitDaily();
        Session.Current.BeginDaily();
        VehiclePreset daily = Session.LentBuild!;
        Assert.Same(DailyEvent.Current.dailyPreset, daily);
        Assert.Equal(GarageManager.ShiftingType.SequentialManual, daily.gearShiftingType);
    }

    [Fact]
    public void EachLoadHasItsPictureAndAdviceStaysLongEnoughToBeRead()
    {
        List<(int, int)> shown = [];
        for (int i = 0; i < 4; i++)
        {
            if (i == 3)
                Frames(12 * 60);
            Ui.ShowMenuEnum(UIManager.MenusEnum.LoadingPanel);
            LoadingScreenManager screen = Ui.ScreenOf<LoadingScreenManager>(
                UIManager.MenusEnum.LoadingPanel
            );
            shown.Add((screen.CurrentBg, screen.CurrentHint));
            Assert.Single(
                Ui.Menus[(int)UIManager.MenusEnum.LoadingPanel]!.Children,
                static layer => layer.Name.StartsWith("Background") && layer.Active
            );
            Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenu);
            Frames(2);
        }
        (int first, int hint) = shown[0];
        Assert.Equal(
            [
                (first, hint),
                ((first + 1) % 4, hint),
                ((first + 2) % 4, hint),
                ((first + 3) % 4, (hint + 1) % 8),
            ],
            shown
        );
    }

    [Fact]
    public void EachLevelLoadsBehindItsOwnPicture()
    {
        Ui.ShowMenuEnum(UIManager.MenusEnum.LoadingPanel);
        LoadingScreenManager screen = Ui.ScreenOf<LoadingScreenManager>(
            UIManager.MenusEnum.LoadingPanel
        );
        HashSet<Sprite?> pictures = [];
        foreach (LevelTraits level in LevelList.Levels)
        {
            screen.ShowDestination(level.Folder);
            Frames(2);
            GameObject layer = Assert.Single(
                Ui.Menus[(int)UIManager.MenusEnum.LoadingPanel]!.Children,
                static layer => layer.Name.StartsWith("Background") && layer.Active
            );
            Assert.True(pictures.Add(layer.Children[^1].Get<Picture>()!.Sprite), level.Folder);
        }
    }

    [Theory]
    [InlineData(60, 2, 3, 3, true)]
    [InlineData(46, 1, 1, 2, true)]
    [InlineData(30, 0, 0, 0, false)]
    public void TheBenchmarkKeepsWhatTheMachineHoldsUpWith(
        int rate,
        int quality,
        int resolution,
        int shadows,
        bool effects
    )
    {
        QualityBenchmark.Run();
        for (int i = 0; i < rate * 6 && QualityBenchmark.IsRunning; i++)
            Loop.RunFrame(1f / rate);
        Assert.False(QualityBenchmark.IsRunning);
        Assert.Equal(
            (quality, resolution, shadows, effects),
            (
                SettingsDataManager.qualityLevel.Value,
                SettingsDataManager.resolutionLevel.Value,
                SettingsDataManager.shadowsLevel.Value,
                SettingsDataManager.postFxOn.Value
            )
        );
    }
}
