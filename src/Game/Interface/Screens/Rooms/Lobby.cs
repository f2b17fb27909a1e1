using System.Collections;
using Vostrane.Backend;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Connects the player to online rooms from the menus, and shows progress while he waits.</summary>
public sealed class Lobby(UIManager ui)
{
    /// <summary>Limit in seconds for connecting and joining. At a low frame rate it takes somewhat longer.</summary>
    const float LongestJoin = 10;

    /// <summary>True if the next level will be driven in an online room.</summary>
    public bool loadToMp;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    internal void HearOfRooms(bool listen)
    {
        RoomSearch.JoinBegun -= StartRandomRoomWaiter;
        RoomSearch.CustomLevelWanted -= ChooseCustomLevel;
        MultiplayerManager.LevelMissing -= LeaveRoomWithoutLevel;
        MultiplayerManager.LevelLeft -= LeadHome;
        MultiplayerManager.CustomLevelNeeded -= FetchCustomLevel;
        if (!listen)
            return;
        RoomSearch.JoinBegun += StartRandomRoomWaiter;
        RoomSearch.CustomLevelWanted += ChooseCustomLevel;
        MultiplayerManager.LevelMissing += LeaveRoomWithoutLevel;
        MultiplayerManager.LevelLeft += LeadHome;
        MultiplayerManager.CustomLevelNeeded += FetchCustomLevel;
    }

    /// <summary>
    /// Downloads the player-made level used by a room, unless its current version is already selected. If that fails, the
    /// player leaves the room.
    /// </summary>
    void FetchCustomLevel(string id, Action load) =>
        LevelCatalogue.Get(
            id,
            item =>
            {
                if (LevelList.Chosen?.Traits.Id is var chosen && chosen == Published(item))
                    load();
                else
                    ui.LevelOpener.Prepare(item, load, LeaveRoomWithoutLevel);
            },
            LeaveRoomWithoutLevel
        );

    static LevelId Published(PlayerItem item) =>
        LevelId.Published(item.Creator, item.Id, item.Version);

    void ChooseCustomLevel() => ui.ShowModalEnum(ModalsEnum.CustomLevelRepository);

    void LeadHome(bool? isWanted)
    {
        ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        if (isWanted == true)
            ui.Travel.LoadMainMenu();
        else if (isWanted == false)
            ui.ShowSmallInfoModalWithGetText("ConnectionFailed", ui.Travel.LoadMainMenu);
    }

    /// <summary>Connects to the online service and opens the menu of rooms.</summary>
    public void PrepMultiplayer()
    {
        loadToMp = true;
        if (!Rooms.IsConnected)
            Rooms.ConnectToRoomService();
        ui.StartRoutine(WaitForConnection());
    }

    IEnumerator WaitForConnection()
    {
        BackendLogin.Instance.PlayerFigures.RefreshRenameStat();
        ui.ShowModalEnum(ModalsEnum.Blocker);
        yield return null;
        Clock.TimeScale = 1;
        const float step = 0.1f;
        for (
            float waited = 0;
            waited <= LongestJoin && !(Rooms.IsInRegion && Rooms.Bans.receivedBanStates);
            waited += step
        )
            yield return Wait.RealSeconds(step);
        ui.HideModalEnum(ModalsEnum.Blocker);
        if (!Rooms.IsConnected || !Rooms.Bans.receivedBanStates || Rooms.Bans.FullBan)
        {
            ui.ShowSmallInfoModalWithGetText("connectionError");
            loadToMp = false;
            yield break;
        }
        if (!loadToMp)
            yield break;
        ui.ShowMenuEnum(MenusEnum.MultiplayerMenu);
        if (
            Rooms.Naming.myName != PlayerNaming.UnnamedPlayer
            || Preferences.GetBool("askedForNewName")
        )
            yield break;
        ui.ScreenOf<RoomLevelsScreen>(MenusEnum.MultiplayerMenu).AskForName();
        Preferences.SetBool("askedForNewName", true);
        Preferences.Save();
    }

    /// <summary>
    /// Connects to the online service again after the connection was lost in the menu. Despite the member's name, the player
    /// doesn't join a room yet.
    /// </summary>
    public static void ConnectToRandomServer() => Rooms.AutoConnectToRoom();

    /// <summary>Joins any room that has space, whatever its level.</summary>
    public void ConnectRandomAnyMap()
    {
        if (!Rooms.IsConnected)
            return;
        WaitForRoom();
        Rooms.Search.JoinRandomRoomAnyMap();
    }

    public void DisconnectMultiplayer()
    {
        if (ui.isMenu)
            Rooms.Disconnect(false);
        loadToMp = false;
    }

    internal void LoadLevelInRoom(int index, string mapId)
    {
        if (!Rooms.IsConnected)
            return;
        WaitForRoom();
        if (mapId.Length == 0 || Rooms.Search.preselectedName.Length == 0)
            Rooms.Search.JoinRandomRoomOnMap(index, mapId);
        else
            Rooms.Search.FinishJoiningCustomRoomWithCustomMapId(
                Rooms.Search.preselectedName,
                index,
                mapId
            );
    }

    void WaitForRoom()
    {
        Mixer.TransitionTo(MixerStates.Paused, 0);
        ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        StartRandomRoomWaiter();
    }

    public void StartRandomRoomWaiter() => ui.StartRoutine(RandomRoomWaiter());

    /// <summary>
    /// Waits until the player is in a room. If that takes too long, disconnects and returns to the main menu with an error
    /// message.
    /// </summary>
    IEnumerator RandomRoomWaiter()
    {
        const float step = 0.02f;
        for (float waited = 0; !MultiplayerManager.InRoom; )
        {
            yield return Wait.Seconds(step);
            waited += step;
            if (waited <= LongestJoin)
                continue;
            Rooms.Disconnect(false);
            loadToMp = false;
            ui.ShowMenuEnum(MenusEnum.MainMenu);
            ui.Pause.UnpauseAndEnableSound();
            ui.ShowSmallInfoModalWithGetText("connectionError");
            yield break;
        }
    }

    void LeaveRoomWithoutLevel()
    {
        Rooms.Leave();
        loadToMp = false;
        ui.QueueSmallInfoModalWithGetText("LevelMissing");
        if (ui.isMenu)
        {
            ui.ShowMenuEnum(MenusEnum.MainMenu);
            ui.Pause.UnpauseAndEnableSound();
        }
        else
            ui.Travel.LoadMainMenu();
    }
}
