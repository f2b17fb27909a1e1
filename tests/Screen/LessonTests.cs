using static Vostrane.Game.UIManager;

namespace Vostrane.Tests;

/// <summary>Newcomers go through the whole lesson in the real yard and levels, and try the way back wherever they come.</summary>
public sealed class LessonTests : GameFixture
{
    readonly Dictionary<string, int> looks = [];

    static GameStateManager Game => GameStateManager.Instance;

    MenusEnum Menu => (MenusEnum)Ui.currentMenu;

    /// <summary>The menu and the windows over it.</summary>
    string Sight =>
        $"{Session.Current.ftueStage} {Menu} "
        + string.Join(
            ' ',
            Enum.GetValues<ModalsEnum>().Where(m => Ui.Modals[(int)m] is { Active: true })
        );

    static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            Hands.Frame();
    }

    void Begin()
    {
        ModelTemplates.Install();
        LevelList.Register();
        GarageManager.Instance.garageData.ownedVehicles = [];
        GarageManager.Instance.ReadLentVehicles();
        Session.Current.InitFtue();
        Game.LoadSceneConservatively(LevelList.Menu);
        for (int i = 0; i < 1200 && Menu != MenusEnum.FtueMenu; i++)
            Hands.Frame();
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void ItLeadsToATruckOfOnesOwnWhateverGoesWrong(bool keys, bool crawl)
    {
        Begin();
        int failures = 2;
        GoOn(keys, crawl, ref failures, static () => !Session.Current.ftueActive);
        Assert.False(Session.Current.ftueActive, Sight);
        // One who leaves the workshop after his winch was fitted has had enough of the tour.
        Assert.Equal((MenusEnum.CarSelectionMenu, 0), (Menu, failures));
        Assert.Single(GarageManager.Instance.garageData.ownedVehicles!);
    }

    /// <summary>Who wants more power right after his winch was fitted can choose what to pay with.</summary>
    [Fact]
    public void GoldIsExplainedBeforeTheFirstPrice()
    {
        Begin();
        int failures = 0;
        GoOn(true, false, ref failures, static () => Session.Current.ftueStage == 4);
        Frames(120);
        // The first level was a gift, the next one isn't.
        Assert.Null(Hands.Find("Free"));
        Preferences.SetBool("taughtAboutCurrencies", false);
        // The window with the winch's next level is still open.
        Hands.Press(Key.Escape);
        Frames(60);
        Hands.Click(
            Interface
                .Reachable()
                .Find(static c =>
                    c.Object.GetAllInChildren<Text>()
                        .Exists(static t => t.Content == "Upgrade engine")
                )!
        );
        Frames(60);
        Assert.True(
            Ui.ScreenOf<UpgradeConfirmModal>(ModalsEnum.UpgradeConfirmModal)
                .BuyButtons[(int)Currency.Gold]
                .Object.ActiveInHierarchy,
            Sight
        );
    }

    /// <summary>Who runs out of money in his first workshop drives a usual mission next, not the lesson's first one again.</summary>
    [Fact]
    public void TheWayFromTheFirstWorkshopToTheMissionsEndsTheLesson()
    {
        Begin();
        int failures = 0;
        GoOn(true, false, ref failures, static () => Session.Current.ftueStage == 4);
        Frames(120);
        NativeManager.playerData.score = 0;
        MoneyManager.Instance!.refG(0);
        Ui.Workshop.StartUpgradePurchase(Currency.Points);
        Frames(30);
        Hands.Click(Hands.Find(Labels.T(MissionKind.Run.Tab))!);
        Frames(60);
        Assert.Equal((MenusEnum.MainMenuMissionSelect, false), (Menu, Session.Current.ftueActive));
    }

    void GoOn(bool keys, bool crawl, ref int failures, Func<bool> done)
    {
        for (int step = 0; step < 150 && !done(); step++)
        {
            Frames(30);
            List<Selectable> choices = Interface.Reachable();
            if (choices.Count == 0)
            {
                if (Menu == MenusEnum.InGameUI && Runs is { } mission)
                    Drive(mission, ref failures);
                continue;
            }
            Selectable? back = choices.FindLast(static c => c is Button { IsBack: true });
            // On the first look at anything its way back is tried, and so it is where nothing else leads on.
            int look = looks[Sight] = looks.GetValueOrDefault(Sight) + 1;
            bool leaves = back != null && look % 4 == 1;
            if (keys && leaves)
                Hands.Press(Key.Escape);
            else if (keys)
                Hands.Press(Key.Enter);
            else
                Hands.Click(
                    leaves ? back!
                    : Menu == MenusEnum.FtueRaceOrCrawl && !crawl
                        ? choices.FindLast(static c => c is Button { Kind: ButtonKind.Main })!
                    : Best(choices)
                );
        }
    }

    /// <summary>What a screen puts forward.</summary>
    static Selectable Best(List<Selectable> choices) =>
        choices.Find(static c => c.IsFirst)
        ?? choices.Find(static c => c is Button { Kind: ButtonKind.Main })
        ?? choices.Find(static c => c is not Button { IsBack: true })
        ?? choices[0];

    static Mission? Runs =>
        MissionController.Current is { restrictMissionStarts: true } missions
            ? missions.activatedMission
            : null;

    /// <summary>Back to the start the first times, which fails the mission; then from checkpoint to checkpoint.</summary>
    static void Drive(Mission mission, ref int failures)
    {
        var driver = (MobileCarController)PlayerVehicle.Driver!;
        // The first drive waits until its driver has found the throttle.
        for (int i = 0; i < 1500 && driver.waitToStart; i++)
            Hands.Frame(static () => Input.SetKey(Key.W, true));
        Hands.Frame(static () => Input.SetKey(Key.W, false));
        if (failures > 0)
        {
            failures--;
            driver.RestartCar();
        }
        for (int i = 0; i < 60 && Runs != null; i++)
        {
            CapsuleCollider[] way = [.. mission.Checkpoints, mission.MissionEndPoint!];
            driver.body!.Position =
                way[Math.Min(mission.checkNo, way.Length - 1)].Position + new Vector3(0, 1.5f, 0);
            driver.body.Velocity = Vector3.Zero;
            Frames(20);
        }
        Frames(200);
    }
}
