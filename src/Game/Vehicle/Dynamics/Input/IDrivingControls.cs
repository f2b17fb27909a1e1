namespace Vostrane.Game;

/// <summary>The levers and switches of the driving screen, as the vehicle that they belong to works them.</summary>
public interface IDrivingControls
{
    /// <summary>Arrow buttons move a part of the vehicle.</summary>
    bool MovesParts { get; }

    /// <summary>Arrow buttons work a winch.</summary>
    bool WorksWinch { get; }

    // Screen controls that were held before the vehicle was there.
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
    void GetWinched(bool state);

    /// <summary>Fits every control to the vehicle as it is now.</summary>
    void RefreshAvailableControlsWithWait();
}
