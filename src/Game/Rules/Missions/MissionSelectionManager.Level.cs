using System.Collections;

namespace Vostrane.Game;

/// <summary>Lists the loaded level's missions, and starts the chosen one.</summary>
public partial class MissionSelectionManager
{
    /// <summary>The level's lists have been made; before that menus have nothing to show.</summary>
    public bool inited;

    /// <summary>The loaded level's mission that a list or marker shows, and that would be started now.</summary>
    Mission? chosen;

    /// <summary>The level's runs and crawls, or its races and derbies. In a room nobody races against the machine.</summary>
    internal IEnumerable<Mission> OffersHere(bool rivals) =>
        !rivals ? missions
        : MultiplayerManager.InRoom ? []
        : races;

    /// <summary>Keeps in mind which of the level's missions is to be started.</summary>
    internal void Choose(Mission mission)
    {
        Log.Info($"setting mission info {mission.missionName}");
        chosen = mission;
    }

    /// <summary>The mission that would be started now; null if there is none to choose.</summary>
    internal MissionOffer? ChosenOffer => chosen != null ? new(chosen!) : null;

    /// <summary>The missions that the last one done has opened.</summary>
    internal string JustOpened()
    {
        int done = completedCrawls[LevelList.Current.Number - 1];
        return string.Join(
            ", ",
            missions
                .Select(static mission => new MissionOffer(mission))
                .Where(offer => Needs(offer) == done && done > 0)
                .Select(static offer => offer.Title)
        );
    }

    /// <summary>Keeps in mind what is to be started: the type is 0 for a run or crawl, 1 for a race, 2 for a derby. Answers whether its level has to be loaded for it.</summary>
    internal bool Preselect(int level, int type, int place)
    {
        Session session = Session.Current;
        (session.selectedLevel, session.selectedMissionType) = (level, type);
        (session.selectedMission, session.preselectedMission) = (place, true);
        bool isThere = LevelList.Current.Number == level;
        return session.dailyRaceMode
            || session.ftueActive
            || !isThere
            || type != MissionKind.Run.Type && MultiplayerManager.InRoom;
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

    /// <summary>Chooses that mission, as soon as the level's lists stand.</summary>
    internal IEnumerator TakePreselection()
    {
        while (!inited)
            yield return null;
        Session session = Session.Current;
        string? name = allMissionInfos
            .ElementAtOrDefault(session.selectedLevel - 1)
            ?.Of(session.selectedMissionType)
            .ElementAtOrDefault(session.selectedMission)
            ?.missionName;
        chosen = missions.Concat(races).FirstOrDefault(mission => mission.missionName == name);
        if (chosen == null)
            Analytics.ErrorEvent(
                $"Mission out of range for mission {session.selectedMission}on level {GameStateManager.loadedLevelNameS}"
            );
    }

    /// <summary>The mission that was begun last, by its name; lists go on from there.</summary>
    internal string LastBegun { get; private set; } = "";

    /// <summary>The next mission in the list after the one that ended last; null if it is still locked.</summary>
    internal Mission? Following
    {
        get
        {
            if (MissionController.Current is not { lastMission: { } last } || last == null)
                return null;
            return OffersHere(last.Kind.HasRivals)
                .SkipWhile(mission => mission != last)
                .Skip(1)
                .FirstOrDefault(static mission => mission.interactable);
        }
    }

    /// <summary>Starts the mission that the panels showed last.</summary>
    public IEnumerator StartMission()
    {
        if (MissionController.Current is not { } control)
        {
            Analytics.ErrorEvent("trying to start mission with no MC");
            yield break;
        }
        if (chosen is not { } next || next == null)
            yield break;
        if (MultiplayerManager.InRoom && next.Kind.HasRivals)
            yield break;
        // Picking another mission during a run gives that run up.
        if (control.restrictMissionStarts)
            control.CancelMission();
        control.Choose(next);
        LastBegun = next.missionName;
        while (!next.started)
            yield return null;
        next.StopMissionObjects();
        control.startActiveMission();
    }

    /// <summary>Starts the mission that ended last once more.</summary>
    public void StartAgain()
    {
        if (MissionController.Current is not { lastMission: { } last } control || last == null)
            return;
        if (last is SpecialMission)
        {
            control.Choose(last);
            control.startActiveMission();
            return;
        }
        Choose(last);
        StartRoutine(StartMission());
    }

    /// <summary>Cleans up after a mission: all markers are shown again, and what it put into the level is removed.</summary>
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
