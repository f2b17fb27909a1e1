namespace Vostrane.Game;

/// <summary>The player's membership of a room, for vehicles and things that send their state.</summary>
public interface IMembership
{
    bool isMultiplayer { get; }
    int myActor { get; }
    bool IsMaster { get; }

    /// <summary>The player wants to read the others' names above their vehicles.</summary>
    bool showNames { get; }
}

public static class Membership
{
    /// <summary>The present membership; null before there is a service for rooms.</summary>
    public static IMembership? Current { get; internal set; }

    public static bool InRoom => Current is { isMultiplayer: true };

    /// <summary>The player is typing a message, so keys are letters.</summary>
    public static bool IsWriting { get; set; }

    /// <summary>The player's number in the room.</summary>
    public static int Me => Current?.myActor ?? 0;
}
