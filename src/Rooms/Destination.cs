namespace Vostrane.Rooms;

/// <summary>Tells which server a player's game should connect to.</summary>
/// <param name="Known">
/// Ids of the servers that the player has been connected to. If his game starts a server itself, that server only restores
/// rooms whose saved records were signed by one of these.
/// </param>
/// <param name="Machine">Address of the machine that has the player's room, as told by another server; empty for any machine.</param>
public sealed record Destination(IReadOnlyCollection<string> Known, string Machine);
