using System.Collections;

namespace Vostrane.Game;

/// <summary>
/// Shows the player news from his account: balances, messages, the contents of crates, and an explanation of gold when he
/// first gets some.
/// </summary>
public sealed class AccountNews(UIManager ui)
{
    /// <summary>The player's inbox: gifts and messages from the game's server.</summary>
    public Inbox Inbox => field ??= new(BackendLogin.Instance, Read);

    /// <summary>
    /// Starts (true) or stops (false) reacting to changes of the account, the season's date, opened crates and store
    /// purchases.
    /// </summary>
    internal void Hear(bool hear)
    {
        BackendLogin.Changed -= ui.RefreshScreens;
        Season.TimeTold -= ui.Opening.ShowSeason;
        NativeManager.CrateOpened -= ShowCrate;
        StoreService.Granted -= ShowPurchase;
        if (!hear)
            return;
        BackendLogin.Changed += ui.RefreshScreens;
        Season.TimeTold += ui.Opening.ShowSeason;
        NativeManager.CrateOpened += ShowCrate;
        StoreService.Granted += ShowPurchase;
    }

    void Read(string letter) => ui.StartRoutine(ReadLater(letter));

    /// <summary>Shows a message from the player's inbox as soon as the main menu is ready and the tutorial is over.</summary>
    IEnumerator ReadLater(string letter)
    {
        while (!ui.Opening.lateStartFinished)
            yield return Wait.RealSeconds(1);
        while (GameObject.FindFirst<MenuGarageCarSpawner>() is not { initialized: true })
            yield return Wait.RealSeconds(1);
        do yield return Wait.RealSeconds(3);
        while (
            !ui.isMenu
            || Session.Current.ftueActive
            || ui.IsModalShown(UIManager.ModalsEnum.CharacterMessage)
        );
        ui.ShowSmallInfoModal(letter);
    }

    void ShowCrate(CrateContents contents)
    {
        // If the window still shows an earlier crate, close and reopen it: that restarts the time for which it stays.
        ui.HideModalEnum(UIManager.ModalsEnum.CrateFoundModal);
        ui.ScreenOf<CrateRewardModal>(UIManager.ModalsEnum.CrateFoundModal)
            .PrepRewardModal(contents);
        ui.ShowModalEnum(UIManager.ModalsEnum.CrateFoundModal);
        ui.UISM.Living()?.PlayKaching();
        // The crate may have contained an item with its own button on the driving screen, so the buttons are refreshed.
        if (contents.Names.Length > 0)
            ui.controlUIManager?.RefreshAvailableControls();
    }

    void ShowPurchase(int points, int gold, int[] things)
    {
        ui.HideModalEnum(UIManager.ModalsEnum.CrateFoundModal);
        ui.ScreenOf<CrateRewardModal>(UIManager.ModalsEnum.CrateFoundModal)
            .PrepSpecialOfferRewardModal(points, gold, things);
        ui.ShowModalEnum(UIManager.ModalsEnum.CrateFoundModal);
        ui.UISM.Living()?.PlayKaching();
        ui.RefreshPointsBalance();
        ui.RefreshScreens();
    }

    void TakeOffer(CrateContents? contents)
    {
        if (contents == null)
            ui.ShowSmallInfoModalWithGetText("specialOfferError", null);
        else
            Notices.Current?.TellIncome(
                Labels.T("TeachCurrenciesMessage", Amounts.Amount(contents.Gold, Currency.Gold))
            );
        ui.RefreshPointsBalance();
    }

    const string Explained = "taughtAboutCurrencies";

    /// <summary>Whether the guide has explained gold to the player.</summary>
    public static bool HasExplainedGold => Preferences.GetBool(Explained);

    const string ToldOfRareParts = "toldOfRareParts";

    /// <summary>
    /// Whether the guide has explained rare parts, because somebody needs more than the player has. Until then no screen
    /// mentions them, and those that he wins or finds wait in his account: two kinds of money are enough for a first hour.
    /// </summary>
    public static bool KnowsRareParts => Preferences.GetBool(ToldOfRareParts);

    /// <summary>
    /// The rare parts that a player has and needs for the next mission of a story, as "rare parts: 1 of 2"; empty if it takes
    /// none, or if the guide will hand them over.
    /// </summary>
    /// <param name="track">Number of the story's series of missions.</param>
    internal static string PartsForStory(int track) =>
        SpecialMissionManager.PartsForNext(track) is > 0 and var parts && KnowsRareParts
            ? Labels.T("RarePartsOf", MoneyManager.Instance.Living()?.RareParts ?? 0, parts)
            : "";

    static readonly Setting<bool> hasFirstParts = new("hasFirstRareParts", false);

    /// <summary>The longest time in seconds to wait for the account to tell the balance with the first rare parts.</summary>
    const double Patience = 3;

    /// <summary>
    /// Pays for the next drive of a story with rare parts of which the player needn't know: he is given enough for the first
    /// ones, and those that he wins wait in his account. He hears of them as soon as he lacks some.
    /// </summary>
    /// <param name="price">The drive's price in rare parts.</param>
    /// <param name="pay">Pays for the drive.</param>
    /// <param name="ask">Shows the price to a player who knows rare parts, or has no account.</param>
    public void SpareFirstParts(int price, Action pay, Action ask)
    {
        if (KnowsRareParts || UIManager.isUnattended || !BackendLogin.Instance.LoggedIn)
            ask();
        else
            ui.StartRoutine(PayFromFirstParts(price, pay, ask));
    }

    IEnumerator PayFromFirstParts(int price, Action pay, Action ask)
    {
        UIManager.BlockScreen();
        if (!hasFirstParts.Value)
            BackendLogin.Instance.Rewards.StartSpecialOfferReward(
                "FirstRareParts",
                contents =>
                {
                    hasFirstParts.Value = contents is not null;
                    ui.RefreshPointsBalance();
                }
            );
        else
            ui.RefreshPointsBalance();
        double end = Clock.RealTime + Patience;
        while (
            MoneyManager.Instance is { } wallet && wallet.RareParts < price && Clock.RealTime < end
        )
            yield return null;
        UIManager.UnblockScreen();
        if (MoneyManager.Instance is { } now && now.RareParts >= price)
        {
            pay();
            yield break;
        }
        Preferences.SetBool(ToldOfRareParts, true);
        Preferences.Save();
        ui.ShowCharMessageLocalized("TeachRarePartsTitle", "TeachRarePartsMessage", ask);
    }

    /// <summary>
    /// Gives gold to a player who bought starter packs before the game had gold, because such packs contain gold now.
    /// </summary>
    public void ConvertStarters()
    {
        string[] gifts = BackendLogin.Instance.Shop.TakeConversions();
        if (gifts.Length == 0)
            return;
        ui.HideModalEnum(UIManager.ModalsEnum.StarterPackModal);
        ui.HideModalEnum(UIManager.ModalsEnum.SpecialOffers);
        foreach (string gift in gifts)
            BackendLogin.Instance.Rewards.StartSpecialOfferReward(
                gift,
                _ => ui.RefreshPointsBalance()
            );
        ui.ShowSmallInfoModalWithGetText("NewStartersMsg");
    }

    /// <summary>
    /// The number of missions after which gold is explained to players who haven't looked for it. Until then everything is
    /// sold for points. Who hears of it late is annoyed about the points that he has spent on upgrades.
    /// </summary>
    const int MissionsBeforeGold = 3;

    /// <summary>
    /// Tells a player with a truck of his own of the people who lend theirs, and explains gold to one who has some missions
    /// behind him. After the day's event that waits for the next visit to the yard, or the event's page, which offers its
    /// vehicle, would be closed.
    /// </summary>
    public void OfferToAccount()
    {
        if (ui.Opening.FirstMenu == UIManager.MenusEnum.DailyRace || TellOfStories())
            return;
        if (NativeManager.playerData3.Progress.missionsCompleted >= MissionsBeforeGold)
            ExplainGold();
    }

    const string ToldOfStories = "toldOfStories";

    /// <summary>
    /// Notes that the player has met one of the people who need him, so that he isn't told of them any more. From then on he
    /// knows that others wait elsewhere.
    /// </summary>
    /// <param name="track">Number of the person's series of missions.</param>
    internal static void Meet(int track)
    {
        Preferences.SetBool(ToldOfStories, true);
        Preferences.SetBool(Awaited, true);
        Preferences.SetBool(Met + track, true);
    }

    const string Awaited = "awaitedByStory";
    const string Met = "metStory";

    /// <summary>
    /// Whether the player has heard of the people who need him, but hasn't spoken yet to the one of this series of missions.
    /// </summary>
    internal static bool IsAwaitedBy(int track) =>
        Preferences.GetBool(Awaited) && !Preferences.GetBool(Met + track);

    /// <summary>
    /// Tells the player once that people in the levels need him, and that the first of them lends him a truck worth working
    /// for. False if there is nothing to tell.
    /// </summary>
    bool TellOfStories()
    {
        bool knowsThem = Enumerable
            .Range(0, SpecialMissionManager.vehicleIds.Length)
            .Any(static track => SpecialMissionManager.StageOf(track) > 0);
        if (
            UIManager.isUnattended
            || knowsThem
            || Preferences.GetBool(ToldOfStories)
            || GarageManager.Instance.garageData.ownedVehicles is not { Count: > 0 }
        )
            return false;
        Preferences.SetBool(ToldOfStories, true);
        Preferences.SetBool(Awaited, true);
        ui.ShowCharMessageLocalized(
            "TellOfStoriesTitle",
            "TellOfStoriesMessage",
            null,
            "StoryBrunoGlad"
        );
        return true;
    }

    /// <summary>
    /// Gives a player his first gold, once, and tells him in a line what it is good for. From then on prices are shown in gold,
    /// too. Nothing is in his way meanwhile.
    /// </summary>
    public void ExplainGold()
    {
        if (
            UIManager.isUnattended
            || HasExplainedGold
            || BackendLogin.Instance is not { Shop.hasInventory: true, Shop.hasIGO: false }
        )
            return;
        Preferences.SetBool(Explained, true);
        Preferences.Save();
        BackendLogin.Instance.Rewards.StartSpecialOfferReward("InitialGoldOffering", TakeOffer);
        ui.RefreshScreens();
    }
}
