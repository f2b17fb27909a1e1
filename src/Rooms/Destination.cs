namespace Vostrane.Rooms;

/// <summary>Describes which server a player's game looks for.</summary>
/// <param name="Known">
/// Ids of the servers that the player has been connected to. If his game starts a server itself, that server restores rooms
/// from records that these have signed.
/// </param>
/// <param name="Machine">Address of the machine that has the player's room, as told by another server; empty for any machine.</param>
public sealed record Destination(IReadOnlyCollection<string> Known, string Machine);
