using System.Collections;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The day's event in the menus: its button, the time to the next one, and the screen that shows its vehicle.</summary>
public partial class UIManager
{
    /// <summary>By kind of event: how its texts end, and its picture.</summary>
    static readonly (string Text, string Icon)[] dailyKinds =
    [
        ("Mission", "flag"),
        ("Race", "trophy"),
        ("Derby", "warning"),
    ];

    /// <summary>The day after the one on which the game was started.</summary>
    static readonly DateTime tomorrow = DateTime.Today.AddDays(1);

    /// <summary>Leads to the event; the main menu has it.</summary>
    public Button? DailyButton;

    /// <summary>Shows what kind of event it is; only while it is open.</summary>
    public Picture? DailyButtonImage;
    public Picture? DailyButtonLevel;
    public Text? DailyButtonText;
    public Text? DailyButtonLine;

    /// <summary>Starts the event.</summary>
    public Button? DailyPlayButton;
    public Text? DailyVehicleTimer;

    /// <summary>What is left of the day.</summary>
    string timeToNextDay = "";

    /// <summary>The countdown, which runs from the first time that the button is shown.</summary>
    Routine? DailyWaiter;

    // The event's vehicle is being brought or put away.
    bool waitingForABitDaily;
    bool waitingToDisableDaily;

    /// <summary>Brings the main menu's button up to date.</summary>
    public void PrepareDailyButton()
    {
        if (DailyButton == null)
            return;
        GameStateManager game = GameStateManager.Instance;
        DailyButton!.Object.Active = game.initedDaily;
        if (!game.initedDaily)
            return;
        bool isOnline = BackendLogin.Instance.LoggedIn;
        bool isOpen = game.dailyRacePending && isOnline;
        DailyButton.Interactable = isOpen;
        DailyButtonImage!.Object.Active = isOpen;
        DailyRaceInfoShort today = game.currentDailyRaceInfo!;
        DailyButtonLevel!.Sprite = MissionPanel.PictureOf(today.dailyMissionLevel);
        DailyButtonLine!.Content = isOpen
            ? $"{MissionSelectionManager.GetLevelName(today.dailyMissionLevel)} - {today.presetName}"
            : T("DailyEvent");
        if (!isOnline)
        {
            DailyButtonText!.Content = "OFFLINE";
            return;
        }
        if (isOpen)
        {
            (string kind, string icon) = dailyKinds[today.dailyMissionType];
            DailyButtonText!.Content = T("daily" + kind);
            DailyButtonImage.Sprite = Sprite.Icon(icon);
        }
        CalcTimeToNextDay();
        DailyWaiter ??= StartRoutine(OncePerSecondUpdaterDailyText());
    }

    /// <summary>Shows how long it is to the next event.</summary>
    void CalcTimeToNextDay()
    {
        TimeSpan left = tomorrow - DateTime.Now;
        timeToNextDay =
            left <= TimeSpan.Zero
                ? "--:--:--"
                : $"{(int)left.TotalHours:00}:{left.Minutes:00}:{left.Seconds:00}";
        if (!GameStateManager.Instance.dailyRacePending)
            Write(DailyButtonText, $"{T("AvailableIn")} {timeToNextDay}");
        Write(DailyVehicleTimer, timeToNextDay);

        static void Write(Text? label, string text)
        {
            if (label != null)
                label!.Content = text;
        }
    }

    IEnumerator OncePerSecondUpdaterDailyText()
    {
        while (true)
        {
            yield return Wait.RealSeconds(1);
            if ((MenusEnum)currentMenu is MenusEnum.MainMenu or MenusEnum.DailyRace)
                CalcTimeToNextDay();
        }
    }

    /// <summary>The menu is entered from the event: its screen comes first, and the yard is built only when the player leaves it.</summary>
    void ReturnToDaily()
    {
        if (BackendLogin.Instance.LoggedIn)
        {
            SetUpDailyRaceMenu();
            return;
        }
        GameStateManager.Instance.postDailyRace = false;
        FirstMenu = MenusEnum.MainMenu;
        Yard.Living()?.Init();
    }

    /// <summary>Opens the event's screen with its vehicle in the yard.</summary>
    public void SetUpDailyRaceMenu()
    {
        if (!BackendLogin.Instance.LoggedIn || waitingForABitDaily || waitingToDisableDaily)
            return;
        GameStateManager.Instance.dailyVehicleSelectedInMenu = true;
        (camXrotation, camYrotation) = (270, 5);
        StartRoutine(WaitABitForDaily());
    }

    IEnumerator WaitABitForDaily()
    {
        waitingForABitDaily = true;
        GameStateManager game = GameStateManager.Instance;
        try
        {
            yield return DarkenSteps(null);
            GameObject? vehicle = Yard!.SpawnDailyCar(game.currentDailyRaceInfo!.preset);
            while (vehicle != null && vehicle!.Get<VehicleInfo>() is { spawning: true })
                yield return null;
            yield return Wait.RealSeconds(0.1f);
            ShowDaily(vehicle);
            firstMenuShown = true;
            yield return UnDarkenSteps(null);
            if (!Preferences.Has("dailyInfoShown"))
            {
                Preferences.SetInt("dailyInfoShown", 1);
                ShowModalEnum(ModalsEnum.DailyMissionInfoModal);
            }
            if (game.postDailyRace)
                yield return Wait.Seconds(2);
        }
        finally
        {
            game.postDailyRace = waitingForABitDaily = false;
            EndDarkness();
        }
    }

    void ShowDaily(GameObject? vehicle)
    {
        Prepare(MenusEnum.DailyRace);
        Get<MissionSelectionManager>()!.SetupDailyMissionInfo();
        GameStateManager game = GameStateManager.Instance;
        DailyPlayButton!.Object.Active = game.dailyRacePending;
        DailyPlayButton.Label = T(
            "start" + dailyKinds[game.currentDailyRaceInfo!.dailyMissionType].Text
        );
        ShowDailyVehicle(vehicle);
        ShowMenuEnum(MenusEnum.DailyRace);
        CalcTimeToNextDay();
    }

    /// <summary>Leaves the event's screen.</summary>
    public void DisableDailyRaceMenu() => LeaveDailyRaceFor(MenusEnum.MainMenu);

    public void LeaveDailyRaceFor(MenusEnum next)
    {
        if (!waitingForABitDaily && !waitingToDisableDaily)
            StartRoutine(PutDailyAway(false, next));
    }

    /// <summary>The yard as usual, or with the event's vehicle in it.</summary>
    IEnumerator PutDailyAway(bool isBought, MenusEnum next = MenusEnum.MainMenu)
    {
        waitingToDisableDaily = true;
        try
        {
            GameStateManager.Instance.dailyVehicleSelectedInMenu = false;
            yield return DarkenSteps(null);
            MenuGarageCarSpawner yard = Yard!;
            yard.DespawnDailyCar();
            if (isBought)
                yard.DestroyAll(false);
            while (isBought && yard.initialized)
                yield return null;
            // It isn't there yet for whoever came from the event.
            if (!yard.initialized)
                yard.Init();
            while (!yard.initialized)
                yield return null;
            yard.SetOwnedCar(yard.garageIndex, out camXrotation);
            if (isBought)
                EnterGarage();
            else
                ShowMenuEnum(next);
            yield return UnDarkenSteps(null);
        }
        finally
        {
            waitingToDisableDaily = false;
            EndDarkness();
        }
    }

    public void StartDailyRace()
    {
        GameStateManager game = GameStateManager.Instance;
        if (!game.dailyRacePending || waitingForABitDaily || waitingToDisableDaily)
            return;
        ShowMenuEnum(MenusEnum.LoadingPanel);
        game.currentDailyRaceInfo!.Renew();
        (game.dailyVehicleSelectedInMenu, game.dailyRaceMode) = (false, true);
        Get<MissionSelectionManager>()!.PreselectDailyRace();
    }
}
