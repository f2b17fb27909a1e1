namespace Vostrane.Game;

/// <summary>Connects a touch area with the menu's camera and vehicles: dragging turns the camera, a tap selects a vehicle.</summary>
public sealed class TouchpadUiFinder : Component
{
    /// <summary>Degrees the camera turns for a drag over the whole height of the screen.</summary>
    const float Turn = 160;

    protected override void OnCreated() =>
        Get<TouchPad>()!.Moved += static (x, y, phase) =>
            UIManager.GetInstance()?.Viewpoint.DragProcess(x * Turn, -y * Turn, phase);

    /// <summary>
    /// The right mouse button turns the view, too. If the player drives with the mouse, the middle one does: the pointer stays
    /// where it is meanwhile, and with it the steering.
    /// </summary>
    protected override void OnFrame()
    {
        bool drives = SettingsDataManager.DrivesByMouse;
        Hold(drives && !GameStateManager.isMenu && Input.MouseHeld(LookButton));
        if (
            !(drives ? holds : Input.MouseHeld(1))
            || Input.MouseDelta == Vector2.Zero
            || !holds && Engine.Interface.ControlAt(Input.MousePosition) is not TouchPad
        )
            return;
        Vector2 by = Turn / Window.Size.Height * Input.MouseDelta;
        UIManager.GetInstance()?.Viewpoint.DragProcess(by.X, by.Y, TouchPhase.Moved);
    }

    protected override void OnDisabled() => Hold(false);

    /// <summary>The mouse button, the middle one, that turns the view while the others are pedals.</summary>
    public const int LookButton = 2;
    bool holds;

    void Hold(bool wanted)
    {
        if (wanted != holds)
            Window.HoldsMouse = holds = wanted;
    }

    /// <summary>Adds a touch area behind a screen's controls.</summary>
    public static void AddTo(GameObject screen)
    {
        GameObject layer = screen.AddLayer("Touchpad0");
        layer.Add<TouchPad>();
        layer.Add<TouchpadUiFinder>();
    }
}
