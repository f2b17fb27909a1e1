namespace Vostrane.Game;

/// <summary>
/// The driving screen's levers, switches and buttons. Through this interface a vehicle reads them, sets them, and shows or
/// hides them.
/// </summary>
public interface IDrivingControls
{
    /// <summary>True while the screen's arrow buttons move a part of the vehicle, such as a tipping bed.</summary>
    bool MovesParts { get; }

    /// <summary>True while the screen's arrow buttons work a winch.</summary>
    bool WorksWinch { get; }

    // Whether the player already holds the screen's handbrake (queuedHandbrake) or throttle (queuedThrottle) before the
    // vehicle is ready. The vehicle then starts with that pedal pressed.
    bool queuedHandbrake { get; }
    bool queuedThrottle { get; }

    void CycleCrawl();
    void CycleCruiseControl();
    void SetCruiseControl(bool state);
    void CycleDriveMode();
    void ToggleDiffs();
    void CycleRearSteer();
    void RelayUiCrawlGas(float input);
    void SetAutoShifterPos(int pos);
    void SetHPatternShifterPosFromGear(int gear);
    void ReleaseWinches();
    void ReleaseWinch(bool rear);

    /// <summary>Shows whether another player's rope holds the vehicle.</summary>
    /// <param name="by">Name of the player who has just hooked on, to tell in the chat.</param>
    void GetWinched(bool state, string by = "");

    /// <summary>Shows or hides each control, depending on what the vehicle can do now.</summary>
    void RefreshAvailableControlsWithWait();
}
