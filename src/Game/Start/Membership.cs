namespace Vostrane.Game;

/// <summary>
/// Tells the rest of the game whether the player is in a multiplayer room, under which number, and whether he is typing a
/// chat message.
/// </summary>
public static class Membership
{
    /// <summary>The player's membership in a multiplayer room; null until the manager for rooms has been created.</summary>
    public static IMembership? Current { get; internal set; }

    public static bool InRoom => Current is { isMultiplayer: true };

    /// <summary>Whether the player is typing a chat message, so that keys must not control the game.</summary>
    public static bool IsWriting { get; set; }

    /// <summary>The player's number in the room.</summary>
    public static int Me => Current?.myActor ?? 0;
}
