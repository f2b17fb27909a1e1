namespace Vostrane.Game;

/// <summary>A provider of adverts. On desktop computers there is none, and the game then never mentions them.</summary>
public interface IAdverts
{
    /// <summary>Starts the provider; called again when the player changes his answer about personalised adverts.</summary>
    /// <param name="isPersonal">Whether adverts may use data about the player.</param>
    void Begin(bool isPersonal);

    /// <summary>Shows an advert, and calls <c>closed</c> on the main thread when it is over.</summary>
    /// <param name="isWanted">True if the player chose to watch it for a reward.</param>
    void Show(bool isWanted, Action closed);
}
