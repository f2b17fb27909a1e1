using System.Collections;

namespace Vostrane.Game;

/// <summary>Lists the loaded level's missions, and starts the chosen one.</summary>
public partial class MissionSelectionManager
{
    /// <summary>Whether the lists of the level's missions are complete. Before that menus have nothing to show.</summary>
    public bool inited;

    /// <summary>The mission that would start next: the player selects it in a list, or by stopping in its marker.</summary>
    Mission? chosen;

    /// <summary>
    /// The level's missions of one kind. In multiplayer rooms there are no races and derbies.
    /// </summary>
    internal IEnumerable<Mission> OffersHere(MissionKind kind) =>
        kind.HasRivals && MultiplayerManager.InRoom
            ? []
            : missions.Concat(races).Where(mission => mission.Kind == kind);

    /// <summary>Selects the mission in this level that would be started next.</summary>
    internal void Choose(Mission mission)
    {
        Log.Info($"setting mission info {mission.missionName}");
        chosen = mission;
    }

    /// <summary>Data of the selected mission, or null if there is none.</summary>
    internal MissionOffer? ChosenOffer => chosen != null ? new(chosen!) : null;

    /// <summary>Names of the missions that were unlocked by the last completed one.</summary>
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

    /// <summary>
    /// Selects a mission to start, possibly in another level. <c>type</c> is 0 for a run or crawl, 1 for a race, 2 for a
    /// derby; <c>place</c> is the mission's index among those of its type. Returns whether the level must be loaded first.
    /// </summary>
    internal bool Preselect(int level, int type, int place)
    {
        Session session = Session.Current;
        (session.selectedLevel, session.selectedMissionType) = (level, type);
        (session.selectedMission, session.preselectedMission) = (place, true);
        bool isThere = LevelList.Current.Number == level;
        return session.dailyRaceMode
            || session.ftueActive
            || !isThere
            || MissionKind.Of(type, 1).HasRivals && MultiplayerManager.InRoom;
    }

    /// <summary>
    /// Whether the player selected a mission of this level before the level was loaded. The call also clears that selection:
    /// if the selected level failed to load, the player may be in another one.
    /// </summary>
    internal static bool HasPreselection()
    {
        Session session = Session.Current;
        if (GameStateManager.isMenu || !session.preselectedMission)
            return false;
        session.preselectedMission = false;
        return LevelList.Current.Number == session.selectedLevel;
    }

    /// <summary>Selects the mission that was chosen before the level was loaded, once the level's lists are complete.</summary>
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

    static readonly Setting<string> lastBegun = new("lastMission", "");

    /// <summary>
    /// Name of the mission that was last started from a list or a marker, even if that was before the game was restarted. Lists
    /// of missions open at it.
    /// </summary>
    internal static string LastBegun => lastBegun.Value;

    /// <summary>Starts the selected mission.</summary>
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
        // If a mission is still running, starting another one cancels it.
        if (control.restrictMissionStarts)
            control.CancelMission();
        control.Choose(next);
        if (Session.Current is { ftueActive: false, dailyRaceMode: false })
            lastBegun.Value = next.missionName;
        while (!next.started)
            yield return null;
        next.StopMissionObjects();
        control.startActiveMission();
    }

    /// <summary>Starts the mission that was driven last again.</summary>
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

    /// <summary>
    /// Cleans up after a mission: shows the markers of all missions again, and removes the objects that the mission added to
    /// the level.
    /// </summary>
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
