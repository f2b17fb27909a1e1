namespace Vostrane.Game;

/// <summary>What a player saves his points for: something that he has chosen because he couldn't afford it yet.</summary>
/// <param name="Name">The name of the truck or part.</param>
/// <param name="Price">Its price in points.</param>
readonly record struct SavingsGoal(string Name, int Price)
{
    static readonly Setting<string> chosenName = new("savingsName", "");
    static readonly Setting<int> chosenPrice = new("savingsPrice", 0);

    /// <summary>Lets the player save for something that he has seen.</summary>
    public static void Choose(string name, int price) =>
        (chosenName.Value, chosenPrice.Value) = (name, price);

    /// <summary>Ends the saving if the player has just bought what he saved for.</summary>
    public static void Reach(string bought)
    {
        if (bought == chosenName.Value)
            Choose("", 0);
    }

    static int Balance => MoneyManager.Instance.Living()?.score ?? 0;

    public int Missing => Math.Max(0, Price - Balance);

    /// <summary>The part of the price that the player has already, 0 to 1.</summary>
    public float Saved => Price == 0 ? 1 : Maths.Clamp01((float)Balance / Price);

    /// <summary>The player's goal; null if he saves for nothing.</summary>
    public static SavingsGoal? Find() =>
        chosenName.Value == "" ? null : new(chosenName.Value, chosenPrice.Value);

    /// <summary>Tells the player how far he is from his goal.</summary>
    public string Tell() =>
        Missing == 0
            ? Labels.T("SavingsReached", Name)
            : Labels.T("SavingsLeft", Name, $"{Labels.Grouped(Missing)} {CurrencySprites.points}");
}
