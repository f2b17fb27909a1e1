namespace Vostrane.Game;

/// <summary>Says why a winch that runs doesn't move the vehicle, and what helps.</summary>
sealed class WinchHint(InfoLine line)
{
    /// <summary>
    /// Seconds for which a running winch must fail to move the vehicle before the hint is shown. The hint stays for <see
    /// cref="Reading"/> seconds; the least time from one hint to the next is <see cref="Rest"/> seconds.
    /// </summary>
    const float Patience = 2.5f;
    const float Reading = 5;
    const float Rest = 8;

    /// <summary>Speed in metres a second below which the vehicle isn't being moved.</summary>
    const float Still = 0.15f;

    float waited;

    /// <summary>
    /// Tells the player why his winch doesn't move the vehicle, if it has been running in vain for some time. Called in each
    /// frame.
    /// </summary>
    public void Step(VehicleInfo vehicle)
    {
        Winch? running = Array.Find(
            vehicle.Ropes.Winches,
            static winch => winch.hasWinchTarget && winch.winchSpeed != 0
        );
        bool isSlack = running is { winchSpeed: > 0, winchStruggling: false };
        if (running == null || isSlack || vehicle.myBody!.Velocity.Length() > Still)
        {
            waited = 0;
            return;
        }
        waited += Clock.Delta;
        if (waited < Patience)
            return;
        waited = Patience - Rest;
        line.ShowInfoText(
            running.winchSpeed < 0 ? Labels.T("WinchPaysOut", KeyGuide.NameOf(Keys.WinchIn))
                : vehicle.drivetrain is { Engine.IsDrowned: true } ? Labels.T("WinchDrowned")
                : Labels.T("WinchTooWeak", KeyGuide.NameOf(Keys.Throttle)),
            new Color(1, 0.85f, 0.3f, Reading)
        );
    }
}
