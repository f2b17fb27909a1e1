using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Bars for the grip of an axle's tyres on each kind of ground: by themselves, and with the vehicle's upgrades.</summary>
public sealed class TireStatsManager : Component
{
    readonly List<StatBar> bars = [];

    /// <summary>The grip of the tyres that are fitted to the front axle and to the rear axle, for comparison.</summary>
    readonly float[]?[] fitted = [null, null];

    internal static TireStatsManager Add(GameObject list)
    {
        TireStatsManager made = list.Add<TireStatsManager>();
        foreach (string surface in Enum.GetNames<WheelFrictions.FrictionSurfaceTypes>())
            made.bars.Add(list.AddStat(T("surface_" + surface)));
        return made;
    }

    /// <summary>The tyre that an axle wears; null while it is still loading.</summary>
    static TireReference? TyreOf(bool rear) =>
        PlayerVehicle.Upgrader is { cAxles: { } axles }
        && (rear ? axles.rearAxle : axles.frontAxle).leftWheel!.tireRef is { } tire
        && tire != null
            ? tire
            : null;

    /// <summary>Notes that an axle wears its own tyres, and not others that are tried on.</summary>
    public void NoteFitted(bool rear)
    {
        if (TyreOf(rear) is not { } tire)
            return;
        tire.myFrictions.Init();
        fitted[rear ? 1 : 0] = [.. tire.myFrictions.SurfaceGripMults];
    }

    /// <summary>Updates the bars for an axle. While its wheels are still loading, the bars stay unchanged.</summary>
    public void Refresh(bool rear)
    {
        if (PlayerVehicle.Upgrader is not { } upgrader || TyreOf(rear) is not { } tire)
            return;
        tire.myFrictions.Init();
        for (int i = 0; i < bars.Count; i++)
        {
            // A full bar is twice the usual grip.
            bars[i].Stock = tire.myFrictions.SurfaceGripMults[i] * 0.5f;
            bars[i].Value = upgrader.totalGripMult * bars[i].Stock;
            bars[i].Before = fitted[rear ? 1 : 0]?[i] * 0.5f;
        }
    }
}
