using System.Collections;
using System.Globalization;
using Vostrane.Rooms;

namespace Vostrane.Game;

/// <summary>The screen on which a room is joined by its name, or made if there is none.</summary>
public sealed class CustomRoomNamer : Component
{
    /// <summary>Seconds that joining may take.</summary>
    const float LongestJoin = 10;

    // What the player wishes.
    public InputField? inputField;
    public Dropdown? levelDropdown;
    public Dropdown? regionDropdown;
    public Dropdown? maxPlayersDropdown;
    public Toggle? privateToggle;
    public Toggle? nightToggle;

    // What is known of the region.
    public Text? regionText;
    public Text? regionPopText;
    public Text? regionPopRoomText;
    public Text? regionRoomsText;
    public Text? regionPingText;

    /// <summary>Hidden while the region changes.</summary>
    public GameObject? ConnectButton;
    public GameObject? MaxPlayersWarning;
    public GameObject? MaxPlayersWarningRoom;

    // What is known of the room.
    public GameObject[] RoomDoesntExist = [];
    public GameObject? RoomExistsParent;
    public Text? RoomExistsId;
    public Text? RoomExistsPlayers;
    public Text? RoomExistsMap;
    public Text? RoomExistsNight;
    public Text? RoomExistsPrivate;
    bool started;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    protected override void OnFirstFrame()
    {
        started = true;
        Refresh();
    }

    protected override void OnEnabled()
    {
        if (started)
            Refresh();
    }

    void Refresh()
    {
        regionDropdown!.Object.Active = GameStateManager.isMenu;
        regionDropdown.SetSilently(
            Math.Max(Array.IndexOf(MultiplayerManager.regions, Rooms.actualRegion), 0)
        );
        RefreshStats();
        inputField!.Content =
            Rooms.lastRoom.Length > 0
                ? Rooms.lastRoom
                : Chance.Effects.Range(1000, 99999).ToString(CultureInfo.InvariantCulture);
        maxPlayersDropdown!.SetSilently(MultiplayerManager.UsualPlayers - 1);
        GetRoomInfo(inputField.Content);
        Rooms.maxPlayers = MultiplayerManager.UsualPlayers;
        MaxPlayersWarning!.Active = false;
    }

    void RefreshStats()
    {
        if (RoomConnection.Current is { Client: { IsReady: true } client })
            ShowFigures(
                Rooms.RegionName,
                client.Players,
                client.PlayersInRooms,
                client.Rooms,
                client.Ping
            );
        else
            regionText!.Content = "...";
        privateToggle!.IsOn = false;
        privateToggle.Interactable = true;
        nightToggle!.IsOn = false;
    }

    internal void ShowFigures(string region, int players, int inRooms, int rooms, int ping)
    {
        regionText!.Content = region;
        regionPopText!.Content = $"{players}";
        regionPopRoomText!.Content = $"{inRooms}";
        regionRoomsText!.Content = $"{rooms}";
        regionPingText!.Content = $"{ping} ms";
    }

    public void SetPrivate(bool priv) => Rooms.createPrivate = priv;

    public void SetNight(bool night) => Rooms.wantNight = night;

    /// <summary>Large rooms are for friends: strangers would have too much to draw.</summary>
    public void SetMaxPlayers(int mx)
    {
        Rooms.maxPlayers = mx + 1;
        bool isLarge = Rooms.maxPlayers > MultiplayerManager.UsualPlayers;
        MaxPlayersWarning!.Active = isLarge;
        if (isLarge)
            privateToggle!.IsOn = true;
        privateToggle!.Interactable = !isLarge;
    }

    public void JoinRoom()
    {
        UIManager.GetInstance()!.StartRoutine(RoomWaiter());
        Rooms.CreateOrJoinCustomRoom(
            inputField!.Content,
            LevelList.Levels[levelDropdown!.Value].Number,
            ""
        );
    }

    static IEnumerator RoomWaiter()
    {
        const float step = 0.02f;
        UIManager ui = UIManager.GetInstance()!;
        ui.ShowMenuEnum(UIManager.MenusEnum.LoadingPanel);
        for (float waited = 0; !MultiplayerManager.InRoom; waited += step)
        {
            if (waited > LongestJoin)
            {
                ui.ShowMenuEnum(UIManager.MenusEnum.MultiplayerMenuCustom);
                ui.ShowSmallInfoModalWithGetText("connectionError");
                yield break;
            }
            yield return Wait.Seconds(step);
        }
    }

    public void SelectRegion(int reg)
    {
        StartRoutine(ReconnectWaiter());
        Rooms.SelectRegion((MultiplayerManager.RegionsEnum)reg);
    }

    IEnumerator ReconnectWaiter()
    {
        ConnectButton!.Active = false;
        foreach (
            Text? figure in (Text?[])
                [regionText, regionPopText, regionPopRoomText, regionRoomsText, regionPingText]
        )
            figure!.Content = "...";
        yield return Wait.Seconds(1);
        while (!Rooms.IsConnected)
            yield return Wait.Seconds(0.1f);
        RefreshStats();
        ConnectButton.Active = true;
    }

    /// <summary>Shows what is known of the room of a name.</summary>
    public void GetRoomInfo(string name)
    {
        RoomInfo? room = null;
        if (!Rooms.IsConnected || !Rooms.DoesRoomExist(name, out room))
            Log.Detail($"Room {name} doesn't exist");
        Show(room);
    }

    internal void Show(RoomInfo? room)
    {
        RoomExistsParent!.Active = room is not null;
        foreach (GameObject part in RoomDoesntExist)
            part.Active = room is null;
        if (room is null)
            return;
        int? map = room.Properties.GetValueOrDefault(MultiplayerManager.MapKey) as int?;
        bool isPrivate = MultiplayerManager.IsPrivate(room.Properties);
        Log.Detail(
            $"Room exists! name:{room.Name}, map {map + 1}, max players {room.MaxPlayers}, private {isPrivate}"
        );
        RoomExistsId!.Content = MultiplayerManager.Plain(room.Name);
        RoomExistsMap!.Content = MapName(map);
        RoomExistsPrivate!.Content = YesNo(isPrivate);
        RoomExistsNight!.Content = YesNo(
            room.Properties.GetValueOrDefault(MultiplayerManager.NightKey) is true
        );
        RoomExistsPlayers!.Content = $"{room.PlayerCount}/{room.MaxPlayers}";
        MaxPlayersWarningRoom!.Active = room.MaxPlayers > MultiplayerManager.UsualPlayers;

        static string YesNo(bool yes) => Labels.T(yes ? "LE_Yes" : "LE_No");
    }

    static string MapName(int? map) =>
        map switch
        {
            9 or MultiplayerManager.CustomMap => Labels.T("CM_CUSTOM"),
            int n when LevelList.Of(LevelList.BuildIndexOf(n)) is { Number: > 0 } level => Labels.T(
                level.TextId
            ),
            _ => "-",
        };
}
