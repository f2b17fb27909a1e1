namespace Vostrane.Game;

/// <summary>
/// The player's wallet. Points are his own and lie in the save; gold and rare parts are the account's, and the wallet
/// knows them as the account last told them.
/// </summary>
public class MoneyManager : Component
{
    /// <summary>Points that one gold is worth.</summary>
    const int PointsPerGold = 749;

    const int GoldPerRarePart = 6;

    /// <summary>The most that is earned on top, in hundredths.</summary>
    public const int MostHundredths = 350;

    static MoneyManager? instance;

    // Set by the account just before it hands over a balance; without it none is taken.
    public bool receivingG;
    public bool receivingRP;

    public int RareParts { get; private set; }
    public int Gold;

    /// <summary>The factor on all points earned, 1 to 4.5.</summary>
    public float incomeMultiplier = 1;

    /// <summary>The factor on all points earned, for screens that show a reward as it will be paid.</summary>
    public float mult = 1;

    /// <summary>The living wallet, or null.</summary>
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

    /// <summary>Pays points that were earned, with the multiplier; what they were earned with goes to the reports.</summary>
    public void EarnMoney(int amount, string itemType = "", string itemId = "")
    {
        Analytics.ResourceEvent(Analytics.Flow.Source, "Points", amount, itemType, itemId);
        Change(Maths.Round(incomeMultiplier * amount));
        DailyGoals.Current.sessionPointsEarned += amount;
        DailyGoals.Current.RefreshGoals();
    }

    /// <summary>Takes points away, whether or not there are as many. Less than none gives points, without the multiplier.</summary>
    public void SubtractMoney(int amount, string itemType = "", string itemId = "")
    {
        Analytics.Flow flow = amount > 0 ? Analytics.Flow.Sink : Analytics.Flow.Source;
        Analytics.ResourceEvent(flow, "Points", amount, itemType, itemId);
        Change(-(long)amount);
    }

    /// <summary>Changes the balance and saves it at once.</summary>
    void Change(long points)
    {
        score = (int)Math.Clamp(score + points, int.MinValue, int.MaxValue);
        NativeManager.SaveData(false, true);
    }

    /// <summary>Reports rare parts that the account gives; the balance comes from there.</summary>
    void EarnRareParts(int amount)
    {
        Analytics.ResourceEvent(Analytics.Flow.Source, "Parts", amount);
        DailyGoals.Current.RefreshGoals();
    }

    /// <summary>Gives points (0) or rare parts (1) as they are.</summary>
    public void EarnSomeCurrencyNoMult(int currency, int amount)
    {
        if (currency == 0)
            SubtractMoney(-amount);
        else if (currency == 1)
            EarnRareParts(amount);
    }

    /// <summary>Takes the multiplier from the save.</summary>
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

    /// <summary>Takes the account's gold.</summary>
    public void refG(int amt)
    {
        if (receivingG)
            Gold = amt;
        receivingG = false;
    }

    /// <summary>Takes the account's rare parts.</summary>
    public void refP(int amt)
    {
        if (receivingRP)
            RareParts = amt;
        receivingRP = false;
    }

    /// <summary>Converts a price in points to gold: to the piece, or in steps of five.</summary>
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

    /// <summary>Raises a price that was rounded to nothing to 1.</summary>
    static int AtLeastOne(int price, int before) => price == 0 && before >= 1 ? 1 : price;
}
