using static Vostrane.Game.Labels;
using static Vostrane.Game.MissionSelectionManager;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>
/// The menu in which the player chooses a mission of any level, in the yard and after a mission: a tab for each kind of mission,
/// and buttons to the next and previous level.
/// </summary>
sealed class AllMissionsScreen : Screen
{
    readonly MissionSelectionManager missions;
    readonly MissionBrowser browser;
    readonly Tabs tabs;

    /// <summary>The kinds of missions that at least one level offers; each has a tab.</summary>
    readonly MissionKind[] offered;
    MissionKind kind = MissionKind.Run;

    /// <summary>Index of the chosen level: its number less one.</summary>
    public int Level { get; private set; }

    /// <summary>
    /// Index of the level that the player wants to see. A kind of mission that it doesn't have is shown from another level.
    /// </summary>
    int wanted;

    public MissionPanel Panel => browser.Panel;

    public AllMissionsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        missions = ui.Get<MissionSelectionManager>()!;
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("Missions"), ui.isMenu ? LeaveInYard : ui.ShowLastMenu);
        offered =
        [
            .. MissionKind.All.Where(kind =>
                missions.allMissionInfos.Any(level => level.All.Any(info => info.Kind == kind))
            ),
        ];
        tabs = page.AddTabs([.. offered.Select(static kind => T(kind.Tab))]);
        browser = new(page, ui, T("StartMission"), ui.MissionStart.LoadPicked);
        Panel.AddLevelPicture(browser.Top);
        browser.AddLevelSteps(CycleLevels);
        if (ui.isMenu && LastBegun != "")
            ReturnToLast();
        tabs.Changed += OpenTab;
        root.AddBalances(ui);
        root.AddMenuKeys(steps: "KeyNextPage").Add("L", "X", T("KeyNextLevel"), "");
    }

    /// <summary>
    /// The frame in which the menu opened. The key for the next level may have opened it, from the list of the loaded level, and
    /// must not lead on to one more.
    /// </summary>
    int opened;

    protected override void Frame()
    {
        if (Clock.Frame == opened)
            return;
        if (Input.Pressed(Key.L) || Input.Pressed(PadButton.West))
            CycleLevels(true);
    }

    /// <summary>
    /// Leads back to where the player came from: to the workshop, if he lacked money there and his vehicle still stands in it, else
    /// to the main menu.
    /// </summary>
    void LeaveInYard() =>
        Ui.ShowMenuEnum(
            Ui.lastMenu == (int)MenusEnum.ProjectVehicle ? MenusEnum.ProjectVehicle
            : Ui.YardWalk.IsInGarage ? MenusEnum.CarModMenu
            : MenusEnum.MainMenu
        );

    /// <summary>Chooses the level and the kind of the mission that was started last.</summary>
    void ReturnToLast()
    {
        for (int level = 0; level < missions.allMissionInfos.Length; level++)
            if (
                missions
                    .allMissionInfos[level]
                    .All.FirstOrDefault(static info => info.missionName == LastBegun) is
                { } last
            )
                (wanted, tabs.Value) = (level, Array.IndexOf(offered, last.Kind));
    }

    public override void Refresh() => browser.Refresh();

    /// <summary>After a mission, begins with its level; in the yard, with the one that was on show last.</summary>
    protected override void Open()
    {
        opened = Clock.Frame;
        if (!Ui.isMenu)
            wanted = Math.Max(0, LevelList.Current.Number - 1);
        OpenTab(tabs.Value);
    }

    /// <summary>Chooses the kind of missions that the menu shows when it opens next.</summary>
    public void OpenAt(MissionKind shown) =>
        tabs.Value = Math.Max(0, Array.IndexOf(offered, shown));

    /// <summary>Shows the missions that bring a story's character something. The first that would is chosen.</summary>
    public void Show(Favour favour)
    {
        wanted = favour.Level.Number - 1;
        OpenAt(favour.Kind);
        SelectKind(favour.Kind);
        List(wanted, favour.Next);
    }

    void OpenTab(int tab)
    {
        if (offered.Length > 0)
            SelectKind(offered[tab]);
    }

    /// <summary>
    /// Lists the missions of one kind in the chosen level. If that level has none, lists those of the first level that has
    /// some.
    /// </summary>
    public void SelectKind(MissionKind shown)
    {
        missions.ForceGetCompletions();
        kind = shown;
        ShowLevel(wanted);
    }

    int[] Listed =>
        [
            .. Enumerable
                .Range(0, missions.allMissionInfos.Length)
                .Where(level => missions.IsListed(level, kind)),
        ];

    /// <summary>Shows a level's missions of the chosen kind; if it has none, shows the first level that does.</summary>
    public void ShowLevel(int level) =>
        List(missions.IsListed(level, kind) ? level : Listed.FirstOrDefault());

    /// <summary>
    /// Shows the next or previous level that has missions of the chosen kind; after the last level comes the first.
    /// </summary>
    public void CycleLevels(bool forwards)
    {
        int[] listed = Listed;
        if (listed.Length == 0)
            return;
        int at = Array.IndexOf(listed, Level) + (forwards ? 1 : listed.Length - 1);
        wanted = listed[at % listed.Length];
        List(wanted);
    }

    void List(int level, string asked = "")
    {
        Level = level;
        if (!missions.inited)
            return;
        missions.RefreshCompletions();
        browser.Clear(GetLevelName(level + 1));
        foreach ((MissionOffer offer, int place) in missions.OffersOf(level, kind))
            browser.Add(offer, missions.MissingCompletions(offer), () => Pick(offer, place));
        browser.ChooseFirst(LastBegun, asked);
    }

    void Pick(MissionOffer offer, int place)
    {
        missions.Pick(offer, place);
        Panel.Show(offer, $"{GetLevelName(offer.Level)} - {offer.Title}");
    }
}
