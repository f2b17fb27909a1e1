using System.Collections;
using static Vostrane.Game.MissionSelectionManager;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Starts the mission that the player has chosen, loading its level first if necessary.</summary>
public sealed class MissionStart(UIManager ui)
{
    MissionSelectionManager Missions => ui.Get<MissionSelectionManager>()!;

    /// <summary>
    /// Starts the mission selected in the menu of all levels. Warns the player first if his vehicle may be too weak for it.
    /// </summary>
    public void LoadPicked()
    {
        (MissionOffer offer, int place) = Missions.Picked;
        ui.Workshop.PrepareTooDifficultModal(
            offer.Kind,
            offer.AiLevel,
            () => GoTo(offer.Level, offer.Kind.Type, place),
            offer.Name
        );
    }

    /// <summary>
    /// Starts a race, derby or other mission of the loaded level. Warns the player first if it has rivals that his vehicle is too
    /// weak for.
    /// </summary>
    internal void WarnBefore(MissionOffer? offer, Action start)
    {
        if (offer is { Kind.HasRivals: true } fight)
            ui.Workshop.PrepareTooDifficultModal(fight.Kind, fight.AiLevel, start, fight.Name);
        else
            start();
    }

    /// <summary>Starts a mission; loads its level first if needed.</summary>
    /// <param name="level">The level's number.</param>
    /// <param name="type">0 for a run or crawl, 1 for a race, 2 for a derby.</param>
    /// <param name="place">The mission's index among those of its type in the level.</param>
    public void GoTo(int level, int type, int place)
    {
        if (Missions.Preselect(level, type, place))
            ui.Travel.LoadLevel(level);
        else
        {
            ui.RunOutcome.LeaveResult();
            ui.StartRoutine(BeginPreselected());
        }
    }

    /// <summary>Loads the level of the day's event (a mission that changes daily) and starts it there.</summary>
    public void GoToDailyRace()
    {
        if (DailyEvent.Current.currentDailyRaceInfo is { } today)
            GoTo(today.dailyMissionLevel, today.dailyMissionType, today.dailyMissionIndex);
    }

    /// <summary>
    /// Starts the mission that the player chose in the menu, now that its level is loaded. Does nothing if he chose none.
    /// </summary>
    internal IEnumerator BeginPreselected()
    {
        if (!HasPreselection())
            yield break;
        yield return Missions.TakePreselection();
        // The driving screen is prepared before the mission starts, because it has to show the mission's clock from the first
        // moment.
        ui.Prepare(MenusEnum.InGameUI);
        RunOutcome.MakeReady();
        yield return Missions.StartMission();
        ui.Pause.Resume();
    }
}
