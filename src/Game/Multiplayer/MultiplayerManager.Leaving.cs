namespace Vostrane.Game;

/// <summary>The ways into a room and out of it. The connection that they need doesn't stand yet.</summary>
public partial class MultiplayerManager
{
    /// <summary>The service for rooms answers.</summary>
    public bool IsConnected { get; private set; }

    /// <summary>The player himself has left: nobody needs to tell him that the connection is gone.</summary>
    public bool voluntaryDisconnect;

    /// <summary>The room's level runs by night.</summary>
    public bool loadedNight;

    /// <summary>Goes to a room of the level; it loads the level when it is open.</summary>
    public void Join(int level, string mapId) => JoinRoom(level, mapId);

    /// <summary>Goes out of the room, to a place of the player's own.</summary>
    public void Leave()
    {
        voluntaryDisconnect = true;
        Disconnect(false);
        isMultiplayer = false;
    }

    partial void JoinRoom(int level, string mapId);

    /// <summary>Ends the connection to the room, and leads to the menu if asked to.</summary>
    partial void Disconnect(bool loadMain);
}
