using System.Collections;
using static Vostrane.Game.MissionSelectionManager;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Leads from the choice of a mission to its start, in whatever level it is.</summary>
public sealed class MissionStart(UIManager ui)
{
    MissionSelectionManager Missions => ui.Get<MissionSelectionManager>()!;

    /// <summary>Starts what the menu of all levels shows, in its level, if the player's vehicle is up to it or he dares.</summary>
    public void LoadPicked()
    {
        (MissionOffer offer, int place) = Missions.Picked;
        ui.Workshop.PrepareTooDifficultModal(
            offer.Kind,
            offer.AiLevel,
            () => GoTo(offer.Level, offer.Kind.Type, place)
        );
    }

    /// <summary>Goes to a mission's level and starts it there: type 0 is a run or crawl, 1 a race, 2 a derby.</summary>
    public void GoTo(int level, int type, int place)
    {
        if (Missions.Preselect(level, type, place))
            ui.Travel.LoadLevel(level);
        else
            ui.StartRoutine(BeginPreselected());
    }

    /// <summary>Takes the player to the day's event.</summary>
    public void GoToDailyRace()
    {
        if (DailyEvent.Current.currentDailyRaceInfo is { } today)
            GoTo(today.dailyMissionLevel, today.dailyMissionType, today.dailyMissionIndex);
    }

    /// <summary>Starts what was chosen before the level was loaded.</summary>
    internal IEnumerator BeginPreselected()
    {
        if (!HasPreselection())
            yield break;
        yield return Missions.TakePreselection();
        // The run shows its clock there from the start.
        ui.Prepare(MenusEnum.InGameUI);
        // A new player reads what the keys do before the clock runs. In his lesson he does so on the grid.
        if (!Session.Current.ftueActive && !Preferences.GetBool("controlsModalDone"))
            ui.Pause.Resume();
        while (ui.IsModalShown(ModalsEnum.ControlsModal))
            yield return null;
        RunOutcome.MakeReady();
        yield return Missions.StartMission();
        ui.Pause.Resume();
    }
}
