using System.Collections;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>What happens in a room: loading its level, and players who join and leave.</summary>
public partial class MultiplayerManager
{
    /// <summary>Seconds to wait after the level has loaded before the room's messages are handled.</summary>
    const float QuietAfterLoad = 3;

    internal string? currentRoomName { get; private set; }

    /// <summary>Whether the current room is open to everybody.</summary>
    public bool inPublicRoom { get; private set; }

    /// <summary>Whether it is night in the room's level.</summary>
    public bool loadedNight { get; private set; }
    internal IReadOnlyList<RoomInfo>? cachedRoomList;

    /// <summary>Number of players in the rooms of each level. Level 1 is at index 0.</summary>
    public int[]? playerCountsInMaps { get; private set; }

    /// <summary>Ids of the crates that the player has opened since the program was started; null if there are none.</summary>
    List<int>? lastCrateUids;

    /// <summary>True if players have joined or left since the list of players was last shown.</summary>
    public bool playerListDirty;

    Routine? levelWait;
    Routine? acquaintanceWatch;

    public void OnJoinedRoom()
    {
        RoomClient client = Client!;
        RoomState room = client.Room!;
        client.IsPaused = true;
        RoomConnection.Current!.BeginRoom();
        (Search.createPrivate, Search.maxPlayers, Search.isRejoining) = (
            false,
            RoomSearch.UsualPlayers,
            false
        );
        (isMultiplayer, voluntaryDisconnect) = (true, false);
        showedLongDerbyZoneEntered = showedLongDerbyZoneLeft = false;
        Log.Detail($"MultiplayerManager:Joined room {room.Name}");
        currentRoomName = room.Name;
        inPublicRoom = !IsPrivate(room.LobbyProperties);
        string privacy = inPublicRoom ? "Public" : "Private";
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MPJoin,
            $"{currentRoomName}{actualRegion} map {Search.preselectedMap} privacy: {privacy}"
        );
        Analytics.DesignEvent($"Multiplayer:Joined:map{Search.preselectedMap}");
        Places.FindSlot();
        for (int slot = 0; slot < RoomPlaces.Slots; slot++)
            PlayerBlocks.ForgetSlot(slot);
        Blocks.CheckBlocksForPlayerList();
        // Stops an earlier ban check, because two would run after a dropped connection.
        StopRoutine(Bans.banWatch);
        Bans.banWatch = StartRoutine(Bans.BanChecker());
        StopRoutine(acquaintanceWatch);
        acquaintanceWatch = StartRoutine(Acquaintances.Watch());
        Chat.Begin();
        loadedNight = room.LobbyProperties.GetValueOrDefault(RoomSearch.NightKey) is true;
        playerListDirty = true;
        GameStateManager.OnMeaningfulSceneLoaded -= FollowRoom;
        GameStateManager.OnMeaningfulSceneLoaded += FollowRoom;
        IReadOnlyDictionary<string, object?> made = room.LobbyProperties;
        if (
            made.GetValueOrDefault(RoomSearch.MapKey) is RoomSearch.CustomMap
            && made.GetValueOrDefault(RoomSearch.CustomMapKey) is string { Length: > 0 } level
        )
            CustomLevelNeeded?.Invoke(level, FinishLoadingLevel);
        else
            FinishLoadingLevel();
    }

    /// <summary>
    /// Raised when the room uses a player-made level, with the level's id. The level must be downloaded before the action
    /// passed along is called, which loads it.
    /// </summary>
    public static event Action<string, Action>? CustomLevelNeeded;

    public static bool IsPrivate(IReadOnlyDictionary<string, object?> properties) =>
        properties.GetValueOrDefault(RoomSearch.PrivateKey) is 1 or true;

    /// <summary>Raised when the room uses a level that this game doesn't have.</summary>
    public static event Action? LevelMissing;

    /// <summary>Loads the room's level. Messages from the room are held back until a few seconds after that.</summary>
    void FinishLoadingLevel()
    {
        // The player may have left the room while its level was being downloaded.
        if (Client?.Room is not { } room)
            return;
        if (
            room.LobbyProperties.GetValueOrDefault(RoomSearch.MapKey) is not int map
            || !Scenes.Exists(LevelList.BuildIndexOf(map))
            || LevelList.BuildIndexOf(map) <= LevelList.Menu
        )
        {
            // The room may use a level that this player doesn't have.
            LevelMissing?.Invoke();
            return;
        }
        LevelList.ReadAhead(LevelList.BuildIndexOf(map));
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(map), true);
        StopRoutine(levelWait);
        levelWait = StartRoutine(
            WaitForSceneLoadCo(() =>
            {
                RoomConnection.Current.Living()?.Listen();
                Blocks.CheckBlocksForPlayerList();
                foreach (Player player in Players)
                    Acquaintances.Warn(player);
            })
        );
    }

    IEnumerator WaitForSceneLoadCo(Action onComplete)
    {
        while (GameStateManager.isMenu || GameStateManager.Instance.IsLoading)
            yield return null;
        yield return Wait.RealSeconds(QuietAfterLoad);
        onComplete();
    }

    public void OnLeftRoom() { }

    /// <summary>Fires when the list of rooms and their players has arrived.</summary>
    public static event Action? RoomsListed;

    public void OnRoomListUpdate(IReadOnlyList<RoomInfo> roomList) =>
        UpdateCachedRoomList(roomList);

    void UpdateCachedRoomList(IReadOnlyList<RoomInfo> roomList)
    {
        playerCountsInMaps = CountPlayersInMaps(roomList);
        cachedRoomList = roomList;
        RoomsListed?.Invoke();
    }

    static int[] CountPlayersInMaps(IReadOnlyList<RoomInfo> roomList)
    {
        int[] counts = new int[26];
        foreach (RoomInfo room in roomList)
            if (
                room.Properties.GetValueOrDefault(RoomSearch.MapKey) is int map
                && (uint)(map - 1) < (uint)counts.Length
            )
                counts[map - 1] += room.PlayerCount;
        return counts;
    }

    public void OnPlayerEnteredRoom(Player newPlayer)
    {
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.PlrJoin,
            $"{newPlayer.Name} {newPlayer.UserId}"
        );
        if (Blocks.CheckMutedPlayerId(newPlayer.UserId))
            Blocks.BlockUser(newPlayer.Number, false);
        Acquaintances.Warn(newPlayer);
        playerListDirty = true;
    }

    public void OnPlayerLeftRoom(Player otherPlayer)
    {
        // Announces only a few leaving players in a short time, so that nobody can flood the chat by joining and leaving
        // again and again.
        if (RoomConnection.Current is not { } way || way.Conduct.Allows(0, "leaving", 6, 0.2))
            Chat.Announce(Labels.T("RoomLeft", RoomNames.Bold(otherPlayer.Name)));
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.PlrLeft,
            $"{otherPlayer.Name} {otherPlayer.UserId}"
        );
        Blocks.UnblockUser(otherPlayer.Number, false);
        PlayerBlocks.ForgetSlot(Places.GetSlotForActor(otherPlayer.Number));
        HandlePlayerDisconnection(otherPlayer);
        playerListDirty = true;
    }

    public void AddCrateUid(int uid) => (lastCrateUids ??= []).Add(uid);

    /// <summary>Whether the player has already opened the crate with this id.</summary>
    public bool CheckCrateRedeemed(int uid) => lastCrateUids?.Contains(uid) ?? false;

    /// <summary>The player's vehicle in the room.</summary>
    public VehicleInfo? MyVehicleInfo() =>
        GameObject.FindFirst<VehicleInfo>() is null
            ? null
            : GameObject
                .FindAll<VehicleInfo>()
                .Find(vehicle =>
                    vehicle.networkView is { viewId: > 0, IsMine: true } view
                    && view.creator == myActor
                );

    /// <summary>
    /// Called after each level has loaded. In a room, gives the level's shared objects the same network ids as in the other
    /// players' games. Once the player has left the room, it removes itself from the event.
    /// </summary>
    static void FollowRoom()
    {
        if (InRoom)
            NetworkView.NumberThings();
        else
            GameStateManager.OnMeaningfulSceneLoaded -= FollowRoom;
    }

    public void OnMasterClientSwitched(Player newMasterClient) => playerListDirty = true;

    public void OnRoomPropertiesUpdate(IReadOnlyDictionary<string, object?> changes) =>
        Places.Follow(changes);

    /// <summary>
    /// Removes the objects that a leaving player created. Objects that he only owned for a while return to their creators.
    /// </summary>
    void HandlePlayerDisconnection(Player player)
    {
        foreach (NetworkView view in NetworkView.All)
        {
            if (view.owner == player.Number)
                view.owner = FindPlayer(view.creator) is { Active: true } ? view.creator : 0;
            if (view.creator == player.Number)
                GameObject.Destroy(view.Object);
        }
        // Each player's game frees his own vehicle if the leaving player's one carried it.
        foreach (Drivetrain towed in GameObject.FindAll<Drivetrain>())
            if (
                towed.isSlavedToAnotherVehicle
                && towed.masterId == player.Number
                && towed.Get<NetworkView>() is { IsMine: true }
            )
                towed.DisconnectJointAndReturnOwnership(false);
    }

    /// <summary>Numbers that identify the players in the room.</summary>
    public readonly List<int> actorIds = [];

    public void RefreshPlayerList()
    {
        actorIds.Clear();
        foreach (Player player in Players)
            actorIds.Add(player.Number);
    }

    public void OnJoinRandomFailed(short returnCode, string message) =>
        Search.OnJoinRandomFailed(returnCode, message);

    public void OnJoinRoomFailed(short returnCode, string message) =>
        Search.OnJoinRoomFailed(returnCode, message);

    public void OnCreateRoomFailed(short returnCode, string message) =>
        Search.OnCreateRoomFailed(returnCode, message);

    public void OnCreatedRoom() => Search.OnCreatedRoom();
}
