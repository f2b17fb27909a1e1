using System.Collections;
using static Vostrane.Game.Labels;

namespace Vostrane.Game;

/// <summary>What the loaded level offers, and the start of what was chosen.</summary>
public partial class MissionSelectionManager
{
    /// <summary>The lists have been made once; before that menus have nothing to show.</summary>
    public bool inited;

    /// <summary>Where derbies begin in the list of races, -1 without any.</summary>
    public int firstDerbyRace { get; private set; } = -1;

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
        int done = completedCrawls[LevelList.Current.Number - 1];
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

    /// <summary>The picked mission of any level: level and kind as <see cref="Preselect"/> takes them, its place, and how skilled its rivals are.</summary>
    internal (int Level, int Kind, int Place, int Skill) Picked
    {
        get
        {
            SerializedMissionInfoContainer infos = allMissionInfos[selectedLevel];
            List<SerializedMissionInfo> list = selectedType switch
            {
                Races => infos.raceInfos,
                Derbies => infos.derbyInfos,
                _ => infos.missionInfos,
            };
            return (
                selectedLevel + 1,
                selectedType,
                selectedMission,
                list[selectedMission].aiLevel
            );
        }
    }

    /// <summary>Keeps in mind what is to be started: kind 0 is a run or crawl, 1 a race, 2 a derby. Answers whether its level has to be loaded for it.</summary>
    internal bool Preselect(int level, int kind, int mission)
    {
        Session session = Session.Current;
        // A loaded level lists its derbies behind its races.
        if (kind == Derbies && (uint)(level - 1) < (uint)allMissionInfos.Length)
            mission += allMissionInfos[level - 1].raceInfos.Count;
        (session.selectedLevel, session.selectedMissionType) = (level, kind);
        (session.selectedMission, session.preselectedMission) = (mission, true);
        bool isThere = LevelList.Current.Number == level;
        return session.dailyRaceMode
            || session.ftueActive
            || !isThere
            || kind != Runs && MultiplayerManager.InRoom;
    }

    /// <summary>Whether something was chosen for this level before it was loaded. It is forgotten then: the chosen level may have failed, and the player gone elsewhere.</summary>
    internal static bool HasPreselection()
    {
        Session session = Session.Current;
        if (GameStateManager.isMenu || !session.preselectedMission)
            return false;
        session.preselectedMission = false;
        return LevelList.Current.Number == session.selectedLevel;
    }

    /// <summary>Chooses that in the level's lists, as soon as there are some.</summary>
    internal IEnumerator TakePreselection()
    {
        while (!inited || !awoke)
            yield return null;
        raceSelected = Session.Current.selectedMissionType != Runs;
        if (raceSelected)
            selectedRace = Session.Current.selectedMission;
        else
            selectedMission = Session.Current.selectedMission;
    }

    /// <summary>The mission that was begun last, by its name; lists go on from there.</summary>
    internal string LastBegun { get; private set; } = "";

    /// <summary>What stands behind the mission that ended last in its list, if it may be driven.</summary>
    internal Mission? Following
    {
        get
        {
            if (MissionController.Current is not { lastMission: { } last } || last == null)
                return null;
            return OffersHere(last.HasRivals)
                .SkipWhile(mission => mission != last)
                .Skip(1)
                .FirstOrDefault(static mission => mission.interactable);
        }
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
        LastBegun = chosen.missionName;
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
