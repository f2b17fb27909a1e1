using static Vostrane.Game.Labels;
using static Vostrane.Game.MissionSelectionManager;

namespace Vostrane.Game;

/// <summary>A level's own missions: its runs and crawls, and its races.</summary>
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
        missions.StopMissionObjects();
        // In a room there are no races.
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
        int level = LevelList.Current.Number - 1;
        browser.Clear(GetLevelName(level + 1));
        foreach (Mission mission in missions.OffersHere(rivals))
        {
            MissionOffer offer = new(mission, rivals);
            int missing =
                !rivals && mission.crawlRoute
                    ? missions.MissingCompletions(level, offer.Number)
                    : 0;
            browser.Add(offer, rivals, missing, () => Pick(mission, offer, rivals));
        }
        browser.ChooseFirst(missions.LastBegun);
    }

    void Pick(Mission mission, MissionOffer offer, bool rivals)
    {
        missions.Choose(mission, rivals);
        browser.Panel.ShowChosen(offer, rivals);
    }

    public override IEnumerable<string> Looks()
    {
        browser.ShowSample();
        yield return "";
    }
}
