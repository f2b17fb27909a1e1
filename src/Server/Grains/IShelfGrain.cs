namespace Vostrane.Server;

/// <summary>The levels, vehicles and the like that all players share. There is one.</summary>
public interface IShelfGrain : IGrainWithIntegerKey
{
    /// <summary>Carries out a call of a player's game.</summary>
    Task<CallAnswer> Call(string player, string function, string arguments);
}
