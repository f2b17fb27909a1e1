namespace Vostrane.Game;

/// <summary>Sits at the camera and clouds the view while water holds it.</summary>
public partial class CameraWaterDetector : Component
{
    StartGame? startGame;

    /// <summary>Written by the water that the camera is in.</summary>
    public bool cameraUnderwater;
    bool fogSet;

    protected override void OnFirstFrame() =>
        startGame = GameObject.FindByTag("CarCol")?.Get<StartGame>();

    protected override void OnFrame()
    {
        if (cameraUnderwater == fogSet)
            return;
        fogSet = cameraUnderwater;
        if (startGame != null)
            startGame!.SetUnderwaterFog(fogSet);
    }
}
