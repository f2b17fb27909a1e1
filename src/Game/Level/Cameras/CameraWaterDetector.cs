namespace Vostrane.Game;

/// <summary>Water sensor at the camera, which clouds the view while water holds it.</summary>
public partial class CameraWaterDetector : Component, ISubmersible
{
    /// <summary>Set by the water that the camera is in.</summary>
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
