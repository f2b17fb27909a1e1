namespace Vostrane.Backend;

/// <summary>A place that keeps accounts: inside the game, or a server.</summary>
public interface IAccountService : IDisposable
{
    /// <summary>Opens the player's account; a new player gets a new one.</summary>
    /// <param name="device">What the game on this machine calls itself.</param>
    /// <param name="country">The player's country in two letters, if it is known.</param>
    Task<OpenAccount> LogIn(string device, string country);

    /// <summary>Saves changes; called in every frame.</summary>
    void Save();

    /// <summary>Ends the service with the game: open requests are still carried out, but their answers are dropped.</summary>
    void Close();
}

/// <summary>The account of a player who has logged in, and his access to the items that players share.</summary>
public sealed record OpenAccount(LoginResult Who, IAccount Account, IPlayerItems Items);
