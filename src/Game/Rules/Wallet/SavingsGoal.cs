namespace Vostrane.Game;

/// <summary>
/// What a player saves his points for: something that he has chosen because he couldn't afford it yet, or else the cheapest
/// truck in the dealership that betters his own.
/// </summary>
/// <param name="Name">The name of the truck or part.</param>
/// <param name="Price">Its price in points.</param>
/// <param name="IsChosen">Whether the player has chosen it himself.</param>
readonly record struct SavingsGoal(string Name, int Price, bool IsChosen = false)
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

    /// <summary>How much more the truck has to cost than the player's best one, as a factor.</summary>
    const float Better = 1.1f;

    /// <summary>Most missions that the player is told to need; if he needs more, he is told the missing points.</summary>
    const int MostRuns = 3;

    static int Balance => MoneyManager.Instance.Living()?.score ?? 0;

    public int Missing => Math.Max(0, Price - Balance);

    /// <summary>The part of the price that the player has already, 0 to 1.</summary>
    public float Saved => Price == 0 ? 1 : Maths.Clamp01((float)Balance / Price);

    /// <summary>Finds the goal; null if the player owns no truck yet, or the best of all.</summary>
    public static SavingsGoal? Find()
    {
        if (chosenName.Value != "")
            return new(chosenName.Value, chosenPrice.Value, true);
        if (GarageManager.Instance.garageData.ownedVehicles is not { Count: > 0 } owned)
            return null;
        float least =
            Better
            * owned.Where(static build => build.IsKnownModel).Max(static b => WorthOf(b.modelId));
        int[] better =
        [
            .. Enumerable
                .Range(0, DefaultAttachmentData.names.Length)
                .Except(SpecialMissionManager.vehicleIds)
                .Where(model => WorthOf(model) >= least && VehicleFactory.HasBody(model))
                .OrderBy(WorthOf),
        ];
        if (better is not [var next, ..])
            return null;
        int worth = WorthOf(next);
        return new(
            VehicleNames.Of(new VehiclePreset(next)),
            new VehicleOffer(worth, worth).PriceIn(Currency.Points)
        );
    }

    static int WorthOf(int model) => VehiclePriceSerializer.Instance.GetVehiclePrice(model, 0);

    /// <summary>Tells the player how far he is from his goal.</summary>
    /// <param name="earned">The points that his last mission has brought; 0 if he comes from none.</param>
    public string Tell(int earned)
    {
        if (IsChosen)
            return Missing == 0
                ? Labels.T("SavingsReached", Name)
                : Labels.T("SavingsLeft", Name, Amounts(Missing));
        if (Missing == 0)
            return Labels.T("NextTruckNow", Name);
        int runs = earned > 0 ? (Missing + earned - 1) / earned : int.MaxValue;
        return runs <= MostRuns
            ? string.Format(Labels.Form(Labels.T("NextTruckRuns"), runs), runs, Name)
            : Labels.T("NextTruckPoints", Amounts(Missing), Name);

        static string Amounts(int points) => $"{Labels.Grouped(points)} {CurrencySprites.points}";
    }
}
