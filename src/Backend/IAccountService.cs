namespace Vostrane.Backend;

/// <summary>A service that stores players' accounts: inside the game, or on a server.</summary>
public interface IAccountService : IDisposable
{
    /// <summary>Opens the player's account; a new player gets a new one.</summary>
    /// <param name="device">The id that the game on this machine logs in with.</param>
    /// <param name="country">The player's two-letter country code, if known.</param>
    Task<OpenAccount> LogIn(string device, string country);

    /// <summary>
    /// Progress of the file that is being sent or fetched, from 0 to 1. Always 1 for the service inside the game, which
    /// transfers nothing.
    /// </summary>
    float Transferred => 1;

    /// <summary>Saves changed accounts and shared items; called in every frame.</summary>
    void Save();

    /// <summary>Closes the service when the game ends. Open requests are still carried out, but their answers are dropped.</summary>
    void Close();
}

/// <summary>The result of a login: the player's account, and his access to the items that players share.</summary>
public sealed record OpenAccount(LoginResult Who, IAccount Account, IPlayerItems Items);
