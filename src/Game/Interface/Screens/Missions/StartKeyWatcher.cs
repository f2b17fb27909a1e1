namespace Vostrane.Game;

/// <summary>Waits for the key that starts the mission in whose marker the player stands.</summary>
sealed class StartKeyWatcher : Component
{
    public Action? Act { get; set; }

    protected override void OnFrame()
    {
        if (Keys.StartMission.Pressed || Input.Pressed(PadButton.LeftStick))
            Act?.Invoke();
    }
}
