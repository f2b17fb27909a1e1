namespace Vostrane.Game;

/// <summary>
/// The player's wallet. Points are stored in the save. Gold and rare parts belong to the account; the wallet shows its last
/// known balances.
/// </summary>
public class MoneyManager : Component
{
    /// <summary>PointsPerGold: how many points one gold is worth. GoldPerRarePart: how much gold one rare part is worth.</summary>
    const int PointsPerGold = 749;

    const int GoldPerRarePart = 6;

    static MoneyManager? instance;

    public int RareParts { get; private set; }
    public int Gold { get; private set; }

    /// <summary>The factor on all points earned, 1 to 4.5.</summary>
    public float mult =>
        1
        + 0.01f * (NativeManager.Instance.Living()?.PlayerData2?.incomeMultilplierHundredths ?? 0);

    /// <summary>The current wallet; null if there is none.</summary>
    public static MoneyManager? Instance => instance.Living();

    /// <summary>The points balance.</summary>
    public int score => NativeManager.playerData.score;

    public int gold => Gold;

    public int Balance(Currency currency) =>
        currency switch
        {
            Currency.Points => score,
            Currency.Gold => Gold,
            _ => RareParts,
        };

    protected override void OnCreated()
    {
        if (instance != null && instance != this)
        {
            GameObject.Destroy(Object);
            return;
        }
        instance = this;
        Object.SurviveSceneLoads();
    }

    /// <summary>
    /// Adds points that the player has earned, multiplied by his income multiplier. <c>itemType</c> and <c>itemId</c> tell
    /// the analytics what he earned them with.
    /// </summary>
    public void EarnMoney(int amount, string itemType = "", string itemId = "")
    {
        Analytics.ResourceEvent(Analytics.Flow.Source, "Points", amount, itemType, itemId);
        Change(Maths.Round(mult * amount));
        DailyGoals.Current.Count(GoalInfo.GoalTypes.EarnPoints, amount);
    }

    /// <summary>
    /// Deducts points, even if the balance becomes negative. A negative amount adds points without the income multiplier.
    /// </summary>
    public void SubtractMoney(int amount, string itemType = "", string itemId = "")
    {
        Analytics.Flow flow = amount > 0 ? Analytics.Flow.Sink : Analytics.Flow.Source;
        Analytics.ResourceEvent(flow, "Points", amount, itemType, itemId);
        Change(-(long)amount);
    }

    /// <summary>Adds points to the player's balance, or deducts them if the number is negative, and saves the game at once.</summary>
    void Change(long points)
    {
        NativeManager.playerData.AddPoints(points);
        NativeManager.SaveData(false, true);
    }

    /// <summary>Records in the analytics that rare parts were earned; the account updates the balance itself.</summary>
    void EarnRareParts(int amount)
    {
        Analytics.ResourceEvent(Analytics.Flow.Source, "Parts", amount);
        DailyGoals.Current.RefreshGoals();
    }

    /// <summary>Adds points (currency 0) or rare parts (1) without the income multiplier.</summary>
    public void EarnSomeCurrencyNoMult(int currency, int amount)
    {
        if (currency == 0)
            SubtractMoney(-amount);
        else if (currency == 1)
            EarnRareParts(amount);
    }

    public void AddIncomeMultiplier(int hundredths)
    {
        PlayerData2 stored = NativeManager.playerData2;
        stored.SetBonus(stored.incomeMultilplierHundredths + hundredths);
        NativeManager.SaveData(false, true);
    }

    /// <summary>Replaces the wallet's gold balance by the one that the account has reported.</summary>
    internal void refG(int amt) => Gold = amt;

    /// <summary>Replaces the wallet's balance of rare parts by the one that the account has reported.</summary>
    internal void refP(int amt) => RareParts = amt;

    /// <summary>Converts a price in points to gold: exactly, or rounded to a multiple of five.</summary>
    public static int ConvertPtsToGoldForBuy(int pts, bool precise) =>
        AtLeastOne(precise ? pts / PointsPerGold : 5 * Maths.Round(2f * pts / 7500), pts);

    public static int ConvertGoldToRpForBuy(int gold) =>
        AtLeastOne(Maths.Round((float)gold / GoldPerRarePart), gold);

    /// <summary>The value in points of an amount of any currency.</summary>
    public static int InPoints(int amount, Currency currency) =>
        currency switch
        {
            Currency.Points => amount,
            Currency.Gold => amount * PointsPerGold,
            _ => amount * GoldPerRarePart * PointsPerGold,
        };

    /// <summary>
    /// Returns a converted price, but at least 1 if the price <c>before</c> the conversion wasn't 0. Otherwise rounding would
    /// make cheap things free.
    /// </summary>
    static int AtLeastOne(int price, int before) => price == 0 && before >= 1 ? 1 : price;
}
