namespace Vostrane.Game;

/// <summary>The free part of a screen: dragging there turns the camera, a tap picks a vehicle.</summary>
static class TouchArea
{
    /// <summary>Degrees the camera turns for a drag over the whole height of the screen.</summary>
    const float Turn = 160;

    public static void AddTouchArea(this GameObject root, UIManager ui)
    {
        GameObject layer = root.AddLayer("Touchpad0");
        layer.Add<TouchPad>().Moved += (x, y, phase) => ui.DragProcess(x * Turn, -y * Turn, phase);
    }
}
