namespace Vostrane.Game;

/// <summary>Hears of the trees that its vehicle knocks over.</summary>
public interface ITreeFeller
{
    void Tell(PhysicalTree tree);
}
