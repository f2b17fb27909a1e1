namespace Vostrane.Game;

/// <summary>The savings goal: something that the player has chosen because he couldn't afford it yet.</summary>
/// <param name="Name">The name of the truck or part.</param>
/// <param name="Price">Its price in points. He can also pay in gold.</param>
readonly record struct SavingsGoal(string Name, int Price)
{
    static readonly Setting<string> chosenName = new("savingsName", "");
    static readonly Setting<int> chosenPrice = new("savingsPrice", 0);

    /// <summary>Points from which on a thing is a truck. Its price in gold is a multiple of five, that of parts exact.</summary>
    const int Truck = 14_000;

    /// <summary>Lets the player save for something that he has seen.</summary>
    public static void Choose(string name, int price) =>
        (chosenName.Value, chosenPrice.Value) = (name, price);

    /// <summary>Ends the saving if the player has just bought what he saved for.</summary>
    public static void Reach(string bought)
    {
        if (bought == chosenName.Value)
            Choose("", 0);
    }

    int Gold => MoneyManager.ConvertPtsToGoldForBuy(Price, Price < Truck);

    static int Has(Currency currency) => MoneyManager.Instance.Living()?.Balance(currency) ?? 0;

    /// <summary>The part of the price that the player has already, 0 to 1, in the currency of which he has more.</summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public float Saved(bool withGold)
    {
        float points = Part(Has(Currency.Points), Price);
        return withGold ? MathF.Max(points, Part(Has(Currency.Gold), Gold)) : points;

        static float Part(int has, int price) => price == 0 ? 1 : Maths.Clamp01((float)has / price);
    }

    /// <summary>The player's goal; null if he saves for nothing.</summary>
    public static SavingsGoal? Find() =>
        chosenName.Value == "" ? null : new(chosenName.Value, chosenPrice.Value);

    /// <summary>Tells the player how far he is from his goal.</summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public string Tell(bool withGold)
    {
        if (Saved(withGold) >= 1)
            return Labels.T(
                "SavingsReached",
                // The price in gold is named if the player's points don't suffice.
                Has(Currency.Points) >= Price
                    ? Name
                    : $"{Name} ({Gold} {CurrencySprites.gold})"
            );
        string points = $"{Labels.Grouped(Price - Has(Currency.Points))} {CurrencySprites.points}";
        return withGold
            ? Labels.T(
                "SavingsEither",
                Name,
                points,
                $"{Gold - Has(Currency.Gold)} {CurrencySprites.gold}"
            )
            : Labels.T("SavingsLeft", Name, points);
    }
}
