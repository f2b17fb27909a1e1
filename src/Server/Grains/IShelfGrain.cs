using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>The levels, vehicles and the like that all players share. There is one.</summary>
public interface IShelfGrain : IGrainWithIntegerKey
{
    /// <summary>Carries out a call of a player's game.</summary>
    Task<CallAnswer> Call(string player, string function, string arguments);

    /// <summary>Keeps a vehicle for the show, as <see cref="IShowEntries.Prepare"/>.</summary>
    /// <param name="draft">The vehicle as JSON.</param>
    Task<CallAnswer> Prepare(string player, string id, string draft);

    /// <summary>Shows a prepared vehicle to everybody.</summary>
    Task Show(string player, string id);

    /// <summary>A line for each item that players have reported, most reports first.</summary>
    Task<string[]> Reports();

    /// <summary>Deletes all items that a player has shared.</summary>
    Task RemoveAllOf(string player);

    /// <summary>Deletes an item. False if there is none.</summary>
    Task<bool> Remove(string id);
}
