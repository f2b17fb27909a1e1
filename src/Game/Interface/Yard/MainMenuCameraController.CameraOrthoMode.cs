namespace Vostrane.Game;

public partial class MainMenuCameraController
{
    /// <summary>Views of the camera: free, or straight at one side without perspective.</summary>
    public enum CameraOrthoMode
    {
        Perspective = 0,
        OrthoTop = 1,
        OrthoFront = 2,
        OrthoRear = 3,
        OrthoLeft = 4,
        OrthoRight = 5,
    }
}
