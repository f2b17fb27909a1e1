using System.Collections;
using System.Globalization;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>The screen after a run, crawl, race or derby: what was reached, and what it pays.</summary>
public partial class UIManager
{
    /// <summary>Points for a lesson's drive, whatever comes of it.</summary>
    public const int LessonReward = 20_000;

    /// <summary>The player's vehicle did not get to the end.</summary>
    public bool dead;
    public int lastMissionAiLevel = 1;

    /// <summary>Points of the last finished mission.</summary>
    public int lastMissionReward;

    public Text WinMenuTitleText = null!;
    public GameObject? WinMenuRaceParent;
    public GameObject? WinMenuMissionParent;
    public Text WinMenuRewardText = null!;
    public Text WinMenuMissionRewardText = null!;
    public Text WinMenuTimeRewardText = null!;
    public Text WinMenuHighscoreText = null!;
    public Text WinMenuTimeText = null!;
    public Text WinMenuParTimeText = null!;

    /// <summary>Explains how crawls open.</summary>
    public GameObject? WinMenuCrawlInfoButton;
    public GameObject? WinMenuTrophies;
    public GameObject? WinMenuTimeTrophies;

    /// <summary>For arriving, for the target time and for a record.</summary>
    public Picture[] WinMenuMedals = [];

    /// <summary>What can be played from now on.</summary>
    public Text WinMenuUnlockText = null!;

    public Text WinMenuPlaceText = null!;
    public Text WinMenuRewardForPlaceText = null!;
    public Text? WinMenuDestroyedCars;
    public Text WinMenuYouWonText = null!;

    // What comes on top, in gold and rare parts.
    public GameObject? WinGoldParent;
    public GameObject? WinRpParent;
    public GameObject? WinDamageParent;
    public Text WinGoldText = null!;
    public Text WinRpText = null!;
    public Text WinDamageText = null!;
    public GameObject? WinRaceBonusParent;
    public GameObject? WinRaceGoldParent;
    public GameObject? WinRaceRpParent;
    public GameObject? WinRaceDamageParent;
    public Text WinRaceGoldText = null!;
    public Text WinRaceRpText = null!;
    public Text WinRaceDamageText = null!;

    /// <summary>Offers more points for watching an advert; there only while one can be shown.</summary>
    public Button? WinMenuSpecialRewardButton;

    // Have no place in the day's event and in lessons, or in a room.
    public List<GameObject> WinMenuDisableableDaily = [];
    public List<GameObject> WinMenuDisableableMp = [];

    /// <summary>Makes a menu, so that it can be filled in before it opens.</summary>
    internal void Prepare(MenusEnum menu)
    {
        if (!IsPresent(Menus[(int)menu]))
            SpawnMenu((int)menu);
    }

    static string Grouped(int amount) => amount.ToString("### ##0", CultureInfo.InvariantCulture);

    /// <summary>Points with their sign.</summary>
    internal static string Points(int amount) => $"{Grouped(amount)} {CurrencySprites.points}";

    /// <summary>Points as they are paid, with what the player's multiplier makes of them.</summary>
    internal static string PointsLine(int points)
    {
        float factor = MoneyManager.Instance is { } wallet ? wallet.mult : 1;
        return factor > 1
            ? Product(
                "FFFFFF",
                factor.ToString("#.00", CultureInfo.InvariantCulture),
                Grouped(points),
                Grouped(Maths.Round(factor * points))
            )
                + " "
                + CurrencySprites.points
            : Points(points);
    }

    /// <summary>Gold or rare parts, which the account counts twice.</summary>
    static string AccountLine(int amount, string colour, string sprite) =>
        Product(
            colour,
            $"{amount}",
            $"{BackendLogin.CurrencyMultiplier}",
            $"{amount * BackendLogin.CurrencyMultiplier}"
        )
        + " "
        + sprite;

    /// <summary>A small, pale sum before its large result.</summary>
    static string Product(string colour, string a, string b, string result) =>
        $"<size=60%><color=#{colour}99>{a} x {b} = <size=100%><color=#{colour}FF>{result}";

    static string GoldLine(int amount) => AccountLine(amount, "FFFF00", CurrencySprites.gold);

    static string PartsLine(int amount) => AccountLine(amount, "CBC5DB", CurrencySprites.rareParts);

    static void ShowLine(GameObject? line, Text label, bool show, string text)
    {
        Show(line, show);
        if (show)
            label.Content = text;
    }

    static void ShowAll(List<GameObject> parts, bool show)
    {
        foreach (GameObject part in parts)
            part.Active = show;
    }

    /// <summary>The day's event and lessons lead on by themselves.</summary>
    static bool IsLed =>
        GameStateManager.Instance is { dailyRaceMode: true } or { ftueActive: true };

    /// <summary>Saves, and lays the screen out for a race (derbies too) or for a run.</summary>
    public void SetupWinScreen(bool race, int gd, int rp, int damBonus)
    {
        Prepare(MenusEnum.WinMenu);
        NativeManager.SaveData(false, false);
        Show(WinMenuRaceParent, race);
        Show(WinMenuMissionParent, !race);
        Show(WinMenuMedals[0].Object.Parent, !race);
        Show(WinMenuTrophies, false);
        Show(WinMenuCrawlInfoButton, false);
        WinMenuRewardText.Object.Active = race;
        WinMenuMissionRewardText.Object.Active = !race;
        ShowAll(WinMenuDisableableDaily, !IsLed);
        if (MultiplayerManager.InRoom)
            ShowAll(WinMenuDisableableMp, false);
    }

    /// <summary>Fills the screen for a run or crawl that took so many seconds, and asks the account for its part. Answers the points for being quick.</summary>
    public void SetUpMissionWinScreen(
        int missionIndex,
        int timel,
        string niceTimeL,
        int targetTime,
        int timeLimit,
        int missionReward,
        bool crawlRoute,
        int damBonus,
        out int addition
    )
    {
        bool daily = GameStateManager.Instance.dailyRaceMode;
        bool inTime = timel <= targetTime;
        WinMenuParTimeText.Content = MissionSelectionManager.Minutes(targetTime);
        WinMenuTimeText.Content = niceTimeL;
        WinMenuTimeText.Tone = inTime ? Tone.Good : Tone.Warning;
        Award(1, inTime);
        int gold = 0;
        int parts = 0;
        addition = 0;
        if (inTime)
        {
            addition = (int)MathF.Min(0.2f * missionReward, 50 * (targetTime - timel));
            if (BackendLogin.Instance.LoggedIn)
            {
                gold = Math.Clamp(missionReward / 600, 1, 15);
                // As much below the target as that is below the limit.
                parts = (float)timel * timeLimit <= (float)targetTime * targetTime ? 1 : 0;
            }
        }
        if (daily)
        {
            (gold, parts, damBonus) = (3 * gold, 3 * parts, 2 * damBonus);
            addition = Maths.Round(addition * Mission.DailyFactor);
            missionReward = Maths.Round(missionReward * Mission.DailyFactor);
        }
        // All that the screen names.
        BackendLogin.Instance.StartCloudCompleteMissionRew(gold + damBonus, parts);
        ShowLine(WinGoldParent, WinGoldText, gold > 0, GoldLine(gold));
        ShowLine(WinRpParent, WinRpText, parts > 0, PartsLine(parts));
        WinMenuTimeRewardText.Content = Points(addition);
        WinMenuTimeRewardText.Tone = addition < 1 ? Tone.Bad : Tone.Good;
        WinMenuMissionRewardText.Content = PointsLine(addition + missionReward);
        WinMenuTitleText.Content = crawlRoute
            ? T("CrawlComplete", missionIndex - 10)
            : T("MissionComplete", missionIndex);
        Show(WinMenuCrawlInfoButton, crawlRoute && !daily);
        ShowLine(WinDamageParent, WinDamageText, damBonus > 0, GoldLine(damBonus));
    }

    /// <summary>Tells what else can be played from now on, if anything.</summary>
    public void ShowUnlocked(string names)
    {
        Prepare(MenusEnum.WinMenu);
        WinMenuUnlockText.Object.Active = names != "";
        WinMenuUnlockText.Content = T("NowOpen", names);
    }

    /// <summary>A medal that was missed stays grey.</summary>
    void Award(int medal, bool won) => WinMenuMedals[medal].Tone = won ? Tone.Accent : Tone.Quiet;

    /// <summary>Names the best time before this one, and says whether this one is better.</summary>
    internal void ShowRecord(string before, bool isBeaten)
    {
        WinMenuHighscoreText.Content = before;
        Show(WinMenuTimeTrophies, isBeaten);
        Award(2, isBeaten);
    }

    /// <summary>The last touch: the record before this run, in words and seconds. Then the screen opens.</summary>
    public void FinishShowingWinScreen(string niceTimeOHS, int oldhs, int timel, int missionReward)
    {
        ShowRecord(niceTimeOHS, timel < oldhs);
        lastMissionReward = missionReward;
        ShowMenuWithAdAfterFinish((int)MenusEnum.WinMenu);
    }

    /// <summary>Fills the screen for a race or derby, and asks the account for its part.</summary>
    public void SetUpRaceWinScreen(int place, int rew, int rp, int damBonus)
    {
        NativeManager.SaveData(false, false);
        WinMenuPlaceText.Content = dead ? "DNF" : AddOrdinal(place);
        WinMenuRewardForPlaceText.Content = dead
            ? T("RewardColon")
            : T("RewardForPlace", AddOrdinal(place));
        int forCars = (int)(Math.Clamp(1 + 0.5f * lastMissionAiLevel, 1, 4) * 500 * derbyKills);
        WinMenuDestroyedCars!.Content = T("DestroyedCars", derbyKills, Grouped(forCars));
        bool won = place == 1 && !dead;
        Show(WinMenuTrophies, won);
        Show(WinRaceBonusParent, won);
        WinMenuYouWonText.Content = T(
            won ? "YouWon"
            : dead ? "YourVehicleDestroyed"
            : "YouFinished"
        );
        ShowLine(WinRaceGoldParent, WinRaceGoldText, rew > 0, GoldLine(rew));
        ShowLine(WinRaceRpParent, WinRaceRpText, rp > 0, PartsLine(rp));
        ShowLine(WinRaceDamageParent, WinRaceDamageText, damBonus > 0, GoldLine(damBonus));
        dead = false;
        BackendLogin.Instance.StartCloudCompleteMissionRew(damBonus + rew, rp);
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MoneyEarn,
            $"Earned {rew} gold and {rp} rp for mission"
        );
    }

    /// <summary>A place as it is said: 1st, 2nd, 11th.</summary>
    public static string AddOrdinal(int num)
    {
        if (num <= 0)
            return $"{num}";
        string suffix =
            num % 100 is 11 or 12 or 13 ? "th"
            : num % 10 == 3 ? "rd"
            : num % 10 == 2 ? "nd"
            : num % 10 == 1 ? "st"
            : "th";
        return num + T(suffix);
    }

    /// <summary>Whoever shows adverts says whether one is there to be watched.</summary>
    public void SpecialRewardButtonsSetActive(bool state)
    {
        if (WinMenuSpecialRewardButton == null)
            return;
        WinMenuSpecialRewardButton!.Object.Active = state;
        if (state)
            StartRoutine(SpecialRewardWaiter());
    }

    /// <summary>Shows an advert that pays a part of the last reward once more.</summary>
    public void ShowMultiplierRewardedVideo()
    {
        Banner adverts = Banner.Instance;
        adverts.videoReward = Math.Clamp(Maths.Round(0.25f * lastMissionReward), 1000, 25_000);
        adverts.specialReward = true;
        adverts.ShowVideo();
    }

    /// <summary>Shows an advert that pays a fixed number of points.</summary>
    public void ShowRewardedVideo()
    {
        Banner adverts = Banner.Instance;
        (adverts.videoReward, adverts.specialReward) = (Banner.UsualReward, false);
        adverts.ShowVideo();
    }

    /// <summary>Names a part of the last reward as soon as there is one.</summary>
    IEnumerator SpecialRewardWaiter()
    {
        while (lastMissionReward == 0)
            yield return null;
        int offer = Math.Clamp(Maths.Round(0.25f * lastMissionReward), 1000, 20_000);
        if (WinMenuSpecialRewardButton != null)
            WinMenuSpecialRewardButton!.Label = T(
                "arbitraryReward",
                offer.ToString("### ### ###", CultureInfo.InvariantCulture).TrimStart()
            );
    }
}
