namespace Vostrane.Game;

/// <summary>
/// Nitrous, handbrake and horn for players who drive with the mouse: its wheel opens the nitrous and pulls the handbrake, and
/// its side buttons are handbrake and horn, unless the player has chosen them for something else.
/// </summary>
sealed class MouseExtras
{
    /// <summary>
    /// Seconds for which a step of the wheel holds the handbrake. The next value is the same for nitrous: steps that follow
    /// each other faster are one press.
    /// </summary>
    const float Pull = 0.6f;
    const float Push = 0.4f;

    double pulledUntil;
    double pushedUntil;
    bool brakes;
    bool injects;

    /// <summary>
    /// Whether the wheel works the vehicle now. While the player looks round with the middle button, it zooms as usual.
    /// </summary>
    public static bool TakesWheel =>
        SettingsDataManager.DrivesByMouse && !Input.MouseHeld(TouchpadUiFinder.LookButton);

    public void Step(MobileCarController driver)
    {
        bool drives = SettingsDataManager.DrivesByMouse;
        if (Input.MouseWheel < 0 && TakesWheel)
            pulledUntil = Clock.Time + Pull;
        else if (Input.MouseWheel > 0 && TakesWheel)
            pushedUntil = Clock.Time + Push;
        bool hand =
            drives
            && (
                Clock.Time < pulledUntil
                || Input.Held(Key.MouseBack) && !Keys.IsTaken(Key.MouseBack)
            );
        bool nitrous = drives && Clock.Time < pushedUntil;
        if (hand != brakes)
            driver.TouchHandbrake(hand ? 1 : 0);
        if (nitrous != injects)
            driver.TouchNitrous(nitrous ? 1 : 0);
        (brakes, injects) = (hand, nitrous);
        if (drives && Input.Pressed(Key.MouseForward) && !Keys.IsTaken(Key.MouseForward))
            driver.BlowHorns();
    }
}
