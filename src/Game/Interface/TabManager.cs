using System.Collections;

namespace Vostrane.Game;

/// <summary>Pages with a button for each; one page is shown at a time.</summary>
public class TabManager : BaseComponent
{
    public GameObject[] Tabs = [];
    Button[] TabButtons = [];

    /// <summary>Only buttons and numbers change, the pages stay as they are.</summary>
    public bool virtualMode;
    int currentTab = -1;
    public int lastTab = -1;

    /// <summary>The tab to show when next switched on, -1 for the first.</summary>
    int primedTab = -1;

    /// <summary>Hides every page for a frame first.</summary>
    public bool hideAllTabsOnEnable;

    /// <summary>The strip belongs to the mission menu and chooses between its races.</summary>
    public bool needSpecialSubTab;
    public GameObject? SpecialSubTab;
    public GameObject? NonSpecialSubTab;
    MissionSelectionManager? msm;

    protected override void OnEnabled()
    {
        if (needSpecialSubTab)
            msm = GameObject.FindByName("UI")?.Get<MissionSelectionManager>();
        if (hideAllTabsOnEnable)
            StartRoutine(ShowAfterHiding());
        else
            ShowFirst();
    }

    IEnumerator ShowAfterHiding()
    {
        if (!virtualMode)
            HideAll();
        yield return null;
        ShowFirst();
    }

    void ShowFirst()
    {
        int first = Math.Max(0, primedTab);
        primedTab = -1;
        ShowTab(first);
    }

    void HideAll()
    {
        foreach (GameObject page in Tabs)
            page.Active = false;
    }

    public void ShowTabEnum(int tab) => ShowTab(tab);

    void ShowTab(int tab)
    {
        if (!virtualMode)
        {
            HideAll();
            Tabs[tab].Active = true;
        }
        for (int i = 0; i < TabButtons.Length; i++)
        {
            TabButtons[i].Interactable = i != tab;
            TabButtons[i].IsChosen = i == tab;
        }
        (lastTab, currentTab) = (currentTab, tab);
        if (SpecialSubTab != null)
            SpecialSubTab!.Active = needSpecialSubTab;
        if (SpecialSubTab != null && NonSpecialSubTab != null)
            NonSpecialSubTab!.Active = !needSpecialSubTab;
        if (needSpecialSubTab && msm != null)
            msm!.SetRaceInfo(tab == 0 ? msm.firstDerbyRace : 0);
    }
}
