namespace Vostrane.Game;

/// <summary>
/// Waits for the key that starts the mission in whose marker the player stands. If he drives with the mouse, the vehicle is
/// held as soon as it is slow, until he uses a pedal: on its way to the start button, the mouse would steer it out of the
/// marker.
/// </summary>
sealed class StartKeyWatcher : Component
{
    public Action? Act { get; set; }

    /// <summary>Speed in metres a second above which the vehicle isn't held: it would skid.</summary>
    const float Slow = 3;

    bool holds;

    /// <summary>The last frame in which a marker waited for the key.</summary>
    static int waited = -2;

    /// <summary>Whether the gamepad's left stick starts a mission now.</summary>
    public static bool TakesStick => Clock.Frame - waited is 0 or 1;

    protected override void OnFrame()
    {
        waited = Clock.Frame;
        Hold(
            SettingsDataManager.DrivesByMouse
                && !Input.KeysWereLast
                && PlayerVehicle.Driver is { throttleInput: < 0.1f, brakeInput: < 0.1f }
                && PlayerVehicle.Current is { myBody: { } body }
                && body.Velocity.Length() < Slow
        );
        if (Keys.StartMission.Pressed || Input.Pressed(PadButton.LeftStick))
            Act?.Invoke();
    }

    protected override void OnDisabled() => Hold(false);

    void Hold(bool wanted)
    {
        if (wanted == holds)
            return;
        holds = wanted;
        PlayerVehicle.Driver.Living()?.TouchHandbrake(wanted ? 1 : 0);
    }
}
