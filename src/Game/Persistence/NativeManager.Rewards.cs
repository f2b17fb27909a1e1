using System.Collections;

namespace Vostrane.Game;

/// <summary>Gives the player points as a reward or gift, and calculates the multiplier for the points that he earns.</summary>
public partial class NativeManager
{
    const int PremiumPoints = 35_000;

    /// <summary>
    /// Whether this is the premium edition, which players pay for once. The switch is set when the game is compiled.
    /// </summary>
    static bool IsPremium => AppContext.TryGetSwitch("Vostrane.Premium", out bool on) && on;

    /// <summary>Adds points without applying the income multiplier, and shows a message if <c>showModal</c> is true.</summary>
    public static void RewardCoins(int amount, bool showModal = false)
    {
        if (dataLoaded && MoneyManager.Instance is { } wallet)
            wallet.SubtractMoney(-amount, "reward", "reward");
        else
            playerData.AddPoints(amount);
        GameEventLogger.LogEvent(GameEventLogger.eventType.MoneyEarn, $"Rewarding {amount} pts");
        if (showModal)
            Tell(amount);
        else
            Notices.Current?.Refresh();
    }

    /// <summary>Gives the player points for recommending the game, unless he has received them before.</summary>
    public static void RewardForLike()
    {
        if (!Preferences.Has("likedFacebook"))
            RewardCoins(2000, true);
    }

    /// <summary>Adds points at once. If <c>showModal</c> is true, a message about them follows a second later.</summary>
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

    /// <summary>
    /// Gives points and freedom from adverts to a new player of the premium edition, if neither this machine nor the account
    /// has a save.
    /// </summary>
    void WelcomePremiumPlayer()
    {
        if (!noLocalData || !noICloudData || !IsPremium)
            return;
        RewardCoins(PremiumPoints);
        PlayerData.TurnOffAdverts();
        Tell("premiumWelcome");
    }

    /// <summary>
    /// Recalculates the player's income multiplier from all that he has bought or been given. If it has changed and
    /// <c>reSaver</c> is true, the game is saved.
    /// </summary>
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
        int before = bought.incomeMultilplierHundredths;
        bought.SetBonus(hundredths);
        if (bought.incomeMultilplierHundredths == before)
            return;
        if (reSaver)
            SaveData(false, false);
        Notices.Current?.Refresh();
    }
}
