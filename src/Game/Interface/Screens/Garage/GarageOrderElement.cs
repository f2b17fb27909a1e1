namespace Vostrane.Game;

/// <summary>A row of a vehicle list, with the build that it stands for.</summary>
public sealed class GarageOrderElement : Component
{
    public VehiclePreset thisPreset = null!;
}
