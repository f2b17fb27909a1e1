namespace Vostrane.Game;

/// <summary>A row in a list of vehicles, with the vehicle build that the row stands for.</summary>
public sealed class GarageOrderElement : Component
{
    public VehiclePreset thisPreset = null!;
}
