namespace Vostrane.Game;

/// <summary>
/// Waits for the key that starts the mission in whose marker the player stands. If he drives with the mouse, the vehicle is
/// held until he gives gas again: on its way to the start button, the mouse would steer it out of the marker.
/// </summary>
sealed class StartKeyWatcher : Component
{
    public Action? Act { get; set; }

    bool holds;

    protected override void OnFrame()
    {
        Hold(
            SettingsDataManager.DrivesByMouse
                && !Input.KeysWereLast
                && PlayerVehicle.Driver is { throttleInput: < 0.1f }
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
