namespace Vostrane.Game;

/// <summary>Component that is told of the trees that its vehicle knocks over.</summary>
public interface ITreeFeller
{
    void Tell(PhysicalTree tree);
}
