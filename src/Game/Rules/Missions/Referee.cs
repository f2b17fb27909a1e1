namespace Vostrane.Game;

/// <summary>Watches a derby's player: who sits there with both feet up is warned, then counted out, so that nobody wins by waiting.</summary>
sealed class Referee
{
    /// <summary>Seconds until the warning, and from there until he is out.</summary>
    const float Patience = 12;
    const float Count = 8;

    /// <summary>Game time at which a pedal was last pressed.</summary>
    double lastSeen = Clock.Time;

    public bool Warns => Clock.Time - lastSeen > Patience;

    public bool CountsOut => Clock.Time - lastSeen > Patience + Count;

    public void Watch(MobileCarController driver)
    {
        if (driver.waitToStart || driver.throttleInput > 0 || driver.brakeInput > 0)
            lastSeen = Clock.Time;
    }
}
