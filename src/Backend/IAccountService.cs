namespace Vostrane.Backend;

/// <summary>A place that keeps accounts: inside the game, or a server.</summary>
public interface IAccountService : IDisposable
{
    /// <summary>Opens the player's account; a new player gets a new one.</summary>
    /// <param name="device">What the game on this machine calls itself.</param>
    /// <param name="country">The player's country in two letters, if it is known.</param>
    Task<OpenAccount> LogIn(string device, string country);

    /// <summary>Has what changed written; called in every frame.</summary>
    void Save();

    /// <summary>The game ends: what it still asks for is carried out, but nobody hears the answers.</summary>
    void Close();
}

/// <summary>The account of a player who has logged in, and what he may do with the items that players share.</summary>
public sealed record OpenAccount(LoginResult Who, IAccount Account, IPlayerItems Items);
