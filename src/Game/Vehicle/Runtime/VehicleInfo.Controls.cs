namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>0 straight, 1 against the front wheels, 2 with them.</summary>
    public int rearSteeringMode;

    /// <summary>The next way in which the rear wheels steer, or a given one.</summary>
    public void CycleRearSteeringMode(int mode) =>
        rearSteeringMode = mode >= 0 ? mode : (rearSteeringMode + 1) % 3;

    public bool headlightsOn;

    public void ToggleHeadlights() => headlightsOn = !headlightsOn;
}
