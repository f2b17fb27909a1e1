using Vostrane.Backend;

namespace Vostrane.Bench;

/// <summary>Watches the player's points and gold in each frame, and notes where they came from.</summary>
sealed class Ledger : Component
{
    /// <summary>Points and gold by what they were earned with.</summary>
    readonly SortedDictionary<string, (int Points, int Gold)> sources = [];
    readonly List<string> bought = [];

    /// <summary>Points that events since the last frame account for.</summary>
    int explained;
    int before;

    /// <summary>Gold that the account may have paid so far, and what was spent.</summary>
    int goldDue;
    int goldSpent;
    bool isWelcomed;
    readonly HashSet<GameGoal> paid = [];

    /// <summary>How often money came that nothing accounts for.</summary>
    public int Faults { get; private set; }

    /// <summary>Seconds of play since the game was opened.</summary>
    public float Seconds { get; private set; }

    public string Earned =>
        string.Join(
            ", ",
            sources.Select(static source =>
                $"{source.Key} {source.Value.Points} points {source.Value.Gold} gold"
            )
        );

    protected override void OnCreated()
    {
        before = MoneyManager.Instance!.score;
        MissionResults.Ended += result =>
            Explain(
                result.Kind.Word,
                result.Points,
                AccountRewards.CurrencyMultiplier * (result.Bonus.Gold + result.Bonus.DamageBonus)
            );
        NativeManager.CrateOpened += crate => Explain("crates", crate.Points, crate.Gold);
    }

    /// <summary>Accounts for points and gold that the player is getting now.</summary>
    public void Explain(string source, int points, int gold = 0)
    {
        (int Points, int Gold) sum = sources.GetValueOrDefault(source);
        sources[source] = (sum.Points + points, sum.Gold + gold);
        explained += points;
        goldDue += gold;
    }

    /// <summary>Accounts for the goals of the day, which pay as soon as they are reached.</summary>
    void SeeGoals()
    {
        foreach (GameGoal goal in DailyGoals.Current.savedGoals.goals)
            if (goal.collected && paid.Add(goal))
                Explain("goals", goal.reward);
    }

    public void Note(string what, int gold)
    {
        bought.Add(what);
        goldSpent += gold;
    }

    /// <summary>What was bought since this was asked last.</summary>
    public string TakeBought()
    {
        string all = string.Join(", ", bought);
        bought.Clear();
        return all;
    }

    /// <summary>Accounts for the gold that each new player is given, as soon as it is there.</summary>
    void SeeWelcome()
    {
        AccountShop shop = BackendLogin.Instance.Shop;
        if (isWelcomed || !shop.hasIGO)
            return;
        isWelcomed = true;
        Explain("welcome gift", 0, shop.Find("InitialGoldOffering")!.Currencies["GD"]);
    }

    protected override void OnFrame()
    {
        SeeWelcome();
        SeeGoals();
        Seconds += ProvingGround.Frame;
        int now = MoneyManager.Instance!.score;
        if (now - before > explained)
        {
            Faults++;
            Console.WriteLine($"WRONG: {now - before - explained} points came from nowhere");
        }
        (before, explained) = (now, 0);
        int more = MoneyManager.Instance!.Gold + goldSpent - goldDue;
        if (more <= 0 || sources.Count == 0)
            return;
        Faults++;
        goldDue += more;
        Console.WriteLine($"WRONG: {more} gold came from nowhere");
    }
}
