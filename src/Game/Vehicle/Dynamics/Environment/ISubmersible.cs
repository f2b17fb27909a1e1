namespace Vostrane.Game;

/// <summary>An object that is told whether the camera is under water.</summary>
public interface ISubmersible
{
    bool cameraUnderwater { set; }
}
