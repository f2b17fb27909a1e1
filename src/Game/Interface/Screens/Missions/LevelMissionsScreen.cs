using static Vostrane.Game.Labels;
using static Vostrane.Game.MissionSelectionManager;

namespace Vostrane.Game;

/// <summary>
/// The menu for the missions of the current level. One page lists the missions against the clock (runs and crawls), the other
/// the races against rivals.
/// </summary>
sealed class LevelMissionsScreen : Screen
{
    readonly MissionSelectionManager missions;
    readonly MissionBrowser browser;
    readonly Tabs tabs;

    public LevelMissionsScreen(GameObject root, UIManager ui)
        : base(root, ui)
    {
        missions = ui.Get<MissionSelectionManager>()!;
        root.AddLayer("Shade").Add<Box>().Surface = Surface.Overlay;
        GameObject page = root.AddPage(T("LevelMissions"), ui.ShowLastMenu);
        tabs = page.AddTabs(T("Missions"), T("Races"));
        browser = new(page, T("StartMission"), ui.RunOutcome.StartChosen);
        MiniMap.Add(browser.Top, true);
        tabs.Changed += tab => List(tab == 1);
        root.AddMenuKeys(steps: "KeyNextPage");
    }

    protected override void Open()
    {
        // Removes the rivals of an earlier mission. While a mission is running, its rivals stay: the player may have opened
        // the list only to look at it.
        if (MissionController.Current is not { restrictMissionStarts: true })
            missions.StopMissionObjects();
        // Hides the mission tabs in an online room, where there are no races.
        tabs.Object.Active = !MultiplayerManager.InRoom;
        if (MultiplayerManager.InRoom)
            tabs.Value = 0;
        List(tabs.Value == 1);
    }

    void List(bool rivals)
    {
        if (!missions.inited)
            return;
        missions.RefreshCompletions();
        browser.Clear(GetLevelName(LevelList.Current.Number));
        foreach (Mission mission in missions.OffersHere(rivals))
        {
            MissionOffer offer = new(mission);
            browser.Add(offer, missions.MissingCompletions(offer), () => Pick(mission, offer));
        }
        browser.ChooseFirst(missions.LastBegun);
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
