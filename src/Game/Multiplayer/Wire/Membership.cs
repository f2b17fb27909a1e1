namespace Vostrane.Game;

/// <summary>What vehicles and objects need to know about the player's membership in a room.</summary>
public interface IMembership
{
    bool isMultiplayer { get; }
    int myActor { get; }
    bool IsMaster { get; }

    /// <summary>Whether the player wants to see names above other players' vehicles.</summary>
    bool showNames { get; }
}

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
