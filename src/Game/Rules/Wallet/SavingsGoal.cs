namespace Vostrane.Game;

/// <summary>
/// The savings goal: something that the player has chosen because he couldn't afford it yet, or a truck that was suggested to him.
/// </summary>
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

    static readonly Setting<bool> suggested = new("savingsSuggested", false);

    /// <summary>Whether the player hasn't chosen his goal himself.</summary>
    public static bool IsSuggested => suggested.Value;

    /// <summary>Whether a page has said that the player can buy his goal.</summary>
    static readonly Setting<bool> told = new("savingsTold", false);

    /// <summary>
    /// Whether the player knows that he can buy a truck that was only suggested to him. He doesn't want it then, and hears no more of it
    /// outside the dealership.
    /// </summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public static bool IsOldNews(bool withGold) =>
        IsSuggested && told.Value && Find()?.Saved(withGold) >= 1;

    /// <summary>Called when a page closes that shows the goal: if the player can buy it, he has read so.</summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public static void NoteRead(bool withGold) => told.Value |= Find()?.Saved(withGold) >= 1;

    /// <summary>Points from which on a thing is a truck. Its price in gold is a multiple of five, that of parts exact.</summary>
    const int CheapestTruck = 14_000;

    /// <summary>Lets the player save for something that he has seen.</summary>
    /// <param name="truck">Where the dealership shows it: a list's number and an index. Null for parts.</param>
    public static void Choose(
        SavingsGoal goal,
        (int List, int Place)? truck = null,
        bool isSuggested = false
    )
    {
        if (goal.Name != chosenName.Value)
            told.Value = false;
        suggested.Value = isSuggested;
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

    /// <summary>How the player pays for his goal.</summary>
    Payment Cost => IsForPoints ? Payment.For(Price, Gold) : new(0, Gold);

    /// <summary>The part of the price that the player has already, 0 to 1. His gold counts beside his points.</summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public float Saved(bool withGold)
    {
        if (Cost.IsPossible && (withGold || !IsForPoints || Cost.Gold == 0))
            return 1;
        int saved =
            !IsForPoints ? Has(Currency.Gold)
            : withGold ? Price - Payment.Missing(Price)
            : Has(Currency.Points);
        return Maths.Clamp01((float)saved / Price);
    }

    /// <summary>
    /// Points and gold that a player can save from a usual mission, on average over his first hour. Missions pay twice this gold, but half
    /// of that goes into upgrades.
    /// </summary>
    const int PointsOfDrive = 2_200;
    const int GoldOfDrive = 2;

    /// <summary>The savings from a usual mission, in points.</summary>
    /// <param name="withGold">Whether gold counts, too.</param>
    public static int PayOfDrive(bool withGold) =>
        Maths.Round(PointsOfDrive * (MoneyManager.Instance.Living()?.mult ?? 1))
        + (withGold ? MoneyManager.InPoints(GoldOfDrive, Currency.Gold) : 0);

    /// <summary>The player's balance, in points.</summary>
    /// <param name="withGold">Whether gold counts, too.</param>
    public static int Worth(bool withGold) => withGold ? Payment.Worth : Has(Currency.Points);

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
            return Labels.T("SavingsReached", Name);
        return Labels.T(
            AddsGold(withGold) ? "SavingsWithGold" : "SavingsLeft",
            Name,
            Amount(Price),
            TellRest(withGold)
        );
    }

    bool AddsGold(bool withGold) => withGold && IsForPoints && Has(Currency.Gold) > 0;

    /// <summary>Names the sum that the player still needs for his goal. The yard and the garage show the same one.</summary>
    /// <param name="withGold">Whether he knows already that he can pay in gold.</param>
    public string TellRest(bool withGold) =>
        Amount(AddsGold(withGold) ? Payment.Missing(Price) : Price - Has(Currency));

    string Amount(int sum) => (IsForPoints ? new Payment(sum, 0) : new(0, sum)).Tell();
}
