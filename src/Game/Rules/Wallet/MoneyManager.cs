namespace Vostrane.Game;

/// <summary>
/// The player's wallet. Points are stored in the save. Gold and rare parts belong to the account; the wallet shows its last
/// known balances.
/// </summary>
public class MoneyManager : Component
{
    /// <summary>Exchange rates: points for one gold, and gold for one rare part.</summary>
    const int PointsPerGold = 749;

    const int GoldPerRarePart = 6;

    /// <summary>The highest bonus on earned points, in percent.</summary>
    public const int MostHundredths = 350;

    static MoneyManager? instance;

    // The wallet accepts a new balance of gold only while receivingG is true, and one of rare parts only while receivingRP is
    // true. They are set when the account service has sent the balance, and cleared once it is stored.
    public bool receivingG;
    public bool receivingRP;

    public int RareParts { get; private set; }
    public int Gold;

    /// <summary>The factor on all points earned, 1 to 4.5.</summary>
    public float incomeMultiplier = 1;

    /// <summary>Always equal to <see cref="incomeMultiplier"/>. Screens use it to show a reward as it will be paid.</summary>
    public float mult = 1;

    /// <summary>The current wallet; null if there is none.</summary>
    public static MoneyManager? Instance => instance.Living();

    /// <summary>The points balance.</summary>
    public int score
    {
        get => NativeManager.playerData.score;
        set => NativeManager.playerData.score = value;
    }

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

    protected override void OnFirstFrame() => RefreshIncomeMultiplier();

    /// <summary>
    /// Adds points that the player has earned, multiplied by his income multiplier. <c>itemType</c> and <c>itemId</c> tell
    /// the analytics what he earned them with.
    /// </summary>
    public void EarnMoney(int amount, string itemType = "", string itemId = "")
    {
        Analytics.ResourceEvent(Analytics.Flow.Source, "Points", amount, itemType, itemId);
        Change(Maths.Round(incomeMultiplier * amount));
        DailyGoals.Current.sessionPointsEarned += amount;
        DailyGoals.Current.RefreshGoals();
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
        score = (int)Math.Clamp(score + points, int.MinValue, int.MaxValue);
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

    /// <summary>Reads the income multiplier from the save.</summary>
    public void RefreshIncomeMultiplier() =>
        SetMultiplier(
            NativeManager.Instance.Living()?.PlayerData2?.incomeMultilplierHundredths ?? 0
        );

    public void AddIncomeMultiplier(int hundredths)
    {
        ref int stored = ref NativeManager.playerData2.incomeMultilplierHundredths;
        stored = Math.Clamp(stored + hundredths, 0, MostHundredths);
        SetMultiplier(stored);
        NativeManager.SaveData(false, true);
    }

    void SetMultiplier(int hundredths) => incomeMultiplier = mult = hundredths * 0.01f + 1;

    /// <summary>Updates the balance of gold, but only if <see cref="receivingG"/> was set just before.</summary>
    public void refG(int amt)
    {
        if (receivingG)
            Gold = amt;
        receivingG = false;
    }

    /// <summary>Updates the balance of rare parts, but only if <see cref="receivingRP"/> was set just before.</summary>
    public void refP(int amt)
    {
        if (receivingRP)
            RareParts = amt;
        receivingRP = false;
    }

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
