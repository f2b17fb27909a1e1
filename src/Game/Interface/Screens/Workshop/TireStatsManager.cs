using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>Bars for the grip of an axle's tyres on each kind of ground: by themselves, and with the vehicle's upgrades.</summary>
public sealed class TireStatsManager : Component
{
    readonly List<StatBar> bars = [];

    internal static TireStatsManager Add(GameObject list)
    {
        TireStatsManager made = list.Add<TireStatsManager>();
        foreach (string surface in Enum.GetNames<WheelFrictions.FrictionSurfaceTypes>())
            made.bars.Add(list.AddStat(T("surface_" + surface)));
        return made;
    }

    /// <summary>Updates the bars for an axle. While its wheels are still loading, the bars stay unchanged.</summary>
    public void Refresh(bool rear)
    {
        if (PlayerVehicle.Upgrader is not { cAxles: { } axles } upgrader)
            return;
        Wheel wheel = (rear ? axles.rearAxle : axles.frontAxle).leftWheel!;
        if (wheel.tireRef is not { } tire || tire == null)
            return;
        tire.myFrictions.Init();
        for (int i = 0; i < bars.Count; i++)
        {
            // A full bar is twice the usual grip.
            bars[i].Stock = tire.myFrictions.SurfaceGripMults[i] * 0.5f;
            bars[i].Value = upgrader.totalGripMult * bars[i].Stock;
        }
    }
}
