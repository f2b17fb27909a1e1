namespace Vostrane.Rooms;

/// <summary>Why a player is not in a room.</summary>
public enum Failure : byte
{
    /// <summary>No room meets the filter.</summary>
    NoMatch,

    /// <summary>No room has this name.</summary>
    NoRoom,
    Full,
    NotCreated,

    /// <summary>The player's place in the room is gone, because he was away too long.</summary>
    PlaceIsGone,
}
