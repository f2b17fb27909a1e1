namespace Vostrane.Game;

/// <summary>How this player stands in his room, for all that vehicles and things tell the others.</summary>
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
    /// <summary>Null before there is a service for rooms.</summary>
    public static IMembership? Current { get; internal set; }

    public static bool InRoom => Current is { isMultiplayer: true };

    /// <summary>The player writes to the others, so that keys are letters.</summary>
    public static bool IsWriting { get; set; }

    /// <summary>The player's number in the room.</summary>
    public static int Me => Current?.myActor ?? 0;
}
