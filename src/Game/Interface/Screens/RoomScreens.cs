/*
 * Builds the two menu pages for online play and fills them with samples for checking. Levels and
 * Named create the widgets and assign them to fields of the components on the page
 * (MapPlayerCount, PlayerNamer, CustomRoomNamer), whose methods answer the input. The page of
 * levels opens the one for named rooms, which leads back to it; only closing the page of levels
 * disconnects. ShowSample and Looks fetch the pages from ui.Menus, so these have to be built
 * before either is called.
 */
using Vostrane.Rooms;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Where to drive with others: the levels with who is there, and rooms that have a name.</summary>
static class RoomScreens
{
    public static void Levels(GameObject root, UIManager ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(
            T("MultiplayerTitle"),
            () =>
            {
                // The connection ends only here, on the way to the main menu. Moving on to the
                // page for named rooms keeps it.
                ui.Lobby.DisconnectMultiplayer();
                ui.ShowMenuEnum(MenusEnum.MainMenu);
            }
        );
        MapPlayerCount counts = root.Add<MapPlayerCount>();
        // Sized by the highest level number and not by the count of levels, because the index is
        // Number - 1. With levels 1, 2 and 5 there would be five places, of which those at index 2
        // and 3 stay null, so readers have to check for null.
        counts.mapTexts = new Text?[LevelList.Levels.Max(static l => l.Number)];
        // The loop below pairs cards[i] with LevelList.Levels[i], so AddLevels has to return the
        // cards in the order of that list.
        Button[] cards = LevelSelectionScreen.AddLevels(root, page);
        for (int i = 0; i < cards.Length; i++)
        {
            Text there = cards[i].Object.AddBadge("", Tone.Normal);
            // AddBadge returns the text inside the badge; the surface and the position belong to
            // its parent.
            there.Object.Parent!.Get<Box>()!.Surface = Surface.Panel;
            there.Object.Parent!.Get<RectArea>()!.Pin(1, 0, right: -20, down: 20);
            counts.mapTexts[LevelList.Levels[i].Number - 1] = there;
        }
        Row foot = page.AddRow("Foot");
        foot.Object.AddButton(T("AnyLevel"), ui.Lobby.ConnectRandomAnyMap, icon: "people");
        foot.Object.AddButton(
            T("PrivateRoomButton"),
            () => ui.ShowMenuEnum(MenusEnum.MultiplayerMenuCustom),
            icon: "lock"
        );
        foot.Object.AddSpace();
        AddName(foot.Object);
        root.Add<WhenShown>().Act = counts.RefreshNumbers;
        root.AddMenuKeys();
    }

    /// <summary>The player's name, on which he takes another one.</summary>
    static void AddName(GameObject row)
    {
        Column words = row.AddColumn("Bans");
        PlayerNamer namer = row.Add<PlayerNamer>();
        namer.banText = words.Object.AddText("", TextStyle.Small, Tone.Bad);
        namer.banTextFull = words.Object.AddText("", TextStyle.Small, Tone.Bad);
        namer.nameButton = row.AddButton("", namer.ShowInputModal, icon: "steerRight");
        // Comes after the assignments above, so that the namer has its texts and its button when
        // it first shows the name.
        namer.Show();
    }

    /// <summary>Full rooms, and a player who has behaved badly.</summary>
    internal static void ShowSample(UIManager ui)
    {
        GameObject menu = ui.Menus[(int)MenusEnum.MultiplayerMenu]!;
        foreach (Text? text in menu.Get<MapPlayerCount>()!.mapTexts)
            if (text != null)
                text!.Content = $"<color=green>1240</color> {T("PlayersOnline")}";
        PlayerNamer namer = menu.GetInChildren<PlayerNamer>(true)!;
        namer.nameButton!.Label = T("YourName", "MudMaster4000Extra2026");
        namer.banText!.Object.Active = true;
        namer.banText.Content =
            "Ghost mode until Thursday, 24 December 2026 14:30\nReason: Too many bad actions";
    }

    /// <summary>The screen for rooms by name in each state that it can have.</summary>
    internal static IEnumerable<string> Looks(UIManager ui)
    {
        // Being an iterator, this does nothing until it is enumerated. The caller looks at the
        // page at each yield, and the next state is set up only when it asks for more.
        CustomRoomNamer namer = ui.Menus[
            (int)MenusEnum.MultiplayerMenuCustom
        ]!.Get<CustomRoomNamer>()!;
        namer.inputField!.Content = "SundayMudders2026Evening";
        namer.ShowFigures("South America", 1240, 1200, 230, 184);
        Dictionary<string, object?> night = new()
        {
            ["C0"] = 23,
            ["C1"] = true,
            ["C5"] = true,
        };
        // A RoomInfo gives the look of a room that exists, and null below that of a name still
        // free.
        namer.Show(new RoomInfo("SundayMudders2026Evening", 10, 10, night));
        yield return "Open";
        namer.Show(null);
        // The argument is an index into the choice of sizes, which begins at 1, so 9 stands for
        // ten players.
        namer.SetMaxPlayers(9);
        yield return "Free";
        // Puts the size back to the index with which Named starts the choice. It runs only if the
        // caller enumerates past the last look.
        namer.SetMaxPlayers(MultiplayerManager.UsualPlayers - 1);
    }

    /// <summary>A room of a name that players tell each other: joined if it is there, made if not.</summary>
    public static void Named(GameObject root, UIManager ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(
            T("PrivateRoomButton"),
            () => ui.ShowMenuEnum(MenusEnum.MultiplayerMenu)
        );
        CustomRoomNamer namer = root.Add<CustomRoomNamer>();
        Row sides = page.AddRow("Sides").Growing();
        (sides.Gap, sides.Across) = (24, Align.Stretch);
        GameObject wishes = sides.Object.AddPanel().Growing();
        namer.inputField = wishes.AddField(T("RoomNameField"), "");
        (namer.inputField.MaxLength, namer.inputField.IsFirst) = (24, true);
        // Looks the room up again as the name changes, so the right side of the page follows the
        // typing.
        namer.inputField.Changed += namer.GetRoomInfo;
        // Choices are in the order of LevelList.Levels, so the selected index is a position in
        // that list and not a level's Number. Unlike the size and the region, this choice gets no
        // handler.
        namer.levelDropdown = wishes.AddChoice(
            T("RoomLevel"),
            LevelList.Levels.Select(static l => T("Level" + l.Folder)),
            0
        );
        // Index and size differ by one, since the choices run from 1 to Slots. If UsualPlayers
        // were 4, index 3 would be selected, which reads "4".
        namer.maxPlayersDropdown = wishes.AddChoice(
            T("RoomSize"),
            Enumerable.Range(1, MultiplayerManager.Slots).Select(static n => $"{n}"),
            MultiplayerManager.UsualPlayers - 1,
            namer.SetMaxPlayers
        );
        namer.privateToggle = wishes.AddToggle(T("RoomPrivate"), false, namer.SetPrivate);
        namer.nightToggle = wishes.AddToggle(T("RoomNight"), false, namer.SetNight);
        // Begins at index 3, so regionsPretty needs at least four entries, and a change in their
        // order changes the region selected at first.
        namer.regionDropdown = wishes.AddChoice(
            T("RoomRegion"),
            MultiplayerManager.regionsPretty,
            3,
            namer.SelectRegion
        );
        GameObject known = sides.Object.AddPanel().Growing();
        // This column and the one named "Free" are alternatives: one describes the room found, the
        // other says that the name is free. The namer gets both, each with its own warning about
        // crowded rooms.
        namer.RoomExistsParent = known.AddColumn("Room").Object;
        GameObject room = namer.RoomExistsParent;
        room.AddText(T("RoomThere"), TextStyle.Heading, Tone.Accent);
        namer.RoomExistsId = room.AddFact(T("RoomNameField"), "");
        namer.RoomExistsMap = room.AddFact(T("RoomLevel"), "");
        namer.RoomExistsPlayers = room.AddFact(T("RoomPlayersFact"), "");
        namer.RoomExistsNight = room.AddFact(T("RoomNight"), "");
        namer.RoomExistsPrivate = room.AddFact(T("RoomPrivate"), "");
        namer.MaxPlayersWarningRoom = room.AddParagraph(T("RoomCrowded")).Object;
        GameObject free = known.AddColumn("Free").Object;
        free.AddParagraph(T("RoomFree"));
        namer.MaxPlayersWarning = free.AddParagraph(T("RoomCrowded")).Object;
        namer.RoomDoesntExist = [free];
        known.AddSpace();
        known.AddDivider();
        namer.regionText = known.AddFact(T("RoomRegion"), "");
        namer.regionPopText = known.AddFact(T("RegionPlayers"), "");
        namer.regionPopRoomText = known.AddFact(T("RegionInRooms"), "");
        namer.regionRoomsText = known.AddFact(T("RegionRooms"), "");
        namer.regionPingText = known.AddFact(T("RegionPing"), "");
        Row foot = page.AddRow("Foot");
        foot.Object.AddSpace();
        // The namer keeps the button's GameObject and not the Button, hence the last Object in the
        // chain.
        namer.ConnectButton = foot
            .Object.AddButton(T("RoomJoin"), namer.JoinRoom, ButtonKind.Main, "play")
            .Wide(Room.Medium)
            .Object;
        root.AddMenuKeys();
    }
}
