using System.Collections;
using static Vostrane.Game.GameEventLogger;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The tutorial for new players: a look at the yard (stage 1), a drive in a borrowed vehicle (2), then buying a first truck
/// and getting to know the garage (3 to 6).
/// </summary>
public sealed partial class Lesson(UIManager ui)
{
    /// <summary>
    /// The tutorial's first drive for players who choose rock crawling: the level's number, the type of mission (0 run or
    /// crawl, 1 race), and the mission's index among those of its type. <see cref="firstRace"/> is the drive for those who
    /// choose a race.
    /// </summary>
    static readonly (int Level, int Type, int Mission) firstCrawl = (7, 0, 9);
    static readonly (int Level, int Type, int Mission) firstRace = (5, 1, 5);

    /// <summary>
    /// True if the player skips the tutorial because he knows the game. It then ends once his vehicle has a name and a winch.
    /// </summary>
    internal bool skippingTutorial;

    /// <summary>
    /// True if the player left the tutorial's first drive early. He then chooses again whether to drive a crawl or a race,
    /// without another welcome by the guide.
    /// </summary>
    bool choosesAgain;

    /// <summary>The camera's flight in front of the yard's vehicles while the guide speaks.</summary>
    IntroFlight? ftueCamAnimator;

    /// <summary>
    /// Controls that are hidden during the tutorial, as they would only distract a new player. Those in <see
    /// cref="NonInteractableInFtue"/> stay visible, but can't be used.
    /// </summary>
    public List<GameObject> DisableInFtue = [];
    public List<Selectable> NonInteractableInFtue = [];

    internal void HideShowNonFtueItems(bool hide)
    {
        foreach (GameObject item in DisableInFtue)
            item.Active = !hide;
        foreach (Selectable button in NonInteractableInFtue)
            button.Interactable = !hide;
    }

    /// <summary>Records for the statistics, and in the event log, that a new player has reached a step of the tutorial.</summary>
    /// <param name="step">The step's name.</param>
    /// <param name="reported">Its name in the statistics, if that differs.</param>
    static void ReportStep(string step, string? reported = null)
    {
        Analytics.DesignEvent("FTUE:" + (reported ?? step));
        LogEvent(eventType.Ftue, step);
    }

    /// <summary>Seconds of the camera's flight before the first menu opens in front of it.</summary>
    const float FlightAlone = 2;

    /// <summary>Fades in the yard with the two vehicles to choose from.</summary>
    IEnumerator FtueAnimationCoroutine()
    {
        Log.Detail($"ftue animation coroutine");
        ui.darkening = true;
        ui.ShowModalEnum(ModalsEnum.SolidBlocker);
        ui.Cover.Alpha = 1;
        yield return null;
        HideShowNonFtueItems(true);
        if (ui.Yard.Living() is not { } yard)
            yield break;
        yard.SpawnFtueVehicle();
        ftueCamAnimator = GameObject.FindByTag("MainCamera")?.Get<IntroFlight>();
        if (ftueCamAnimator != null)
            ftueCamAnimator!.Enabled = ftueCamAnimator.animating = !choosesAgain;
        while (yard.AreFtueVehiclesSpawning)
            yield return null;
        ui.CloseMenu((int)MenusEnum.LoadingPanel);
        while (ui.Cover.Alpha > 0.04f)
        {
            ui.Cover.Alpha *= 0.8f;
            yield return Wait.PhysicsStep;
        }
        ui.HideModalEnum(ModalsEnum.SolidBlocker);
        ui.darkening = false;
        if (!choosesAgain)
            yield return Wait.Seconds(FlightAlone);
        if (ui.currentMenu != (int)MenusEnum.CarSelectionMenu)
            ui.ShowMenuEnum(ui.Opening.FirstMenu);
        ui.Opening.firstMenuShown = true;
        // Finds the settings that suit this machine, while the player reads.
        if (!choosesAgain)
            QualityBenchmark.Run();
    }

    /// <summary>Lets the player choose his first drive: the two vehicles for it stand in the yard.</summary>
    public void FtueContinueStage1()
    {
        Session.Current.GoOnWithFtue(1);
        ReportStep("Stage1");
        if (ftueCamAnimator != null)
            ftueCamAnimator!.animating = ftueCamAnimator.Enabled = false;
        ui.ShowMenuEnum(MenusEnum.FtueRaceOrCrawl);
    }

    /// <summary>Starts the first drive, a crawl over rocks or a race.</summary>
    public void FtueRaceOrCrawl(bool crawl)
    {
        FtueStartStage2();
        Session.Current.ftueCrawl = crawl;
        ReportStep(crawl ? "Crawl" : "Race");
        ui.StartRoutine(GoToFirstDrive(crawl ? firstCrawl : firstRace));
    }

    IEnumerator GoToFirstDrive((int Level, int Type, int Mission) drive)
    {
        // A loading screen would spoil the measurement of how fast this machine draws.
        if (QualityBenchmark.IsRunning)
            BlockScreen();
        while (QualityBenchmark.IsRunning)
            yield return null;
        ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        ui.MissionStart.GoTo(drive.Level, drive.Type, drive.Mission);
    }

    void FtueStartStage2()
    {
        Session.Current.GoOnWithFtue(2);
        ReportStep("Stage2");
    }

    /// <summary>Begins stage 3 of the tutorial after the first drive is won: the player buys a vehicle.</summary>
    public void FtueStartStage3()
    {
        Session.Current.GoOnWithFtue(3);
        ReportStep("Stage3");
    }

    public void AskToSkipTutorial() => SkipTutorial();

    /// <summary>
    /// Skips the tutorial's first drive. The player gets the points that he would have earned by it, and goes on at the
    /// dealership.
    /// </summary>
    public void SkipTutorial()
    {
        if (MoneyManager.Instance is { } wallet)
            wallet.EarnMoney(MissionResults.LessonReward);
        Session.Current.GoOnWithFtue(3);
        ReportStep("SKIP");
        if (ftueCamAnimator != null)
            ftueCamAnimator!.animating = ftueCamAnimator.Enabled = false;
        if (ui.Yard.Living() is { } yard)
            yard.DespawnFtueVehicles();
        ui.Opening.FirstMenu = MenusEnum.VehicleShopCategories;
        ShowNewTrucks();
        ui.RefreshPointsBalance();
        skippingTutorial = true;
    }

    /// <summary>
    /// Ends the tutorial for a player who skipped it, as soon as his truck has a name. The winch is fitted without an
    /// explanation.
    /// </summary>
    internal void EndSkipped()
    {
        Purchase.Buy(
            Order.ForSelected(new Goods.Level(UpgradeOffer.Winch, 1), Currency.Points, 0),
            _ => EndFtue()
        );
    }

    /// <summary>
    /// Ends the tutorial. The player stays in the workshop, to go on with his vehicle there; if he skipped the tutorial, the
    /// main menu opens instead.
    /// </summary>
    internal void EndFtue()
    {
        Session.Current.EndFtue();
        HideShowNonFtueItems(false);
        if (skippingTutorial)
        {
            if (ui.Yard.Living() is { } yard)
                yard.ParkVehicleFromGarage(yard.garageIndex);
            ui.ShowMenuEnum(MenusEnum.MainMenu);
        }
        else
            ui.RefreshScreens();
        ui.AdConsent.ProcessConsent();
        ReportStep("Complete");
    }

    internal void BeginLesson()
    {
        choosesAgain = ui.isMenu && Session.Current.ftueStage == 2;
        if (choosesAgain)
            Session.Current.GoOnWithFtue(1);
        ChooseLesson();
        HideShowNonFtueItems(true);
        if (ui.isMenu && Session.Current.ftueStage == 1)
            ui.StartRoutine(FtueAnimationCoroutine());
        else if (ui.isMenu && Session.Current.ftueStage == 3)
            ui.StartRoutine(FtueShopCoroutine());
    }

    /// <summary>Sets the menu that the game opens first to the one where the player's tutorial continues.</summary>
    internal void ChooseLesson()
    {
        if (Session.Current.ftueActive)
            ui.Opening.FirstMenu = Session.Current.ftueStage switch
            {
                1 => choosesAgain ? MenusEnum.FtueRaceOrCrawl : MenusEnum.FtueMenu,
                2 => MenusEnum.InGameUI,
                _ => MenusEnum.VehicleShopCategories,
            };
    }

    /// <summary>
    /// Highlights the control that a new player should use next. The open menu must be laid out already.
    /// </summary>
    /// <param name="target">The control.</param>
    /// <param name="words">What the guide says about it.</param>
    /// <param name="isFree">Whether the player may use other controls, too.</param>
    public void SetFtueTargeterTarget(RectArea? target, string words = "", bool isFree = false)
    {
        // Highlighting a hidden control would block the whole screen, for example if a truck has no part to remove.
        if (target == null || !target!.Object.ActiveInHierarchy)
            return;
        ui.ShowModalEnum(ModalsEnum.HighlightBlocker);
        ui.ScreenOf<HighlightScreen>(ModalsEnum.HighlightBlocker).PointAt(target, words, isFree);
        // The focus of keys and gamepad goes there, too. Otherwise two controls would look as if they had it.
        if (Input.KeysWereLast)
            target.Get<Button>()?.Focus();
    }

    /// <summary>Waits a frame, until a menu that has just opened is laid out, and then continues the tutorial.</summary>
    internal IEnumerator WaitAFrameForTargeter()
    {
        yield return null;
        FtueContinueStage3();
    }

    /// <summary>
    /// Opens the dealership's menu for a player who has left its new vehicles without buying one, and highlights the way back.
    /// </summary>
    void FtueContinueStage3()
    {
        ui.ShowMenuEnum(ui.Opening.FirstMenu);
        PointAtNext(MenusEnum.VehicleShopCategories);
    }

    /// <summary>Holds the first drive at its start until the player has found the throttle.</summary>
    internal void WaitForThrottle()
    {
        if (!ui.isMenu && Session.Current.ftueStage == 2)
            Session.Current.ftueMissionPause = true;
    }

    /// <summary>Lets the mission of the first drive begin, now that the player knows how to drive off.</summary>
    internal void BeginFirstMission()
    {
        if (!Session.Current.ftueMissionPause)
            return;
        // With rear wheels that steer, the lent crawler turns so sharply that newcomers drove up the canyon's wall.
        PlayerVehicle.Current.Living()?.CycleRearSteeringMode(0);
        Session.Current.ftueMissionPause = false;
    }
}
