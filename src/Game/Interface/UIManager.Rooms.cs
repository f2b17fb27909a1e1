/*
 * Two paths lead from the menu into a room. PrepMultiplayer sets loadToMp and starts
 * WaitForConnection, which opens the multiplayer menu or reports an error. ConnectRandomAnyMap and
 * LoadLevelInRoom then call WaitForRoom, which shows the loading panel and starts
 * RandomRoomWaiter, before they ask Rooms to join. The two coroutines poll the state of Rooms in
 * short steps up to LongestJoin, and clear loadToMp when they fail.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>The ways from the menu into rooms, and the waits on them.</summary>
public partial class UIManager
{
    /// <summary>Seconds that connecting and joining may take, counted in short waits; slow frames make them longer.</summary>
    const float LongestJoin = 10;

    /// <summary>The next level is driven in a room.</summary>
    public bool loadToMp;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    /// <summary>Gets ready for rooms, or for driving alone again.</summary>
    public void PrepMultiplayer(bool prep)
    {
        loadToMp = prep;
        GameObject.FindFirst<MapPlayerCount>(true).Living()?.EnableNumbers(prep);
        if (!prep)
            return;
        Show(NightCheckboxToDisable, false);
        if (!Rooms.IsConnected)
            Rooms.ConnectToRoomService();
        // Runs also when the connection already stands, since this coroutine is what opens the
        // multiplayer menu.
        StartRoutine(WaitForConnection());
    }

    IEnumerator WaitForConnection()
    {
        BackendLogin.Instance.RefreshRenameStat();
        ShowModalEnum(ModalsEnum.Blocker);
        yield return null;
        Clock.TimeScale = 1;
        const float step = 0.1f;
        // Ends as soon as the region is reached and the ban states are in, or after about a
        // hundred waits of 0.1.
        for (
            float waited = 0;
            waited <= LongestJoin && !(Rooms.IsInRegion && Rooms.receivedBanStates);
            waited += step
        )
            yield return Wait.RealSeconds(step);
        HideModalEnum(ModalsEnum.Blocker);
        // The loop doesn't tell why it ended, so the state is asked again. A full ban gets the
        // same message as a failed connection.
        if (!Rooms.IsConnected || !Rooms.receivedBanStates || Rooms.FullBan)
        {
            ShowSmallInfoModalWithGetText("connectionError");
            loadToMp = false;
            yield break;
        }
        // loadToMp may have been cleared during the waits, by PrepMultiplayer(false) or
        // DisconnectMultiplayer; then the menu must not open.
        if (loadToMp)
            ShowMenuEnum(MenusEnum.MultiplayerMenu);
        if (
            !loadToMp
            || Rooms.myName != MultiplayerManager.UnnamedPlayer
            || Preferences.GetBool("askedForNewName")
            || GameObject.FindFirst<PlayerNamer>() is not { } namer
        )
            yield break;
        // The flag is saved as soon as the window opens, so a player who closes it without
        // choosing a name isn't asked again.
        namer.ShowInputModal();
        namer.RefreshBanText();
        Preferences.SetBool("askedForNewName", true);
        Preferences.Save();
    }

    /// <summary>Goes to any room that has a place.</summary>
    public void ConnectRandomAnyMap()
    {
        if (!Rooms.IsConnected)
            return;
        WaitForRoom();
        Rooms.JoinRandomRoomAnyMap();
    }

    public void DisconnectMultiplayer()
    {
        // A call from within a level leaves the connection alone and just clears loadToMp.
        if (isMenu)
            Rooms.Disconnect(false);
        loadToMp = false;
    }

    void LoadLevelInRoom(int index, string mapId)
    {
        if (!Rooms.IsConnected)
            return;
        WaitForRoom();
        // A custom room needs both a map id and a preselected name. If either is empty, a random
        // room for this level is joined instead.
        if (mapId.Length == 0 || Rooms.preselectedName.Length == 0)
            Rooms.JoinRandomRoomOnMap(index, mapId);
        else
            Rooms.FinishJoiningCustomRoomWithCustomMapId(Rooms.preselectedName, index, mapId);
    }

    void WaitForRoom()
    {
        Mixer.TransitionTo(StartGame.PausedSnapshot, 0);
        ShowMenuEnum(MenusEnum.LoadingPanel);
        StartRandomRoomWaiter();
    }

    public void StartRandomRoomWaiter() => StartRoutine(RandomRoomWaiter());

    /// <summary>Gives up when no room opens in time.</summary>
    IEnumerator RandomRoomWaiter()
    {
        const float step = 0.02f;
        // Leaves quietly once a room is entered. Otherwise about five hundred waits of 0.02 pass
        // before the connection is dropped and the main menu comes back.
        for (float waited = 0; !MultiplayerManager.InRoom; )
        {
            yield return Wait.Seconds(step);
            waited += step;
            if (waited <= LongestJoin)
                continue;
            Rooms.Disconnect(false);
            loadToMp = false;
            ShowMenuEnum(MenusEnum.MainMenu);
            UnpauseAndEnableSound();
            ShowSmallInfoModalWithGetText("connectionError");
            yield break;
        }
    }

    /// <summary>The room is for a level that this game doesn't have.</summary>
    public void LeaveRoomWithoutLevel()
    {
        Rooms.Leave();
        loadToMp = false;
        QueueSmallInfoModalWithGetText("LevelMissing");
        // In the menu it is enough to switch screens; from a level the menu has to be loaded
        // first.
        if (isMenu)
        {
            ShowMenuEnum(MenusEnum.MainMenu);
            UnpauseAndEnableSound();
        }
        else
            LoadMainMenu();
    }
}
