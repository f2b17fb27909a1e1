using System.Collections;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>What the loaded level offers, and the start of what was chosen.</summary>
public partial class MissionSelectionManager
{
    /// <summary>The lists have been made once; before that menus have nothing to show.</summary>
    public bool inited;

    /// <summary>Where derbies begin in the list of races, -1 without any.</summary>
    public int firstDerbyRace = -1;

    protected override void OnFirstFrame() => Starter();

    /// <summary>Puts the loaded level's races in order.</summary>
    public void Starter() => StartRoutine(Starterer());

    IEnumerator Starterer()
    {
        while (GameStateManager.loadedLevelS == -1 || !awoke)
            yield return null;
        races =
        [
            .. races
                .Union(missions.Where(static mission => mission.hasRace))
                .OrderBy(static race => race.derbyMode)
                .ThenBy(static race => race.missionAiLevel)
                .ThenBy(static race => race.missionIndex),
        ];
        firstDerbyRace = races.FindIndex(static race => race.derbyMode);
        inited = true;
    }

    internal static string NameOfRun(MissionOffer offer) =>
        offer.Number < BeforeCrawls
            ? $"{T("MISSION")} {offer.Number}"
            : $"{T("CrawlTrail")} {offer.Number - BeforeCrawls}";

    /// <summary>The level's runs and crawls, or its races and derbies.</summary>
    internal IEnumerable<Mission> OffersHere(bool rivals) =>
        (rivals ? races : (IReadOnlyList<Mission>)missions).Where(IsOffered);

    /// <summary>Keeps in mind which of the level's missions is to be started, and whether as a race.</summary>
    internal void Choose(Mission mission, bool asRace)
    {
        Log.Info($"setting mission info {mission.missionName}");
        raceSelected = asRace;
        if (asRace)
            selectedRace = races.IndexOf(mission);
        selectedMission = Array.IndexOf(missions, mission);
    }

    /// <summary>What would be started now; null if there is nothing to choose.</summary>
    internal MissionOffer? ChosenOffer
    {
        get
        {
            IReadOnlyList<Mission> list = raceSelected ? races : missions;
            int place = raceSelected ? selectedRace : selectedMission;
            return inited && (uint)place < (uint)list.Count ? new(list[place], raceSelected) : null;
        }
    }

    /// <summary>The crawls that the last one done has opened.</summary>
    internal string JustOpened()
    {
        int done = completedCrawls[GameStateManager.loadedLevelS - 2];
        return string.Join(
            ", ",
            missions
                .Where(mission =>
                    mission.crawlRoute
                    && completionsRequired[mission.missionIndex - BeforeCrawls - 1] == done
                )
                .Select(static mission => NameOfRun(new MissionOffer(mission, false)))
        );
    }

    /// <summary>Starts what the menu of all levels shows, in its level, if the player's vehicle is up to it or he dares.</summary>
    public void LoadLevel()
    {
        SerializedMissionInfoContainer infos = allMissionInfos[selectedLevel];
        List<SerializedMissionInfo> list = selectedType switch
        {
            Races => infos.raceInfos,
            Derbies => infos.derbyInfos,
            _ => infos.missionInfos,
        };
        (int level, int type, int mission) = (selectedLevel + 1, selectedType, selectedMission);
        int kind = type == Crawls ? Runs : type;
        Get<UIManager>()!
            .Workshop.PrepareTooDifficultModal(
                type == Races,
                type == Derbies,
                type == Crawls,
                list[mission].aiLevel,
                () => PreselectMissionAndLoadLevel(level, kind, mission)
            );
    }

    /// <summary>Keeps in mind what is to be started, and goes to its level: kind 0 is a run or crawl, 1 a race, 2 a derby.</summary>
    public void PreselectMissionAndLoadLevel(int level, int type, int mission)
    {
        // A loaded level lists its derbies behind its races.
        if (type == Derbies && (uint)(level - 1) < (uint)allMissionInfos.Length)
            mission += allMissionInfos[level - 1].raceInfos.Count;
        (Session.Current.selectedLevel, Session.Current.selectedMissionType) = (level, type);
        (Session.Current.selectedMission, Session.Current.preselectedMission) = (mission, true);
        bool isThere = GameStateManager.loadedLevelS == level + 1;
        bool led = Session.Current.dailyRaceMode || Session.Current.ftueActive;
        if (led || !isThere || type != Runs && MultiplayerManager.InRoom)
            LoadSelectedLevel();
        else
            CheckMissionPreselection();
    }

    void LoadSelectedLevel() =>
        UIManager.GetInstance()?.Travel.LoadLevel(Session.Current.selectedLevel);

    void CheckMissionPreselection() => StartRoutine(DoCheckMissionPreselection());

    /// <summary>Starts what was chosen before the level was loaded.</summary>
    internal IEnumerator DoCheckMissionPreselection()
    {
        if (GameStateManager.isMenu || !Session.Current.preselectedMission)
            yield break;
        Session.Current.preselectedMission = false;
        // The chosen level could not be loaded, and the player went elsewhere.
        if (GameStateManager.loadedLevelS != Session.Current.selectedLevel + 1)
            yield break;
        while (!inited || !awoke)
            yield return null;
        raceSelected = Session.Current.selectedMissionType != Runs;
        if (raceSelected)
            selectedRace = Session.Current.selectedMission;
        else
            selectedMission = Session.Current.selectedMission;
        UIManager ui = Get<UIManager>()!;
        // The run shows its clock there from the start.
        ui.Prepare(UIManager.MenusEnum.InGameUI);
        // Whoever drives for the first time reads what the keys do before the clock runs.
        if (!Preferences.GetBool("controlsModalDone"))
            ui.Pause.Resume();
        while (
            ui.Modals[(int)UIManager.ModalsEnum.ControlsModal] is { } keys
            && keys != null
            && keys.Active
        )
            yield return null;
        yield return StartMission();
        ui.Pause.Resume();
    }

    /// <summary>Starts what the panels showed last.</summary>
    public IEnumerator StartMission()
    {
        if (MissionController.Current is not { } control)
        {
            Analytics.ErrorEvent("trying to start mission with no MC");
            yield break;
        }
        if (control.restrictMissionStarts)
        {
            Log.Info("Another mission is active");
            yield break;
        }
        if (Chosen() is not { } chosen || !IsOffered(chosen))
            yield break;
        control.activatedMission = chosen;
        chosen.raceSelected = raceSelected && !chosen.derbyMode;
        while (!chosen.started)
            yield return null;
        chosen.StopMissionObjects();
        control.startActiveMission();
    }

    /// <summary>In a room nobody races against the machine.</summary>
    static bool IsOffered(Mission mission) =>
        !MultiplayerManager.InRoom || !mission.hasRace && !mission.derbyMode;

    /// <summary>The chosen mission; one that the level doesn't have is reported, and its last one is taken.</summary>
    Mission? Chosen()
    {
        IReadOnlyList<Mission> list = raceSelected ? races : missions;
        int place = raceSelected ? selectedRace : selectedMission;
        if ((uint)place < (uint)list.Count)
            return list[place];
        Analytics.ErrorEvent(
            $"Mission out of range for mission {place}on level {GameStateManager.loadedLevelNameS}"
        );
        return list.Count > 0 ? list[^1] : null;
    }

    /// <summary>Starts the mission that ended last once more.</summary>
    public void StartAgain()
    {
        if (MissionController.Current is not { lastMission: { } last } control || last == null)
            return;
        if (last is SpecialMission)
        {
            control.activatedMission = last;
            control.startActiveMission();
            return;
        }
        raceSelected = last.raceSelected || last.derbyMode;
        selectedRace = races.IndexOf(last);
        selectedMission = Array.IndexOf(missions, last);
        StartRoutine(StartMission());
    }

    /// <summary>After a mission has ended: all markers are there again, and what it put into the level is gone.</summary>
    public void ResetHalos()
    {
        RefreshCompletions();
        if (MissionController.Current is not { } control)
            return;
        control.resetHalos();
        if (control.lastMission != null)
            control.lastMission!.StopMissionObjects();
    }

    public void StopMissionObjects()
    {
        if (MissionController.Current is not { } control)
            return;
        foreach (Mission? mission in (Mission?[])[control.activatedMission, control.lastMission])
            if (mission != null)
                mission!.StopMissionObjects();
    }
}
