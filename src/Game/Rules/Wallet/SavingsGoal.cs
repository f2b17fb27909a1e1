namespace Vostrane.Game;

/// <summary>The savings goal: something that the player has chosen because he couldn't afford it yet.</summary>
/// <param name="Name">The name of the truck or part.</param>
/// <param name="Price">Its price.</param>
/// <param name="Currency">The price's currency. What costs points can also be paid in gold.</param>
readonly record struct SavingsGoal(string Name, int Price, Currency Currency = Currency.Points)
{
    static readonly Setting<string> chosenName = new("savingsName", "");
    static readonly Setting<int> chosenPrice = new("savingsPrice", 0);
    static readonly Setting<int> chosenCurrency = new("savingsCurrency", 0);

    /// <summary>The dealership's list with the chosen truck, or -1 for a part; and the truck's index in it.</summary>
    static readonly Setting<int> chosenList = new("savingsList", -1);
    static readonly Setting<int> chosenPlace = new("savingsPlace", 0);

    /// <summary>Points from which on a thing is a truck. Its price in gold is a multiple of five, that of parts exact.</summary>
    const int CheapestTruck = 14_000;

    /// <summary>Lets the player save for something that he has seen.</summary>
    /// <param name="truck">Where the dealership shows it: a list's number and an index. Null for parts.</param>
    public static void Choose(SavingsGoal goal, (int List, int Place)? truck = null)
    {
        (chosenName.Value, chosenPrice.Value) = (goal.Name, goal.Price);
        chosenCurrency.Value = (int)goal.Currency;
        (chosenList.Value, chosenPlace.Value) = truck ?? (-1, 0);
    }

    /// <summary>The dealership's list and index of the truck that the player saves for; null if he saves for a part.</summary>
    public static (int List, int Place)? Truck =>
        chosenList.Value >= 0 ? (chosenList.Value, chosenPlace.Value) : null;

    /// <summary>Ends the saving if the player has just bought what he saved for.</summary>
    public static void Reach(string bought)
    {
        if (bought == chosenName.Value)
            Choose(new("", 0));
    }

    int Gold =>
        Currency == Currency.Gold
            ? Price
            : MoneyManager.ConvertPtsToGoldForBuy(Price, Price < CheapestTruck);

    bool IsForPoints => Currency == Currency.Points;

    static int Has(Currency currency) => MoneyManager.Instance.Living()?.Balance(currency) ?? 0;

    /// <summary>The part of the price that the player has already, 0 to 1, in the currency of which he has more.</summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public float Saved(bool withGold)
    {
        float points = IsForPoints ? Part(Has(Currency.Points), Price) : 0;
        return withGold || !IsForPoints
            ? MathF.Max(points, Part(Has(Currency.Gold), Gold))
            : points;

        static float Part(int has, int price) => price == 0 ? 1 : Maths.Clamp01((float)has / price);
    }

    /// <summary>The player's goal; null if he saves for nothing.</summary>
    public static SavingsGoal? Find() =>
        chosenName.Value == ""
            ? null
            : new(chosenName.Value, chosenPrice.Value, (Currency)chosenCurrency.Value);

    /// <summary>Tells the player how far he is from his goal.</summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public string Tell(bool withGold)
    {
        if (Saved(withGold) >= 1)
            return Labels.T(
                "SavingsReached",
                // The price in gold is named if the player's points don't suffice.
                IsForPoints && Has(Currency.Points) >= Price
                    ? Name
                    : $"{Name} ({Gold} {CurrencySprites.gold})"
            );
        string gold = $"{Gold - Has(Currency.Gold)} {CurrencySprites.gold}";
        if (!IsForPoints)
            return Labels.T("SavingsLeft", Name, gold);
        string points = $"{Labels.Grouped(Price - Has(Currency.Points))} {CurrencySprites.points}";
        return withGold
            ? Labels.T("SavingsEither", Name, points, gold)
            : Labels.T("SavingsLeft", Name, points);
    }
}
