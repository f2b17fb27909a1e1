namespace Vostrane.Rooms;

/// <summary>
/// Callbacks through which the connection informs the game; called only from within <see cref="RoomClient.Dispatch"/>.
/// </summary>
public interface IRoomCallbacks
{
    void OnLeftRoom();
    void OnMasterClientSwitched(Player newMasterClient);
    void OnCreateRoomFailed(short returnCode, string message);
    void OnJoinRoomFailed(short returnCode, string message);
    void OnCreatedRoom();
    void OnJoinedLobby();
    void OnDisconnected(DisconnectCause cause);
    void OnRoomListUpdate(IReadOnlyList<RoomInfo> roomList);
    void OnJoinedRoom();
    void OnPlayerEnteredRoom(Player newPlayer);
    void OnPlayerLeftRoom(Player otherPlayer);
    void OnJoinRandomFailed(short returnCode, string message);

    /// <summary>
    /// Called when the player is connected to the server and may enter the lobby or a room: after connecting, and after
    /// leaving a room. It has nothing to do with the master of a room, despite the name.
    /// </summary>
    void OnConnectedToMaster();
    void OnRoomPropertiesUpdate(IReadOnlyDictionary<string, object?> propertiesThatChanged);
    void OnCustomAuthenticationFailed(string debugMessage);

    /// <summary>Called for each event sent by a player of the room.</summary>
    void OnEvent(int sender, byte code, object? content);

    /// <summary>Called for each event that is soon outdated, such as a position. All other players get the same ones.</summary>
    void OnMomentary(int sender, byte code, object? content) => OnEvent(sender, code, content);
}
