namespace Vostrane.Rooms;

/// <summary>Events of the connection for the game, raised only from within <see cref="RoomClient.Dispatch"/>.</summary>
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

    /// <summary>Called when the connection is ready for the lobby or a room: after connecting, and after each room.</summary>
    void OnConnectedToMaster();
    void OnRoomPropertiesUpdate(IReadOnlyDictionary<string, object?> propertiesThatChanged);
    void OnCustomAuthenticationFailed(string debugMessage);

    /// <summary>Called when any player has raised an event.</summary>
    void OnEvent(int sender, byte code, object? content);
}
