namespace Vostrane.Game;

/// <summary>Hears whether water is around it.</summary>
public interface ISubmersible
{
    bool cameraUnderwater { set; }
}
