using System.Collections;
using System.Globalization;
using Vostrane.Rooms;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// Lets the player enter a room by name, so that friends can meet: joins the room if it exists, or else creates it.
/// </summary>
sealed class CustomRoomNamer : Screen
{
    /// <summary>Longest time in seconds that joining a room may take.</summary>
    const float LongestJoin = 10;

    // The field in which the player types the room's name. The controls below it choose the room's level, region and other
    // settings.
    readonly InputField inputField;
    readonly Dropdown levelDropdown;
    readonly Dropdown regionDropdown;
    readonly Dropdown maxPlayersDropdown;
    readonly Toggle privateToggle;
    readonly Toggle nightToggle;

    // Texts with the region's name, its numbers of players and rooms, and the delay to its server.
    readonly Text regionText;
    readonly Text regionPopText;
    readonly Text regionPopRoomText;
    readonly Text regionRoomsText;
    readonly Text regionPingText;

    /// <summary>Button that joins the room; hidden while the region is being changed.</summary>
    readonly GameObject ConnectButton;
    readonly GameObject MaxPlayersWarning;
    readonly GameObject MaxPlayersWarningRoom;

    // The notice that no room has the typed name yet. If there is one, RoomExistsParent is shown instead, with facts about
    // that room.
    readonly GameObject RoomDoesntExist;
    readonly GameObject RoomExistsParent;
    readonly Text RoomExistsId;
    readonly Text RoomExistsPlayers;
    readonly Text RoomExistsMap;
    readonly Text RoomExistsNight;
    readonly Text RoomExistsPrivate;

    static MultiplayerManager Rooms => MultiplayerManager.instance;

    public CustomRoomNamer(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(
            T("PrivateRoomButton"),
            () => ui.ShowMenuEnum(MenusEnum.MultiplayerMenu)
        );
        Row sides = page.AddRow("Sides").Growing();
        (sides.Gap, sides.Across) = (24, Align.Stretch);
        GameObject wishes = sides.Object.AddPanel().Growing();
        inputField = wishes.AddField(T("RoomNameField"), "");
        (inputField.MaxLength, inputField.IsFirst) = (24, true);
        inputField.Changed += GetRoomInfo;
        levelDropdown = wishes.AddChoice(
            T("RoomLevel"),
            [.. LevelList.Levels.Select(static l => T("Level" + l.Folder)), T("CM_CUSTOM")],
            0
        );
        maxPlayersDropdown = wishes.AddChoice(
            T("RoomSize"),
            Enumerable.Range(1, RoomPlaces.Slots).Select(static n => $"{n}"),
            RoomSearch.UsualPlayers - 1,
            SetMaxPlayers
        );
        privateToggle = wishes.AddToggle(
            T("RoomPrivate"),
            false,
            static on => Rooms.Search.createPrivate = on
        );
        nightToggle = wishes.AddToggle(
            T("RoomNight"),
            false,
            static on => Rooms.Search.wantNight = on
        );
        regionDropdown = wishes.AddChoice(T("RoomRegion"), [], 0, SelectRegion);
        GameObject known = sides.Object.AddPanel().Growing();
        GameObject room = RoomExistsParent = known.AddColumn("Room").Object;
        room.AddText(T("RoomThere"), TextStyle.Heading, Tone.Accent);
        RoomExistsId = room.AddFact(T("RoomNameField"), "");
        RoomExistsMap = room.AddFact(T("RoomLevel"), "");
        RoomExistsPlayers = room.AddFact(T("RoomPlayersFact"), "");
        RoomExistsNight = room.AddFact(T("RoomNight"), "");
        RoomExistsPrivate = room.AddFact(T("RoomPrivate"), "");
        MaxPlayersWarningRoom = room.AddParagraph(T("RoomCrowded")).Object;
        RoomDoesntExist = known.AddColumn("Free").Object;
        RoomDoesntExist.AddParagraph(T("RoomFree"));
        MaxPlayersWarning = RoomDoesntExist.AddParagraph(T("RoomCrowded")).Object;
        known.AddSpace();
        known.AddDivider();
        regionText = known.AddFact(T("RoomRegion"), "");
        regionPopText = known.AddFact(T("RegionPlayers"), "");
        regionPopRoomText = known.AddFact(T("RegionInRooms"), "");
        regionRoomsText = known.AddFact(T("RegionRooms"), "");
        regionPingText = known.AddFact(T("RegionPing"), "");
        Row foot = page.AddRow("Foot");
        foot.Object.AddSpace();
        ConnectButton = foot
            .Object.AddButton(T("RoomJoin"), JoinRoom, ButtonKind.Main, "play")
            .Wide(Room.Medium)
            .Object;
        root.AddMenuKeys();
    }

    protected override void Open()
    {
        string[] regions = Rooms.RegionsThere;
        regionDropdown.Object.Active = GameStateManager.isMenu && regions.Length > 1;
        OfferRegions(regions.Select(MultiplayerManager.NameOfRegion));
        regionDropdown.SetSilently(Math.Max(Array.IndexOf(regions, Rooms.actualRegion), 0));
        RefreshStats();
        inputField.Content =
            Rooms.Search.lastRoom.Length > 0
                ? Rooms.Search.lastRoom
                : Chance.Effects.Range(1000, 99999).ToString(CultureInfo.InvariantCulture);
        maxPlayersDropdown.SetSilently(RoomSearch.UsualPlayers - 1);
        GetRoomInfo(inputField.Content);
        Rooms.Search.maxPlayers = RoomSearch.UsualPlayers;
        MaxPlayersWarning.Active = false;
    }

    void OfferRegions(IEnumerable<string> names)
    {
        regionDropdown.Options.Clear();
        regionDropdown.Options.AddRange(names);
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
            regionText.Content = "...";
        privateToggle.IsOn = false;
        privateToggle.Interactable = true;
        nightToggle.IsOn = false;
    }

    void ShowFigures(string region, int players, int inRooms, int rooms, int ping)
    {
        regionText.Content = region;
        regionPopText.Content = $"{players}";
        regionPopRoomText.Content = $"{inRooms}";
        regionRoomsText.Content = $"{rooms}";
        regionPingText.Content = $"{ping} ms";
    }

    /// <summary>
    /// Sets how many players the room can hold. Rooms larger than usual are always private, because so many vehicles need a
    /// fast machine.
    /// </summary>
    void SetMaxPlayers(int mx)
    {
        Rooms.Search.maxPlayers = mx + 1;
        bool isLarge = Rooms.Search.maxPlayers > RoomSearch.UsualPlayers;
        MaxPlayersWarning.Active = isLarge;
        if (isLarge)
            privateToggle.IsOn = true;
        privateToggle.Interactable = !isLarge;
    }

    void JoinRoom()
    {
        // The list's last entry stands for a player-made level. To open a new room with one, the player must first choose the
        // level.
        bool isCustom = levelDropdown.Value == LevelList.Levels.Count;
        bool opensAtOnce = !isCustom || Rooms.Search.DoesRoomExist(inputField.Content, out _);
        Rooms.Search.CreateOrJoinCustomRoom(
            inputField.Content,
            isCustom ? RoomSearch.CustomMapEntry : LevelList.Levels[levelDropdown.Value].Number,
            ""
        );
        // Start waiting for the room only after the attempt to join it has begun. Otherwise the waiting could end at once,
        // because an earlier attempt was refused.
        if (opensAtOnce)
            Ui.StartRoutine(RoomWaiter());
    }

    IEnumerator RoomWaiter()
    {
        const float step = 0.02f;
        Ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        for (float waited = 0; !MultiplayerManager.InRoom; waited += step)
        {
            if (waited > LongestJoin || Rooms.Search.wasRefused)
            {
                Ui.ShowMenuEnum(MenusEnum.MultiplayerMenuCustom);
                Ui.ShowSmallInfoModalWithGetText(
                    Rooms.Search.wasRefused ? "RoomIsFull" : "connectionError"
                );
                yield break;
            }
            yield return Wait.Seconds(step);
        }
    }

    void SelectRegion(int reg)
    {
        regionText.StartRoutine(ReconnectWaiter());
        string region = Rooms.RegionsThere[reg];
        Rooms.SelectRegion(
            (MultiplayerManager.RegionsEnum)Array.IndexOf(MultiplayerManager.regions, region)
        );
    }

    IEnumerator ReconnectWaiter()
    {
        ConnectButton.Active = false;
        foreach (
            Text figure in (Text[])
                [regionText, regionPopText, regionPopRoomText, regionRoomsText, regionPingText]
        )
            figure.Content = "...";
        yield return Wait.Seconds(1);
        while (!Rooms.IsConnected)
            yield return Wait.Seconds(0.1f);
        RefreshStats();
        ConnectButton.Active = true;
    }

    /// <summary>Shows what is known about the room with the given name.</summary>
    void GetRoomInfo(string name)
    {
        RoomInfo? room = null;
        if (!Rooms.IsConnected || !Rooms.Search.DoesRoomExist(name, out room))
            Log.Detail($"Room {name} doesn't exist");
        Show(room);
    }

    void Show(RoomInfo? room)
    {
        RoomExistsParent.Active = room is not null;
        RoomDoesntExist.Active = room is null;
        if (room is null)
            return;
        int? map = room.Properties.GetValueOrDefault(RoomSearch.MapKey) as int?;
        bool isPrivate = MultiplayerManager.IsPrivate(room.Properties);
        Log.Detail(
            $"Room exists! name:{room.Name}, map {map + 1}, max players {room.MaxPlayers}, private {isPrivate}"
        );
        RoomExistsId.Content = RoomWords.NameOfRoom(room.Name);
        RoomExistsMap.Content = MapName(map);
        RoomExistsPrivate.Content = YesNo(isPrivate);
        RoomExistsNight.Content = YesNo(
            room.Properties.GetValueOrDefault(RoomSearch.NightKey) is true
        );
        RoomExistsPlayers.Content = $"{room.PlayerCount}/{room.MaxPlayers}";
        MaxPlayersWarningRoom.Active = room.MaxPlayers > RoomSearch.UsualPlayers;

        static string YesNo(bool yes) => T(yes ? "LE_Yes" : "LE_No");
    }

    static string MapName(int? map) =>
        map switch
        {
            9 or RoomSearch.CustomMap => T("CM_CUSTOM"),
            int n when LevelList.Of(LevelList.BuildIndexOf(n)) is { Number: > 0 } level => T(
                level.TextId
            ),
            _ => "-",
        };

    /// <summary>Shows the screen for a full room and for one that doesn't exist yet, to check the layout.</summary>
    public override IEnumerable<string> Looks()
    {
        // Shows the region list, which is otherwise only visible in the main menu: the region can't be changed in a level.
        regionDropdown.Object.Active = true;
        OfferRegions(MultiplayerManager.regionsPretty);
        regionDropdown.SetSilently(3);
        inputField.Content = "SundayMudders2026Evening";
        ShowFigures("South America", 1240, 1200, 230, 184);
        Dictionary<string, object?> night = new()
        {
            ["C0"] = 23,
            ["C1"] = true,
            ["C5"] = true,
        };
        Show(new RoomInfo("SundayMudders2026Evening", 10, 10, night));
        yield return "Open";
        Show(null);
        SetMaxPlayers(9);
        yield return "Free";
        SetMaxPlayers(RoomSearch.UsualPlayers - 1);
    }
}
