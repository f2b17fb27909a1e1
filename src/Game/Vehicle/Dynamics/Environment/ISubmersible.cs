namespace Vostrane.Game;

/// <summary>Object that is told whether water is around it.</summary>
public interface ISubmersible
{
    bool cameraUnderwater { set; }
}
