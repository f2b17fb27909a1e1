namespace Vostrane.Game;

public partial class MainMenuCameraController
{
    /// <summary>The camera's views: the normal one, and views from each side without perspective.</summary>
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
