namespace Vostrane.Game;

/// <summary>The truck that a player saves his points for: the cheapest one in the dealership that betters his own.</summary>
/// <param name="Name">The truck's name.</param>
/// <param name="Price">Its price today, in points.</param>
readonly record struct NextTruck(string Name, int Price)
{
    /// <summary>How much more the truck has to cost than the player's best one, as a factor.</summary>
    const float Better = 1.1f;

    /// <summary>Most missions that the player is told to need; if he needs more, he is told the missing points.</summary>
    const int MostRuns = 3;

    static int Balance => MoneyManager.Instance.Living()?.score ?? 0;

    public int Missing => Math.Max(0, Price - Balance);

    /// <summary>The part of the price that the player has already, 0 to 1.</summary>
    public float Saved => Price == 0 ? 1 : Maths.Clamp01((float)Balance / Price);

    /// <summary>Finds the truck; null if the player owns none yet, or the best of all.</summary>
    public static NextTruck? Find()
    {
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

    /// <summary>Tells the player how far he is from the truck.</summary>
    /// <param name="earned">The points that his last mission has brought; 0 if he comes from none.</param>
    public string Tell(int earned)
    {
        if (Missing == 0)
            return Labels.T("NextTruckNow", Name);
        int runs = earned > 0 ? (Missing + earned - 1) / earned : int.MaxValue;
        return runs <= MostRuns
            ? string.Format(Labels.Form(Labels.T("NextTruckRuns"), runs), runs, Name)
            : Labels.T(
                "NextTruckPoints",
                $"{Labels.Grouped(Missing)} {CurrencySprites.points}",
                Name
            );
    }
}
