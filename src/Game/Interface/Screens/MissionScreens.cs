using static Vostrane.Game.Labels;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Choosing a mission: from the yard in any level, in a level from its list, or at its marker.</summary>
static class MissionScreens
{
    static readonly string[] kinds = ["Missions", "Races", "Derbies", "Crawls"];

    static MissionSelectionManager Manager(UIManager ui) => ui.Get<MissionSelectionManager>()!;

    /// <summary>The yard's: a tab for each kind, and a way from level to level.</summary>
    public static void AllLevels(GameObject root, UIManager ui)
    {
        MissionSelectionManager missions = Manager(ui);
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("Missions"), () => ui.ShowMenuEnum(MenusEnum.MainMenu));
        // Only what some level has to offer.
        int[] shown =
        [
            .. Enumerable
                .Range(0, kinds.Length)
                .Where(kind =>
                    missions
                        .allMissionInfos.Select((_, level) => missions.OffersOf(level, kind))
                        .Any(static offers => offers.Any())
                ),
        ];
        Tabs tabs = page.AddTabs([.. shown.Select(static kind => T(kinds[kind]))]);
        MissionBrowser browser = new(page, T("StartMission"), missions.LoadLevel);
        browser.Panel.AddLevelPicture(browser.Top);
        browser.Head.Object.AddSpace();
        AddStep("left", false);
        AddStep("right", true);
        tabs.Changed += Open;
        root.Add<WhenShown>().Act = () =>
        {
            missions.MainMenu = browser;
            Open(tabs.Value);
        };
        root.AddBalances(ui);
        root.AddMenuKeys(steps: "KeyNextPage");

        void Open(int tab)
        {
            if (shown.Length > 0)
                missions.SelectMainMenuTab(shown[tab]);
        }

        void AddStep(string icon, bool forwards) =>
            browser.Head.Object.AddButton(
                "",
                () => missions.CycleMainMenuLevels(forwards),
                icon: icon
            );
    }

    /// <summary>A level's own: its runs and crawls, and its races.</summary>
    public static void ThisLevel(GameObject root, UIManager ui)
    {
        MissionSelectionManager missions = Manager(ui);
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("LevelMissions"), ui.ShowLastMenu);
        Tabs tabs = page.AddTabs(T("Missions"), T("Races"));
        MissionBrowser browser = new(page, T("StartMission"), () => Start(ui));
        MiniMap.Add(browser.Top, true);
        tabs.Changed += tab => missions.PopulateLevel(tab == 1);
        root.Add<WhenShown>().Act = () =>
        {
            missions.InLevel = browser;
            missions.StopMissionObjects();
            // In a room there are no races.
            tabs.Object.Active = !MultiplayerManager.InRoom;
            if (MultiplayerManager.InRoom)
                tabs.Value = 0;
            missions.PopulateLevel(tabs.Value == 1);
        };
        root.AddMenuKeys(steps: "KeyNextPage");
    }

    static void Start(UIManager ui)
    {
        ui.Pause.Resume();
        ui.StartRoutine(Manager(ui).StartMission());
    }

    /// <summary>Opens while the player stands in a marker. The keys go on driving but for the one that starts.</summary>
    public static void AtMarker(GameObject root, UIManager ui)
    {
        root.Add<CanvasGroup>().TakesKeys = false;
        GameObject window = root.AddPanel();
        window.Get<RectArea>()!.Pin(0, 0.5f, right: 24).Wide(Room.Medium);
        window.Add<Appear>();
        MissionPanel panel = new(window);
        Button start = window.AddButton(T("StartMission"), Begin, ButtonKind.Main, "play");
        start.For(Keys.StartMission, "LS");
        root.Add<WhenShown>().Act = () => Manager(ui).Info = panel;
        root.Add<KeyWatcher>().Act = Begin;

        void Begin()
        {
            ui.Leave(root);
            Start(ui);
        }
    }

    /// <summary>Opens while the player stands where the level lists its missions: how many of each kind are done, and the way to the list.</summary>
    public static void AtList(GameObject root, UIManager ui)
    {
        root.Add<CanvasGroup>().TakesKeys = false;
        GameObject window = root.AddPanel(T("LevelMissions"));
        window.Get<RectArea>()!.Pin(0, 0.5f, right: 24).Wide(Room.Medium);
        window.Add<Appear>();
        Text[] counts = [.. kinds.Select(kind => window.AddFact(T(kind), ""))];
        Button open = window.AddButton(T("SelectMission"), Open, ButtonKind.Main, "map");
        open.For(Keys.StartMission, "LS");
        root.Add<WhenShown>().Act = () =>
        {
            MissionSelectionManager missions = Manager(ui);
            for (int kind = 0; kind < kinds.Length; kind++)
            {
                MissionOffer[] offers =
                [
                    .. missions
                        .OffersOf(GameStateManager.loadedLevelS - 2, kind)
                        .Select(static entry => entry.Offer),
                ];
                counts[kind].Object.Parent!.Active = offers.Length > 0;
                counts[kind].Content =
                    $"{offers.Count(static offer => offer.IsDone || offer.IsWon)}/{offers.Length}";
            }
        };
        root.Add<KeyWatcher>().Act = Open;

        void Open()
        {
            ui.Leave(root);
            ui.Pause.PauseGame(true);
            ui.SetLastMenu((int)MenusEnum.InGameUI);
            ui.ShowMenuEnum(MenusEnum.MissionSelectionMenu);
        }
    }

    /// <summary>Waits for the key that starts the mission in whose marker the player stands.</summary>
    internal sealed class KeyWatcher : Component
    {
        public Action? Act { get; set; }

        protected override void OnFrame()
        {
            if (Keys.StartMission.Pressed || Input.Pressed(PadButton.LeftStick))
                Act?.Invoke();
        }
    }
}
