namespace Vostrane.Game;

/// <summary>The price of a set of wheels, less the pieces that the vehicle owns already.</summary>
sealed record WheelOffer(int Points) : Offer(Points)
{
    /// <summary>Price in gold for being allowed to fit twin wheels to one axle.</summary>
    public const int TwinWheels = 150;

    /// <summary>Factor for the price of the wheels of a single axle, because the catalogue's price is for both axles.</summary>
    const float OneAxle = 0.5f;

    /// <summary>The factor on the price of rims that can be painted.</summary>
    const float Paintable = 1.5f;

    private protected override bool IsSmall => true;

    public static WheelOffer For(
        VehiclePreset build,
        IEnumerable<(Goods.Wheel Wheel, bool IsPaintable)> chosen
    ) => new(chosen.Sum(c => PriceOfMissing(build, c.Wheel, c.IsPaintable)));

    /// <summary>The price in points of a wheel's rims for one axle; 0 if the vehicle owns them.</summary>
    public static int PriceOfRims(VehiclePreset build, Goods.Wheel wheel, bool isPaintable)
    {
        (bool front, bool dually, WheelParts parts) = wheel;
        if (build.OwnsRimVariant(front, parts.Rim, parts.Variant, dually))
            return 0;
        float price = RimInfoContainer.All.rimInfos[parts.Rim].rimPrice * OneAxle;
        return Maths.Round(isPaintable ? Paintable * price : price);
    }

    /// <summary>The price in points of a tyre for the wheels of one axle; 0 if the vehicle owns it.</summary>
    public static int PriceOfTyre(VehiclePreset build, bool front, bool dually, int tyre) =>
        build.OwnsTyre(front, dually, tyre)
            ? 0
            : Maths.Round(WheelCatalogue.TyrePrices[tyre] * OneAxle);

    static int PriceOfMissing(VehiclePreset build, Goods.Wheel wheel, bool isPaintable)
    {
        (bool front, bool dually, WheelParts parts) = wheel;
        int price = PriceOfRims(build, wheel, isPaintable);
        price += PriceOfTyre(build, front, dually, parts.Tire);
        if (!build.OwnsBeadlock(front, dually, parts.Bead))
            price += WheelCatalogue.BeadlockPrices[parts.Bead];
        return price;
    }
}
