namespace Vostrane.Game;

/// <summary>What vehicles and objects need to know about the multiplayer room that the player is in, if any.</summary>
public interface IMembership
{
    bool isMultiplayer { get; }
    int myActor { get; }
    bool IsMaster { get; }

    /// <summary>Whether the player wants to see names above other players' vehicles.</summary>
    bool showNames { get; }
}
