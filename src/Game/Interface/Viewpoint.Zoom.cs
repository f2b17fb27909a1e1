using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

public sealed partial class Viewpoint(UIManager ui)
{
    /// <summary>
    /// Converts steps of the mouse wheel to the zoom change that <see cref="ZoomCamera"/> expects. One step moves the menu's
    /// camera by 0.3 metres.
    /// </summary>
    internal const float WheelZoom = 6;

    /// <summary>
    /// How much nearer than usual the player has brought the camera, with two fingers or the mouse wheel. In the menu this is
    /// in metres; while driving, it is subtracted from the factor for the camera's distance.
    /// </summary>
    float multiTouchZoom;

    /// <summary>The zoom used while driving, kept while a menu is open.</summary>
    float driveZoom;

    /// <summary>
    /// Resets the zoom when a menu closes, because each menu begins with its usual camera distance. The zoom used while
    /// driving is kept.
    /// </summary>
    internal void LeaveZoom()
    {
        if (ui.currentMenu == (int)MenusEnum.InGameUI)
            driveZoom = multiTouchZoom;
        multiTouchZoom = 0;
        ZoomCamera(0);
    }

    /// <summary>When the player returns from a menu to the drive, restores the camera distance that he had chosen.</summary>
    internal void TakeUpZoom()
    {
        if (ui.currentMenu != (int)MenusEnum.InGameUI)
            return;
        multiTouchZoom = driveZoom;
        ZoomCamera(0);
    }

    /// <summary>Moves the camera nearer or farther away.</summary>
    /// <param name="deltaMagnitudeDiff">
    /// How much two fingers have moved apart, or the same for the mouse wheel. Positive values bring the camera nearer.
    /// </param>
    internal void ZoomCamera(float deltaMagnitudeDiff)
    {
        if (
            ui.currentMenu == (int)MenusEnum.ColorModal
            && ui.ScreenOf<ColorModalRelay>(MenusEnum.ColorModal).wrapManager
                is { wrapMode: true } wraps
        )
        {
            wraps.ZoomCamera(wraps.Zoom + deltaMagnitudeDiff / 60);
            return;
        }
        multiTouchZoom = Math.Clamp(multiTouchZoom + deltaMagnitudeDiff / 20, -5, 3.3f);
        if (ui.isMenu)
        {
            if (MenuCamera is { } menu)
                menu.scrDistanceMod3 = -multiTouchZoom;
        }
        else if (
            ui.currentMenu is (int)MenusEnum.InGameUI or (int)MenusEnum.ScreenshotMenu
            && Camera.Main is { } camera
            && camera.Get<CarCameras>() is { } rig
        )
            rig.scrDistanceMod3 = -multiTouchZoom;
    }

    /// <summary>The chase camera's distance as set by the player, as a factor; 1 is normal.</summary>
    internal float camDist = 1;

    public void SetCameraDistance(float dist)
    {
        if (Camera.Main is not { } camera || camera.Get<CarCameras>() is not { } rig)
            return;
        if (dist is >= 0.95f and <= 1.05f)
            dist = 1;
        rig.zoomAmount = camDist = dist;
        CarCameras.cameraDistance.Value = dist;
    }
}
