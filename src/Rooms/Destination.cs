namespace Vostrane.Rooms;

/// <summary>The server that a player's game looks for.</summary>
/// <param name="Known">Ids of the servers that the player has been connected to: one that opens for him believes them.</param>
/// <param name="Machine">The machine to which a server has sent the player, because his room is there; empty for any.</param>
public sealed record Destination(IReadOnlyCollection<string> Known, string Machine);
