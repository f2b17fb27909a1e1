using System.Collections;
using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Lets the player choose a level to drive in online, and shows how many players are in each level's rooms.</summary>
sealed class RoomLevelsScreen : Screen
{
    /// <summary>Texts with the number of players in each level's rooms, in the order of the list of levels.</summary>
    readonly Text[] there;
    readonly PlayerNamer name;

    /// <summary>The Reconnect button. While there is no connection, it replaces the button that joins any room.</summary>
    readonly Button reconnect;
    readonly Button anyLevel;

    public RoomLevelsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(
            T("MultiplayerTitle"),
            () =>
            {
                ui.Lobby.DisconnectMultiplayer();
                ui.ShowMenuEnum(MenusEnum.MainMenu);
            }
        );
        there =
        [
            .. page.AddLevels(ui.Travel.LoadLevel)
                .Select(static card =>
                {
                    Text count = card.Object.AddBadge("", Tone.Normal);
                    count.Object.Parent!.Get<Box>()!.Surface = Surface.Panel;
                    count.Object.Parent!.Get<RectArea>()!.Pin(1, 0, right: -20, down: 20);
                    return count;
                }),
        ];
        Row foot = page.AddRow("Foot");
        reconnect = foot.Object.AddButton(
            T("Reconnect"),
            Lobby.ConnectToRandomServer,
            ButtonKind.Main,
            "globe"
        );
        anyLevel = foot.Object.AddButton(
            T("AnyLevel"),
            ui.Lobby.ConnectRandomAnyMap,
            icon: "people"
        );
        foot.Object.AddButton(
            T("PrivateRoomButton"),
            () => ui.ShowMenuEnum(MenusEnum.MultiplayerMenuCustom),
            icon: "lock"
        );
        Button shared = foot.Object.AddButton(
            "",
            () => ui.ShowModalEnum(ModalsEnum.CustomLevelRepository),
            icon: "map"
        );
        shared.Explanation = T("PlayersLevels");
        ToolTip.Add(root);
        foot.Object.AddSpace();
        name = new PlayerNamer(foot.Object);
        MultiplayerManager.RoomsListed += ShowCounts;
        Bans.BansReceived += name.RefreshBanText;
        root.Add<WhenDestroyed>().Act = () =>
        {
            MultiplayerManager.RoomsListed -= ShowCounts;
            Bans.BansReceived -= name.RefreshBanText;
        };
        root.AddMenuKeys();
    }

    protected override void Open()
    {
        Refresh();
        StartRoutine(WatchConnection());
    }

    public override void Refresh()
    {
        ShowCounts();
        name.Show();
        ShowConnection();
    }

    IEnumerator WatchConnection()
    {
        while (true)
        {
            yield return Wait.RealSeconds(0.5f);
            ShowConnection();
        }
    }

    void ShowConnection()
    {
        bool there = MultiplayerManager.instance.IsConnected;
        (reconnect.Object.Active, anyLevel.Object.Active) = (!there, there);
    }

    void ShowCounts()
    {
        if (MultiplayerManager.instance.playerCountsInMaps is { } counts)
            for (int i = 0; i < there.Length; i++)
                ShowCount(there[i], counts[LevelList.Levels[i].Number - 1]);
    }

    static void ShowCount(Text text, int players) =>
        text.Content = $"<color=green>{players}</color> {T("PlayersOnline")}";

    /// <summary>Asks a new player for his name in rooms.</summary>
    public void AskForName() => name.ShowInputModal();

    /// <summary>Shows the screen with full rooms and with a banned player, to check the layout.</summary>
    public override IEnumerable<string> Looks()
    {
        foreach (Text text in there)
            ShowCount(text, 1240);
        name.ShowSample();
        yield return "";
    }
}
