using System.Collections;
using Vostrane.Rooms;
using static Vostrane.Game.MultiplayerManager;

namespace Vostrane.Game;

/// <summary>Finds a room by level or by name, or creates one if there is none.</summary>
public sealed class RoomSearch(MultiplayerManager rooms)
{
    /// <summary>Player limit of rooms that are found by random search.</summary>
    public const int UsualPlayers = 6;

    /// <summary>Level number that stands for all player-made levels, in rooms and on the screen for private rooms.</summary>
    public const int CustomMap = 23;

    /// <summary>Index of the entry for player-made levels on the screen for private rooms.</summary>
    public const int CustomMapEntry = 9;

    // Keys under which the server stores a room's properties. MapKey: its level. NightKey: whether it is night there.
    // CustomMapKey: the id of a player-made level. PrivateKey: whether the room is private.
    public const string MapKey = "C0";
    public const string NightKey = "C1";
    internal const string CustomMapKey = "C2";
    internal const string PrivateKey = "C5";

    /// <summary>Name of the room that the player last asked for.</summary>
    public string lastRoom { get; private set; } = "";

    // The room that the player is looking for. preselectedMap: number of its level. preselectedName: its name.
    // preselectedCustomId: id of a player-made level. anyMap: whether any level will do.
    internal int preselectedMap;
    public string preselectedName { get; internal set; } = "";
    string preselectedCustomId = "";
    internal bool anyMap;

    // Settings for the room that is created if none was found. wantNight: whether it is night there. createPrivate: whether
    // it is private. maxPlayers: how many players can join.
    public bool wantNight;
    public bool createPrivate;
    public int maxPlayers;

    /// <summary>True if the room that the player wanted to join was full.</summary>
    public bool wasRefused { get; private set; }

    /// <summary>True if joining was tried again after the room couldn't be created.</summary>
    bool hasRetried;

    /// <summary>Whether the player is returning to the room to which he lost the connection.</summary>
    internal bool isRejoining;

    /// <summary>True if the player wants any room of a level, false if he searches by name.</summary>
    internal bool autoConnect;

    /// <summary>Joins any room of a level.</summary>
    public void JoinRandomRoomOnMap(int map, string customId)
    {
        Prepare(map, customId, "");
        (anyMap, autoConnect) = (false, true);
        JoinRandom(Filter(map, customId) + $" AND {PrivateKey} != 1");
    }

    public void JoinRandomRoomAnyMap()
    {
        Prepare(preselectedMap, "", "");
        (anyMap, autoConnect) = (true, true);
        // Only playable levels that this game has: somebody may offer rooms in others, from which all who come return to the
        // menu, or in the proving ground (0), where there is nothing to do.
        int last = LevelList.Levels.Max(static level => level.Number);
        JoinRandom($"{MapKey} BETWEEN 1 AND {last} AND {PrivateKey} != 1");
    }

    /// <summary>
    /// The filter for rooms in a level. It compares with BETWEEN, as = would also find a room whose level is "true" instead of
    /// 1: no game can load that, so everybody who searches would be sent back to the menu.
    /// </summary>
    static string Filter(int map, string customId) =>
        $"{MapKey} BETWEEN {map} AND {map}"
        + (customId.Length == 0 ? "" : $" AND {CustomMapKey} = '{customId}'");

    void Prepare(int map, string customId, string name)
    {
        rooms.Blocks.ClearBlockList();
        rooms.Bans.RequestBanStates();
        wasRefused = hasRetried = false;
        (preselectedMap, preselectedCustomId, preselectedName) = (map, customId, name);
    }

    void JoinRandom(string filter) => Go(client => client.JoinRandom(filter, UsualPlayers));

    /// <summary>
    /// Leaves the current room if there is one, and then calls <c>join</c>, which asks the service for another room.
    /// </summary>
    void Go(Action<RoomClient> join)
    {
        if (Client is not { } client)
            return;
        if (client.Room is null)
            join(client);
        else
            LeaveRoomToMatchMake(() => join(client));
    }

    void LeaveRoomToMatchMake(Action onLeft)
    {
        rooms.onReconnectToMasterAction = onLeft;
        Client!.Leave(true);
    }

    /// <summary>Raised when the player starts waiting for a room.</summary>
    public static event Action? JoinBegun;

    /// <summary>Raised when a new room needs a player-made level, which the player has to choose.</summary>
    public static event Action? CustomLevelWanted;

    /// <summary>Joins the room with this name, and creates it if there is none.</summary>
    public void CreateOrJoinCustomRoom(string roomName, int map, string customMapId)
    {
        Prepare(map, customMapId, roomName);
        lastRoom = roomName;
        if (map == CustomMapEntry)
        {
            if (DoesRoomExist(roomName))
                FinishJoiningCustomRoomWithCustomMapId(roomName, map, customMapId);
            else
                CustomLevelWanted?.Invoke();
            return;
        }
        (anyMap, autoConnect) = (false, false);
        JoinByName(roomName);
    }

    /// <summary>Joins a room as soon as the service is connected, because the start options ask for it.</summary>
    public void GoTo(string roomName, int map) => rooms.StartRoutine(WaitToGo(roomName, map));

    IEnumerator WaitToGo(string roomName, int map)
    {
        while (BackendLogin.Instance is not { LoggedIn: true, hello.Length: > 0 })
            yield return null;
        maxPlayers = UsualPlayers;
        rooms.ConnectToRoomService();
        while (!rooms.IsConnected)
            yield return null;
        // Waits one more frame, in which the new connection opens the lobby. Only then can a room be joined.
        yield return null;
        CreateOrJoinCustomRoom(roomName, map, "");
    }

    void JoinByName(string roomName)
    {
        Client?.SetName(rooms.Naming.Nickname);
        Go(client => client.Join(roomName));
    }

    /// <summary>Joins the room with this name, or any room of the level if the name is empty.</summary>
    public void FinishJoiningCustomRoomWithCustomMapId(string roomName, int map, string customMapId)
    {
        anyMap = false;
        (preselectedMap, preselectedCustomId, preselectedName) = (map, customMapId, roomName);
        JoinBegun?.Invoke();
        if (roomName.Length == 0)
        {
            Client?.SetName(rooms.Naming.Nickname);
            JoinRandom(Filter(map, customMapId));
            return;
        }
        autoConnect = false;
        JoinByName(roomName);
    }

    bool DoesRoomExist(string roomName) => DoesRoomExist(roomName, out _);

    public bool DoesRoomExist(string roomName, out RoomInfo? foundRoom)
    {
        foundRoom = null;
        if (!rooms.IsConnected)
        {
            Log.Error("Not connected: nobody knows which rooms there are");
            return false;
        }
        foundRoom = rooms.cachedRoomList?.FirstOrDefault(room => room.Name == roomName);
        return foundRoom is not null;
    }

    internal void OnJoinRandomFailed(short returnCode, string message)
    {
        Log.Detail($"MultiplayerManager:No room to join, creating one");
        Log.Detail($"{message}");
        if (anyMap)
            preselectedMap = RandomMap();
        // Resets the options for night and privacy, because the player chose them for a named room, not for a random search.
        (wantNight, createPrivate) = (false, false);
        CreateRoom(UsualPlayers, autoConnect ? preselectedCustomId : "");
    }

    /// <summary>Picks one of the levels 1 to 7 that is installed. Only these are used for random search.</summary>
    static int RandomMap()
    {
        int[] maps =
        [
            .. Enumerable.Range(1, 7).Where(n => Scenes.Exists(LevelList.BuildIndexOf(n))),
        ];
        return maps[Chance.Effects.Range(0, maps.Length)];
    }

    internal void OnJoinRoomFailed(short returnCode, string message)
    {
        Log.Detail($"{message}");
        if (isRejoining)
        {
            // Returning to the old room fails if it has closed meanwhile. The player then goes back to the menu, instead of
            // getting a new, empty room with the same name.
            isRejoining = false;
            rooms.Disconnect(true);
            return;
        }
        if ((Failure)returnCode is Failure.Full or Failure.Later)
        {
            wasRefused = true;
            return;
        }
        CreateRoom((byte)maxPlayers, preselectedCustomId);
    }

    void CreateRoom(int players, string customId)
    {
        Dictionary<string, object?> properties = new()
        {
            [MapKey] = preselectedMap,
            [NightKey] = wantNight,
        };
        if (customId.Length > 0)
            properties[CustomMapKey] = customId;
        properties[PrivateKey] = createPrivate;
        Client!.Create(
            new RoomOptions
            {
                // After a search for any room the server names the new one, as it knows which names are free.
                Name = autoConnect ? "" : preselectedName,
                MaxPlayers = players,
                Visible = !createPrivate,
                LobbyProperties = [.. properties.Keys],
            },
            properties
        );
    }

    internal void OnCreatedRoom() => (createPrivate, maxPlayers) = (false, UsualPlayers);

    internal void OnCreateRoomFailed(short returnCode, string message)
    {
        Log.Detail($"{message}");
        if (hasRetried)
        {
            rooms.Disconnect(true);
            return;
        }
        // Tries to join once more: another player has probably created the room a moment earlier, as happens among friends.
        hasRetried = true;
        if (autoConnect)
            CreateRoom(UsualPlayers, preselectedCustomId);
        else
            Client!.Join(preselectedName);
    }
}
