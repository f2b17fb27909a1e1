namespace Vostrane.Game;

/// <summary>
/// The player's membership in a multiplayer room, as vehicles and other objects see it: whether he is in a room, and under
/// which number.
/// </summary>
public interface IMembership
{
    bool isMultiplayer { get; }
    int myActor { get; }
    bool IsMaster { get; }

    /// <summary>Whether the player wants to see names above other players' vehicles.</summary>
    bool showNames { get; }
}
