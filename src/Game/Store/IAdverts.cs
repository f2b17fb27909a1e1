namespace Vostrane.Game;

/// <summary>A source of adverts. Desktops have none; then nothing in the game speaks of them.</summary>
public interface IAdverts
{
    /// <summary>Shows an advert, and calls back on the main thread when it is over.</summary>
    /// <param name="isWanted">The player watches it by choice, for a reward.</param>
    void Show(bool isWanted, Action closed);
}
