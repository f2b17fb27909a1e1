using System.Collections;
using static Vostrane.Game.GameEventLogger;

namespace Vostrane.Game;

/// <summary>
/// Leads a newcomer from a first look at the yard (stage 1) through a drive in a vehicle that is lent to him (2) to a
/// truck of his own and around the garage (3 to 6).
/// </summary>
public partial class UIManager
{
    /// <summary>The lent vehicles drive here: level, kind (0 a run or crawl, 1 a race) and place in the level's list.</summary>
    static readonly (int Level, int Type, int Mission) firstCrawl = (7, 0, 9);
    static readonly (int Level, int Type, int Mission) firstRace = (5, 1, 5);

    /// <summary>The newcomer knows his way: the tour ends with the winch.</summary>
    bool skippingTutorial;

    /// <summary>Flies around the yard while the guide speaks.</summary>
    IntroFlight? ftueCamAnimator;

    /// <summary>Would only lead a newcomer away from what he is being shown.</summary>
    public List<GameObject> DisableInFtue = [];
    public List<Selectable> NonInteractableInFtue = [];

    void HideShowNonFtueItems(bool hide)
    {
        foreach (GameObject item in DisableInFtue)
            item.Active = !hide;
        foreach (Selectable button in NonInteractableInFtue)
            button.Interactable = !hide;
    }

    /// <summary>Writes down how far newcomers get.</summary>
    static void ReportStep(string step, string? reported = null)
    {
        Analytics.DesignEvent("FTUE:" + (reported ?? step));
        LogEvent(eventType.Ftue, step);
    }

    /// <summary>Out of the dark, over the yard with the two vehicles to choose from.</summary>
    IEnumerator FtueAnimationCoroutine()
    {
        Log.Detail($"ftue animation coroutine");
        ShowHideBGPanel(false);
        darkening = true;
        ShowModalEnum(ModalsEnum.SolidBlocker);
        Cover.Alpha = 1;
        yield return null;
        HideShowNonFtueItems(true);
        if (Yard.Living() is not { } yard)
            yield break;
        yard.SpawnFtueVehicle();
        ftueCamAnimator = GameObject.FindByTag("MainCamera")?.Get<IntroFlight>();
        if (ftueCamAnimator != null)
            ftueCamAnimator!.Enabled = ftueCamAnimator.animating = true;
        while (yard.AreFtueVehiclesSpawning)
            yield return null;
        CloseMenu((int)MenusEnum.LoadingPanel);
        while (Cover.Alpha > 0.04f)
        {
            Cover.Alpha *= 0.8f;
            yield return Wait.PhysicsStep;
        }
        HideModalEnum(ModalsEnum.SolidBlocker);
        darkening = false;
        yield return Wait.Seconds(4);
        if (currentMenu != (int)MenusEnum.CarSelectionMenu)
            ShowMenuEnum(FirstMenu);
        firstMenuShown = true;
    }

    /// <summary>The guide greets; meanwhile it is found out how well this machine can draw.</summary>
    public void FtueShowFirstMessage()
    {
        GameStateManager.Instance.ftueStage = 1;
        ShowSmallInfoModalWithGetText("CheckPerf", Greet);
        GameStateManager.Instance.BenchmarkFps();
        ReportStep("Stage1");

        void Greet() =>
            ShowCharMessageLocalized(
                "ftueStage1Title1",
                "ftueStage1Body1",
                () =>
                    ShowCharMessageLocalized(
                        "ftueStage1Title2",
                        "ftueStage1Body2",
                        FtueContinueStage1
                    )
            );
    }

    void FtueContinueStage1()
    {
        if (ftueCamAnimator != null)
            ftueCamAnimator!.animating = ftueCamAnimator.Enabled = false;
        ShowMenuEnum(MenusEnum.FtueRaceOrCrawl);
    }

    /// <summary>The first drive: a crawl over rocks, or a race.</summary>
    public void FtueRaceOrCrawl(bool crawl)
    {
        FtueStartStage2();
        GameStateManager.Instance.ftueCrawl = crawl;
        ReportStep(crawl ? "Crawl" : "Race");
        ShowMenuEnum(MenusEnum.LoadingPanel);
        (int level, int type, int mission) = crawl ? firstCrawl : firstRace;
        Get<MissionSelectionManager>()!.PreselectMissionAndLoadLevel(level, type, mission);
    }

    void FtueStartStage2()
    {
        GameStateManager.Instance.ftueStage = 2;
        ReportStep("Stage2");
    }

    /// <summary>The first drive is won: now for a vehicle of his own.</summary>
    public void FtueStartStage3()
    {
        GameStateManager.Instance.ftueStage = 3;
        ReportStep("Stage3");
    }

    public void AskToSkipTutorial() => SkipTutorial();

    /// <summary>Gives what the first drive would have brought, and goes to the dealer.</summary>
    public void SkipTutorial()
    {
        if (MoneyManager.Instance is { } wallet)
            wallet.EarnMoney(Mission.LessonReward);
        GameStateManager.Instance.ftueStage = 3;
        ReportStep("SKIP");
        if (ftueCamAnimator != null)
            ftueCamAnimator!.animating = ftueCamAnimator.Enabled = false;
        if (Yard.Living() is { } yard)
            yard.DespawnFtueVehicles();
        FirstMenu = MenusEnum.VehicleShopCategories;
        FtueContinueStage3();
        StartRoutine(WaitAFrameForTargeter());
        ShowHideBGPanel(true);
        RefreshPointsBalance();
        skippingTutorial = true;
    }

    void EndFtue()
    {
        GameStateManager game = GameStateManager.Instance;
        (game.ftueStage, game.ftueActive) = (0, false);
        // Who began without the guide has not had his machine tried.
        needBenchmark |= skippingTutorial;
        HideShowNonFtueItems(false);
        if (Yard.Living() is { } yard)
            yard.ParkVehicleFromGarage(yard.garageIndex);
        ShowMenuEnum(MenusEnum.MainMenu);
        ProcessConsent();
        ReportStep("Complete");
    }
}
