namespace Vostrane.Game;

/// <summary>Whether the player is in a room with others, for all that works differently there.</summary>
public static class Membership
{
    /// <summary>The current membership; null before the manager for rooms exists.</summary>
    public static IMembership? Current { get; internal set; }

    public static bool InRoom => Current is { isMultiplayer: true };

    /// <summary>Whether the player is typing a chat message, so that keys must not control the game.</summary>
    public static bool IsWriting { get; set; }

    /// <summary>The player's number in the room.</summary>
    public static int Me => Current?.myActor ?? 0;
}
