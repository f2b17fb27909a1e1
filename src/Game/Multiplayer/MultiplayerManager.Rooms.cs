using System.Collections;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>Being in a room: its level, who comes and goes, and what is known of the others.</summary>
public partial class MultiplayerManager
{
    /// <summary>Seconds that a level has to come to rest before the room is heard again.</summary>
    const float QuietAfterLoad = 3;

    internal string? currentRoomName { get; private set; }

    /// <summary>The present room is open to everybody.</summary>
    public bool inPublicRoom { get; private set; }

    /// <summary>The room's level runs by night.</summary>
    public bool loadedNight { get; private set; }
    internal IReadOnlyList<RoomInfo>? cachedRoomList;

    /// <summary>Numbers of players in rooms, by the level's number less one.</summary>
    public int[]? playerCountsInMaps { get; private set; }

    /// <summary>Crates that the player has opened since the game began.</summary>
    List<int>? lastCrateUids;

    /// <summary>Players have come or gone since the list of players was shown.</summary>
    public bool playerListDirty;

    Routine? levelWait;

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
        inPublicRoom = !IsPrivate(room.Properties);
        string privacy = inPublicRoom ? "Public" : "Private";
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.MPJoin,
            $"{currentRoomName}{actualRegion} map {Search.preselectedMap} privacy: {privacy}"
        );
        Analytics.DesignEvent($"Multiplayer:Joined:map{Search.preselectedMap}");
        Places.FindSlot();
        Blocks.CheckBlocksForPlayerList();
        // Stop the old ban check first: after a dropped connection two would run.
        StopRoutine(Bans.banWatch);
        Bans.banWatch = StartRoutine(Bans.BanChecker());
        Chat.Begin();
        loadedNight = room.Properties.GetValueOrDefault(RoomSearch.NightKey) is true;
        playerListDirty = true;
        GameStateManager.OnMeaningfulSceneLoaded -= FollowRoom;
        GameStateManager.OnMeaningfulSceneLoaded += FollowRoom;
        if (
            room.Properties.GetValueOrDefault(RoomSearch.CustomMapKey) is string
            {
                Length: > 0
            } level
        )
            CustomLevelNeeded?.Invoke(level, FinishLoadingLevel);
        else
            FinishLoadingLevel();
    }

    /// <summary>The room drives in a player's level, named by its id. It has to be fetched before it can be loaded.</summary>
    public static event Action<string, Action>? CustomLevelNeeded;

    public static bool IsPrivate(IReadOnlyDictionary<string, object?> properties) =>
        properties.GetValueOrDefault(RoomSearch.PrivateKey) is 1 or true;

    /// <summary>The room is for a level that this game doesn't have.</summary>
    public static event Action? LevelMissing;

    /// <summary>Loads the room's level; until it has settled nothing is heard from the room.</summary>
    void FinishLoadingLevel()
    {
        // The room may be gone again when a player's level has come.
        if (Client?.Room is not { } room)
            return;
        if (
            room.Properties.GetValueOrDefault(RoomSearch.MapKey) is not int map
            || !Scenes.Exists(LevelList.BuildIndexOf(map))
            || LevelList.BuildIndexOf(map) <= LevelList.Menu
        )
        {
            // The room's level may be missing here, because players make rooms for levels of their own.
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
        playerListDirty = true;
    }

    public void OnPlayerLeftRoom(Player otherPlayer)
    {
        string name = otherPlayer.Name.Replace("@", "");
        // Notices of players who leave are limited, so that nobody pushes out the chat by coming and going.
        if (RoomConnection.Current is not { } way || way.Conduct.Allows(0, "leaving", 6, 0.2))
            Chat.chatHistory +=
                $" <br><color=yellow> <b>INFO</b>: {Labels.T("RoomLeft", RoomNames.Plain(name))}</color>";
        GameEventLogger.LogEvent(
            GameEventLogger.eventType.PlrLeft,
            $"{otherPlayer.Name} {otherPlayer.UserId}"
        );
        Blocks.UnblockUser(otherPlayer.Number, false);
        HandlePlayerDisconnection(otherPlayer);
        playerListDirty = true;
    }

    public void AddCrateUid(int uid) => (lastCrateUids ??= []).Add(uid);

    /// <summary>The player has opened this crate already.</summary>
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

    /// <summary>Registers the things that the players of a room share in its present level.</summary>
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

    /// <summary>Removes the objects of a player who has left. Objects that he only held go back to the player who made them.</summary>
    void HandlePlayerDisconnection(Player player)
    {
        foreach (NetworkView view in NetworkView.All)
        {
            if (view.owner == player.Number)
                view.owner = FindPlayer(view.creator) is { Active: true } ? view.creator : 0;
            if (view.creator == player.Number)
                GameObject.Destroy(view.Object);
        }
        if (!IsMaster)
            return;
        foreach (Drivetrain towed in GameObject.FindAll<Drivetrain>())
            if (towed.isSlavedToAnotherVehicle && towed.masterId == player.Number)
                towed.DisconnectJointAndReturnOwnership(false);
    }

    /// <summary>Numbers of all players in the room.</summary>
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
