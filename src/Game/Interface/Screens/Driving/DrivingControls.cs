/*
 * Forwards each query and command from the vehicle's code to the part of the ControlUIManager that
 * answers it: switches, gear levers, pedals, sliders or winch controls. It keeps no state and no
 * copies, so a property read twice can give two different answers as the player works the
 * controls.
 */
namespace Vostrane.Game;

/// <summary>Gives the vehicle's code access to the driving screen's controls, to read and to move them.</summary>
sealed class DrivingControls(ControlUIManager hud) : IDrivingControls
{
    public bool MovesParts => hud.PartSliders.MovesParts;
    public bool WorksWinch => hud.WinchControls.WorksWinch;
    public bool queuedHandbrake => hud.HeldPedals.queuedHandbrake;
    public bool queuedThrottle => hud.HeldPedals.queuedThrottle;

    public void CycleCrawl() => hud.Switches.CycleCrawl();

    public void CycleCruiseControl() => hud.Switches.CycleCruiseControl();

    public void SetCruiseControl(bool state) => hud.Switches.SetCruiseControl(state);

    public void CycleDriveMode() => hud.Switches.CycleDriveMode();

    public void ToggleDiffs() => hud.Switches.ToggleDiffs();

    public void CycleRearSteer() => hud.Switches.CycleRearSteer();

    public void RelayUiCrawlGas(float input) => hud.Switches.RelayUiCrawlGas(input);

    public void SetAutoShifterPos(int pos) => hud.GearLevers.SetAutoShifterPos(pos);

    public void SetHPatternShifterPosFromGear(int gear) =>
        hud.GearLevers.SetHPatternShifterPosFromGear(gear);

    public void ReleaseWinches() => hud.WinchControls.ReleaseWinches();

    public void ReleaseWinch(bool rear) => hud.WinchControls.ReleaseWinch(rear);

    public void GetWinched(bool state, string by = "") => hud.WinchControls.GetWinched(state, by);

    /// <summary>
    /// Goes to the manager itself, where the other members go to one of its parts.
    /// </summary>
    public void RefreshAvailableControlsWithWait() => hud.RefreshAvailableControlsWithWait();
}
