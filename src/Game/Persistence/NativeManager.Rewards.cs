using System.Collections;

namespace Vostrane.Game;

/// <summary>Points that are given, and what multiplies those that are earned.</summary>
public partial class NativeManager
{
    const int PremiumPoints = 35_000;

    /// <summary>The edition that is bought once; its build sets this switch.</summary>
    static bool IsPremium => AppContext.TryGetSwitch("Vostrane.Premium", out bool on) && on;

    /// <summary>Adds points as they are, without the multiplier, and says so if asked to.</summary>
    public static void RewardCoins(int amount, bool showModal = false)
    {
        if (dataLoaded && MoneyManager.Instance is { } wallet)
            wallet.SubtractMoney(-amount, "reward", "reward");
        else
            playerData.score += amount;
        GameEventLogger.LogEvent(GameEventLogger.eventType.MoneyEarn, $"Rewarding {amount} pts");
        if (showModal)
            Tell(amount);
        else
            Notices.Current?.Refresh();
    }

    /// <summary>Pays the reward for telling others of the game, once.</summary>
    public static void RewardForLike()
    {
        if (!Preferences.Has("likedFacebook"))
            RewardCoins(2000, true);
    }

    /// <summary>Pays points at once, but tells the player a second later, when he looks.</summary>
    public static IEnumerator RewardWithWait(int amount, bool showModal)
    {
        RewardCoins(amount);
        yield return Wait.RealSeconds(1);
        if (showModal)
            Tell(amount);
    }

    static void Tell(int points)
    {
        UISoundManager.Current.Living()?.PlayKaching();
        Notices.Current?.TellPoints(points);
    }

    /// <summary>Gives points and freedom from adverts to a new player of the premium edition who has no progress anywhere.</summary>
    void WelcomePremiumPlayer()
    {
        if (!noLocalData || !noICloudData || !IsPremium)
            return;
        RewardCoins(PremiumPoints);
        PlayerData.adsd = 1;
        Tell("premiumWelcome");
    }

    /// <summary>Works out from all that was bought how much more the player earns.</summary>
    public static void RefreshMultipliers(bool reSaver)
    {
        PlayerData2 bought = playerData2;
        int hundredths =
            (bought.has25x ? 25 : 0)
            + (bought.has50x ? 50 : 0)
            + (bought.has75x ? 75 : 0)
            + (AuxCell.SmallStarterPack.Of(playerData3) == 1 ? 25 : 0)
            + (AuxCell.LargeStarterPack.Of(playerData3) == 1 ? 100 : 0)
            + AuxCell.GivenMultiplier.Of(playerData3);
        hundredths = Math.Clamp(hundredths, 0, MoneyManager.MostHundredths);
        bool isNew = bought.incomeMultilplierHundredths != hundredths;
        bought.incomeMultilplierHundredths = hundredths;
        // The wallet is older than the save that was just read.
        MoneyManager.Instance.Living()?.RefreshIncomeMultiplier();
        if (!isNew)
            return;
        if (reSaver)
            SaveData(false, false);
        Notices.Current?.Refresh();
    }
}
