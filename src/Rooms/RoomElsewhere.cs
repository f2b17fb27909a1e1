namespace Vostrane.Rooms;

/// <summary>A room on another machine of the cluster.</summary>
/// <param name="Machine">Address of the machine.</param>
/// <param name="Visible">Whether the room is listed in the lobby.</param>
sealed record RoomElsewhere(string Machine, RoomInfo Info, bool Visible);
