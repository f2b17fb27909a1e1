namespace Vostrane.Game;

/// <summary>Tyres that suit a level better than those on a vehicle, and the price of what the vehicle lacks of them.</summary>
sealed record TyreChange(int Tyre, IReadOnlyList<Goods.Wheel> Wheels, int Points)
{
    /// <summary>Tyres that are made for snow and ice. The first holds best there, the last is the cheapest.</summary>
    static readonly int[] forIce =
    [
        Array.IndexOf(WheelCatalogue.TyreNames, "Studded"),
        Array.IndexOf(WheelCatalogue.TyreNames, "Snow"),
    ];

    /// <summary>Whether the vehicle has a tyre that isn't made for ice.</summary>
    public static bool SlidesOnIce(VehiclePreset build) =>
        !forIce.Contains(build.installedTires) || !forIce.Contains(build.installedRearTires);

    /// <summary>
    /// The change to make before a drive in this level: to tyres for ice, and elsewhere back from them to the vehicle's best other
    /// ones. Null if the vehicle's tyres suit the level.
    /// </summary>
    public static TyreChange? For(VehiclePreset build, LevelTraits level)
    {
        if (level.IsSnowy)
            return SlidesOnIce(build) ? To(forIce.Where(Owns).Append(forIce[^1]).First()) : null;
        bool hasIceTyres =
            forIce.Contains(build.installedTires) || forIce.Contains(build.installedRearTires);
        int[] others = [.. Enumerable.Range(0, WheelCatalogue.TyreNames.Length).Except(forIce)];
        return hasIceTyres && others.Any(Owns)
            ? To(others.Where(Owns).MaxBy(static tyre => WheelCatalogue.TyrePrices[tyre]))
            : null;

        bool Owns(int tyre) => With(build, tyre).All(w => build.OwnsTyre(w.Front, w.Dually, tyre));

        TyreChange To(int tyre)
        {
            Goods.Wheel[] wheels = [.. With(build, tyre)];
            return new(
                tyre,
                wheels,
                WheelOffer.For(build, wheels.Select(static wheel => (wheel, false))).Points
            );
        }
    }

    /// <summary>The vehicle's wheels on both axles, twin wheels included, with another tyre.</summary>
    static IEnumerable<Goods.Wheel> With(VehiclePreset build, int tyre)
    {
        foreach (bool front in (bool[])[true, false])
        {
            WheelParts parts = front
                ? WheelManager.FittedFront(build)
                : WheelManager.FittedRear(build);
            parts.Tire = tyre;
            yield return new(front, false, parts);
            float[] setup = front ? build.frontWheelSetup : build.rearWheelSetup;
            if (setup.ElementAtOrDefault(WheelSetupSliders.Dually) > 0.95f)
                yield return new(front, true, parts);
        }
    }

    /// <summary>Fits the tyres, which must be paid for, to all wheels of the player's vehicle.</summary>
    public void Fit(VehicleInfo vehicle)
    {
        VehiclePreset build = vehicle.vehiclePreset!;
        build.FitTyres(Tyre, Tyre);
        // The sidewall patterns of the old tyres may not exist on the new ones.
        build.ChooseTyreLook(0, 0);
        foreach (bool rear in (bool[])[false, true])
            PlayerVehicle.Upgrader!.WheelFitting.TryTexture(rear, 0);
        vehicle.Get<WheelManager>()!.ResetWheelsFromPreset(build, null);
        vehicle.SendPresetRefresh();
    }
}
