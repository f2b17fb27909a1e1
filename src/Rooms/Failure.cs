namespace Vostrane.Rooms;

/// <summary>Reason why a player couldn't join or create a room.</summary>
public enum Failure : byte
{
    /// <summary>No room meets the filter.</summary>
    NoMatch,

    /// <summary>No room has this name.</summary>
    NoRoom,
    Full,
    NotCreated,

    /// <summary>The player was disconnected for so long that he was removed from the room.</summary>
    PlaceIsGone,

    /// <summary>
    /// Too many players at the same address ask for rooms. The game asks again every second, and each gets his turn.
    /// </summary>
    Later,
}
