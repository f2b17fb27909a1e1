namespace Vostrane.Game;

/// <summary>The part of the workshop that switches the vehicle's lights on and off.</summary>
public sealed partial class Workshop
{
    static HeadlightController? LampsInMenu =>
        PlayerVehicle.Current is { } vehicle ? vehicle.hlc : null;

    public bool LampsAreOn => LampsInMenu is { headlightsOn: true };

    /// <summary>
    /// Switches all of the vehicle's lamps on (true) or off, so that the player can see the lamp colour that he is choosing.
    /// </summary>
    public void ToggleLightsInMenu(bool state) => LampsInMenu.Living()?.ToggleLights(state, true);

    /// <summary>Switches the lights: low beams, high beams, off.</summary>
    public void ToggleLightsInMenu() => LampsInMenu.Living()?.CycleHeadLights();
}
