using System.Collections;
using Vostrane.Rooms;
using static Vostrane.Game.MultiplayerManager;

namespace Vostrane.Game;

/// <summary>Finding a room, by level or by name, or making one where there is none.</summary>
public sealed class RoomSearch(MultiplayerManager rooms)
{
    /// <summary>Players in a room that is found by chance.</summary>
    public const int UsualPlayers = 6;

    /// <summary>Number of the level for maps that players have made, in rooms and on the screen for private rooms.</summary>
    public const int CustomMap = 23;

    /// <summary>The entry for players' levels on the screen for private rooms.</summary>
    public const int CustomMapEntry = 9;

    // Keys of the rooms' properties.
    public const string MapKey = "C0";
    public const string NightKey = "C1";
    internal const string CustomMapKey = "C2";
    internal const string PrivateKey = "C5";

    /// <summary>The room's name that the player asked for last.</summary>
    public string lastRoom { get; private set; } = "";

    // Wishes for the room that is being searched.
    internal int preselectedMap;
    public string preselectedName { get; internal set; } = "";
    string preselectedCustomId = "";
    internal bool anyMap;

    // Settings for a room that has to be made.
    public bool wantNight;
    public bool createPrivate;
    public int maxPlayers;

    /// <summary>The room that the player wanted to join has no place for him.</summary>
    public bool wasRefused { get; private set; }

    /// <summary>A room that couldn't be made was looked for once more.</summary>
    bool hasRetried;

    /// <summary>The player is returning to the room whose connection he lost.</summary>
    internal bool isRejoining;

    /// <summary>Rooms are found by chance, not by name.</summary>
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
        JoinRandom($"{MapKey} BETWEEN 0 AND 10 AND {PrivateKey} != 1");
    }

    static string Filter(int map, string customId) =>
        customId.Length == 0
            ? $"{MapKey} = {map}"
            : $"{MapKey} = {map} AND {CustomMapKey} = '{customId}'";

    void Prepare(int map, string customId, string name)
    {
        rooms.Blocks.ClearBlockList();
        rooms.Bans.RequestBanStates();
        wasRefused = hasRetried = false;
        (preselectedMap, preselectedCustomId, preselectedName) = (map, customId, name);
    }

    void JoinRandom(string filter) => Go(client => client.JoinRandom(filter, UsualPlayers));

    /// <summary>Joins now, or once the present room is left.</summary>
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

    /// <summary>Fires when the player begins to wait for a room.</summary>
    public static event Action? JoinBegun;

    /// <summary>Fires when a new room needs one of the players' own levels, which the player has to choose.</summary>
    public static event Action? CustomLevelWanted;

    /// <summary>Joins the room of a name, and makes it if there is none.</summary>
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

    /// <summary>Goes straight to a room of a level, as the start options ask for it.</summary>
    public void GoTo(string roomName, int map) => rooms.StartRoutine(WaitToGo(roomName, map));

    IEnumerator WaitToGo(string roomName, int map)
    {
        while (BackendLogin.Instance is not { LoggedIn: true, hello.Length: > 0 })
            yield return null;
        maxPlayers = UsualPlayers;
        rooms.ConnectToRoomService();
        while (!rooms.IsConnected)
            yield return null;
        // The news of it must come first: it leads to the lobby.
        yield return null;
        CreateOrJoinCustomRoom(roomName, map, "");
    }

    void JoinByName(string roomName)
    {
        Client?.SetName(rooms.Naming.Nickname);
        Go(client => client.Join(roomName));
    }

    /// <summary>Joins the room of a name, or without a name any room of the level.</summary>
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
        // Night and privacy were ticked for a named room, not for one found by chance.
        (wantNight, createPrivate) = (false, false);
        CreateRoom(UsualPlayers, autoConnect ? preselectedCustomId : "");
    }

    /// <summary>Picks a random installed level of the seven on which rooms can be found by chance.</summary>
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
            // The room is gone: another one of its name would be empty.
            isRejoining = false;
            rooms.Disconnect(true);
            return;
        }
        if ((Failure)returnCode is Failure.Full)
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
                Name = autoConnect ? $"{Chance.Effects.Range(1000, 9999)}" : preselectedName,
                MaxPlayers = players,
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
        // Tries once more to join: another player has opened the room a moment earlier, as friends do.
        hasRetried = true;
        if (autoConnect)
            CreateRoom(UsualPlayers, preselectedCustomId);
        else
            Client!.Join(preselectedName);
    }
}
