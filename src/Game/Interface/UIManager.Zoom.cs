namespace Vostrane.Game;

public partial class UIManager
{
    /// <summary>What a step of the mouse wheel counts, in the pixels of a pinch.</summary>
    const float WheelZoom = 6;

    /// <summary>How far two fingers or the wheel have zoomed in.</summary>
    float multiTouchZoom;

    /// <summary>Brings the camera nearer or farther, by how much two fingers moved apart.</summary>
    void ZoomCamera(float deltaMagnitudeDiff)
    {
        multiTouchZoom = Math.Clamp(multiTouchZoom + deltaMagnitudeDiff / 20, -5, 3.3f);
        if (isMenu)
        {
            if (MenuCamera is { } menu)
                menu.scrDistanceMod3 = -multiTouchZoom;
        }
        else if (
            currentMenu is (int)MenusEnum.InGameUI or (int)MenusEnum.ScreenshotMenu
            && Camera.Main is { } camera
            && camera.Get<CarCameras>() is { } rig
        )
            rig.scrDistanceMod3 = -multiTouchZoom;
    }

    protected override void OnFrame()
    {
        if (Input.MouseWheel != 0 && !Engine.Interface.ScrollsAt(Input.MousePosition))
            ZoomCamera(Input.MouseWheel * WheelZoom);
        TurnCamera();
        if (!isMenu)
            StepWinchButtons();
        WatchPauseKey();
        WatchUpload();
        FadeInfoText();
    }
}
