using Vostrane.Backend;

namespace Vostrane.Server;

/// <summary>Levels, vehicles and other items that players share with everybody. There is only one such grain.</summary>
public interface IShelfGrain : IGrainWithIntegerKey
{
    /// <summary>Runs a function that a player's game calls to use the shared items, for instance to share one of his own.</summary>
    /// <param name="household">Name for all players at this one's address, who have one vote together; may be empty.</param>
    Task<CallAnswer> Call(string player, string household, string function, string arguments);

    /// <summary>
    /// Stores a player's vehicle as an entry for the vehicle show. Nobody else can see it until <see cref="Show"/> is called.
    /// </summary>
    /// <param name="id">Id that the entry gets.</param>
    /// <param name="draft">The vehicle as JSON.</param>
    Task<CallAnswer> Prepare(string player, string id, string draft);

    /// <summary>Makes a prepared vehicle visible to everybody in the vehicle show.</summary>
    Task Show(string player, string id);

    /// <summary>A line for each item that players have reported, most reports first.</summary>
    Task<string[]> Reports();

    /// <summary>Deletes all items that a player has shared.</summary>
    Task RemoveAllOf(string player);

    /// <summary>Deletes an item. False if there is none.</summary>
    Task<bool> Remove(string id);
}
