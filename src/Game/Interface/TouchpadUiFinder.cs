namespace Vostrane.Game;

/// <summary>Hands what its touch pad reports on to the interface service: drags turn the camera, a tap picks a vehicle.</summary>
public sealed class TouchpadUiFinder : Component
{
    /// <summary>Degrees the camera turns for a drag over the whole height of the screen.</summary>
    const float Turn = 160;

    protected override void OnCreated() =>
        Get<TouchPad>()!.Moved += static (x, y, phase) =>
            UIManager.GetInstance()?.Viewpoint.DragProcess(x * Turn, -y * Turn, phase);

    /// <summary>Makes the free part of a screen such a pad.</summary>
    public static void AddTo(GameObject screen)
    {
        GameObject layer = screen.AddLayer("Touchpad0");
        layer.Add<TouchPad>();
        layer.Add<TouchpadUiFinder>();
    }
}
