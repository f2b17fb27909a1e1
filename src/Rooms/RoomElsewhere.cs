namespace Vostrane.Rooms;

/// <summary>A room on another machine of the cluster.</summary>
/// <param name="Machine">The address of its machine.</param>
/// <param name="Visible">The lobby shows the room.</param>
sealed record RoomElsewhere(string Machine, RoomInfo Info, bool Visible);
