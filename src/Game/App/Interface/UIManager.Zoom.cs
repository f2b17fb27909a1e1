namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>How far two fingers have zoomed.</summary>
    public float multiTouchZoom;

    /// <summary>Brings the camera nearer or farther, by pinch or mouse wheel.</summary>
    public void ZoomCamera(float by)
    {
        multiTouchZoom = Math.Clamp(multiTouchZoom - by, -1, 4);
        if (isMenu)
        {
            if (MenuCamera is { } menu)
                menu.scrDistanceMod3 = multiTouchZoom;
        }
        else if (Camera.Main is { } camera && camera.Get<CarCameras>() is { } rig)
            rig.scrDistanceMod3 = multiTouchZoom;
    }

    protected override void OnFrame()
    {
        if (Input.MouseWheel != 0)
            ZoomCamera(Input.MouseWheel * 0.2f);
        if (Keys.Pause.Pressed || Input.Pressed(PadButton.Start))
            TogglePause();
        TurnCamera();
    }
}
