namespace Vostrane.Rooms;

/// <summary>Describes which server a player's game should connect to.</summary>
/// <param name="Known">
/// Ids of the servers that the player has been connected to. If no server is found and his game starts one itself, that
/// server only restores rooms whose saved records were signed by one of these.
/// </param>
/// <param name="Machine">Address of the machine that has the player's room, as told by another server; empty for any machine.</param>
public sealed record Destination(IReadOnlyCollection<string> Known, string Machine);
