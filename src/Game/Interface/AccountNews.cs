using System.Collections;

namespace Vostrane.Game;

/// <summary>Tells the player what his account has for him: balances, letters, what was in a crate, and the first gold with a word on what it is good for.</summary>
public sealed class AccountNews(UIManager ui)
{
    /// <summary>The player's inbox: gifts and messages from the service.</summary>
    public Inbox Inbox => field ??= new(BackendLogin.Instance, Read);

    /// <summary>Starts or stops listening to the account's news.</summary>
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

    /// <summary>Shows a letter when the menu has settled, and after the lessons: it would come between a newcomer's hand and what he is choosing.</summary>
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
        // Opened afresh, so that it stays as long as after the first crate.
        ui.HideModalEnum(UIManager.ModalsEnum.CrateFoundModal);
        ui.ScreenOf<CrateRewardModal>(UIManager.ModalsEnum.CrateFoundModal)
            .PrepRewardModal(contents);
        ui.ShowModalEnum(UIManager.ModalsEnum.CrateFoundModal);
        ui.UISM.Living()?.PlayKaching();
        // The gifts may include a thing that has its own button.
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
        UIManager.UnblockScreen();
        if (contents == null)
            ui.ShowSmallInfoModalWithGetText("specialOfferError", null);
        ui.RefreshPointsBalance();
    }

    const string Explained = "taughtAboutCurrencies";

    /// <summary>The guide has told the player what gold and rare parts are for.</summary>
    public static bool HasExplainedGold => Preferences.GetBool(Explained);

    /// <summary>Gives the gold of starter packs that were bought before there was gold.</summary>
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

    /// <summary>Missions after which a player has seen gold and wonders what it is for.</summary>
    const int MissionsBeforeGold = 3;

    /// <summary>Explains gold and rare parts, which only players with an account have, and gives some.</summary>
    public void OfferToAccount()
    {
        BackendLogin backend = BackendLogin.Instance;
        if (
            !UIManager.isUnattended
            && !HasExplainedGold
            && NativeManager.playerData3.Progress.missionsCompleted >= MissionsBeforeGold
            && backend is { Shop.hasInventory: true, Shop.hasIGO: false }
        )
            TeachAboutCurrencies();
    }

    public void TeachAboutCurrencies()
    {
        Preferences.SetBool(Explained, true);
        Preferences.Save();
        UIManager.BlockScreen();
        BackendLogin.Instance.Rewards.StartSpecialOfferReward("InitialGoldOffering", TakeOffer);
        ui.ShowCharMessageLocalized(
            "TeachCurrenciesTitle",
            "TeachCurrenciesMessage",
            TeachAboutCurrenciesStage2
        );
    }

    void TeachAboutCurrenciesStage2()
    {
        ui.ShowMenuEnum(UIManager.MenusEnum.CashShopMenu);
        ui.ShowCharMessageLocalized("TeachCurrenciesTitle", "TeachCurrenciesMessage2", null);
    }
}
