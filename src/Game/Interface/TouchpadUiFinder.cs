namespace Vostrane.Game;

/// <summary>Connects a touch area with the menu's camera and vehicles: dragging turns the camera, a tap selects a vehicle.</summary>
public sealed class TouchpadUiFinder : Component
{
    /// <summary>Degrees the camera turns for a drag over the whole height of the screen.</summary>
    const float Turn = 160;

    protected override void OnCreated() =>
        Get<TouchPad>()!.Moved += static (x, y, phase) =>
            UIManager.GetInstance()?.Viewpoint.DragProcess(x * Turn, -y * Turn, phase);

    /// <summary>The right mouse button turns the view, too, unless the player drives with the mouse.</summary>
    protected override void OnFrame()
    {
        if (
            !Input.MouseHeld(1)
            || Input.MouseDelta == Vector2.Zero
            || SettingsDataManager.DrivesByMouse
            || Engine.Interface.ControlAt(Input.MousePosition) is not TouchPad
        )
            return;
        Vector2 by = Turn / Window.Size.Height * Input.MouseDelta;
        UIManager.GetInstance()?.Viewpoint.DragProcess(by.X, by.Y, TouchPhase.Moved);
    }

    /// <summary>Adds a touch area behind a screen's controls.</summary>
    public static void AddTo(GameObject screen)
    {
        GameObject layer = screen.AddLayer("Touchpad0");
        layer.Add<TouchPad>();
        layer.Add<TouchpadUiFinder>();
    }
}
