namespace Vostrane.Server;

/// <summary>A player's account; its key is the account's id.</summary>
public interface IPlayerGrain : IGrainWithStringKey
{
    /// <summary>Notes a login; answers who the player is, as JSON.</summary>
    Task<string> LogIn(string country);

    /// <summary>Carries out a call of the player's game.</summary>
    Task<CallAnswer> Call(string function, string arguments);

    /// <summary>Lays something ready for the player's next visit. False if there is no such account.</summary>
    Task<bool> Give(Dictionary<string, string> gifts);
}
