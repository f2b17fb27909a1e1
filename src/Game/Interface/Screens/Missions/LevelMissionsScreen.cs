using static Vostrane.Game.Labels;
using static Vostrane.Game.MissionSelectionManager;

namespace Vostrane.Game;

/// <summary>
/// The menu for the missions of the current level, with a tab for each kind of mission.
/// </summary>
sealed class LevelMissionsScreen : Screen
{
    readonly MissionSelectionManager missions;
    readonly MissionBrowser browser;
    readonly Tabs tabs;

    /// <summary>
    /// Buttons that lead to the missions of other levels. In online rooms and on drives from the level editor they are hidden,
    /// because a mission elsewhere would end those.
    /// </summary>
    readonly GameObject others;

    /// <summary>The kinds of missions that the level offers; each has a tab.</summary>
    MissionKind[] offered = [.. MissionKind.All];

    /// <summary>The mission that the menu selects when it opens next; null to let the menu choose.</summary>
    Mission? wanted;

    public LevelMissionsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        missions = ui.Get<MissionSelectionManager>()!;
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("LevelMissions"), ui.ShowLastMenu);
        tabs = page.AddTabs([.. offered.Select(static kind => T(kind.Tab))]);
        browser = new(page, ui, T("StartMission"), Begin);
        MiniMap.Add(browser.Top, true);
        tabs.Changed += List;
        others = browser.AddLevelSteps(ShowOther);
        root.AddMenuKeys(steps: "KeyNextPage")
            .Add("L", "X", T("KeyNextLevel"), "", () => others.Active);
    }

    protected override void Frame()
    {
        if (others.Active && (Input.Pressed(Key.L) || Input.Pressed(PadButton.West)))
            ShowOther(true);
    }

    /// <summary>
    /// Opens the list of all levels' missions at the next or previous level, with the same kind of missions. From there the way
    /// back leads to where this menu was opened.
    /// </summary>
    void ShowOther(bool forwards)
    {
        AllMissionsScreen all = Ui.ScreenOf<AllMissionsScreen>(
            UIManager.MenusEnum.MainMenuMissionSelect
        );
        if (offered.ElementAtOrDefault(tabs.Value) is { } kind)
            all.OpenAt(kind);
        Ui.ShowMenuEnum(UIManager.MenusEnum.MainMenuMissionSelect);
        all.CycleLevels(forwards);
    }

    protected override void Open()
    {
        // Removes the rivals of an earlier mission. While a mission is running, its rivals stay: the player may have opened
        // the list only to look at it.
        if (MissionController.Current is not { restrictMissionStarts: true })
            missions.StopMissionObjects();
        others.Active = !MultiplayerManager.InRoom && !GameStateManager.fromMapEditor;
        OfferKinds([.. MissionKind.All.Where(kind => missions.OffersHere(kind).Any())]);
        if (wanted != null)
            tabs.Value = Math.Max(0, Array.IndexOf(offered, wanted!.Kind));
        List(tabs.Value);
        wanted = null;
    }

    public override void Refresh() => browser.Refresh();

    /// <summary>Chooses the mission that the menu selects when it opens next, with the focus on the button that starts it.</summary>
    public void OpenNextAt(Mission mission) => wanted = mission;

    void Begin() => Ui.MissionStart.WarnBefore(missions.ChosenOffer, Start);

    void Start()
    {
        // The list may have been opened from the result of the last mission.
        if (MissionController.Current is not { restrictMissionStarts: true })
            Ui.RunOutcome.LeaveResult();
        Ui.RunOutcome.StartChosen();
    }

    void OfferKinds(MissionKind[] kinds)
    {
        if (kinds.SequenceEqual(offered))
            return;
        offered = kinds;
        tabs.Names.Clear();
        foreach (MissionKind kind in kinds)
            tabs.Add(T(kind.Tab));
        tabs.Value = 0;
        tabs.Object.Active = kinds.Length > 1;
    }

    void List(int tab)
    {
        if (!missions.inited)
            return;
        missions.RefreshCompletions();
        browser.Clear(GetLevelName(LevelList.Current.Number));
        if (offered.ElementAtOrDefault(tab) is { } kind)
            foreach (Mission mission in missions.OffersHere(kind))
            {
                MissionOffer offer = new(mission);
                browser.Add(offer, missions.MissingCompletions(offer), () => Pick(mission, offer));
            }
        browser.ChooseFirst(
            MissionSelectionManager.LastBegun,
            wanted != null ? wanted!.missionName : ""
        );
    }

    void Pick(Mission mission, MissionOffer offer)
    {
        missions.Choose(mission);
        browser.Panel.Show(offer, offer.Title);
    }

    public override IEnumerable<string> Looks()
    {
        browser.ShowSample();
        yield return "";
    }
}
