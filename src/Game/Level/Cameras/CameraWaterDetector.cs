namespace Vostrane.Game;

/// <summary>Detects whether the camera is under water, and clouds the view if it is.</summary>
public partial class CameraWaterDetector : Component, ISubmersible
{
    /// <summary>True while the camera is under water; set by the water itself.</summary>
    public bool cameraUnderwater { get; set; }
    bool fogSet;

    protected override void OnFrame()
    {
        if (cameraUnderwater == fogSet)
            return;
        fogSet = cameraUnderwater;
        Quality.Current.Living()?.SetUnderwaterFog(fogSet);
    }
}
