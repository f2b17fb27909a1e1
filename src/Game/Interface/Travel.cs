using System.Collections;
using static Vostrane.Game.UIManager;

namespace Vostrane.Game;

/// <summary>Loads levels, and returns from them to the main menu.</summary>
public sealed class Travel(UIManager ui)
{
    /// <summary>Loads a level by its number.</summary>
    public void LoadLevel(int index) => LoadLevel(index, "");

    /// <summary>
    /// Loads a level by its number, for one player or in an online room. mapId is the id of a level made by a player,
    /// otherwise empty.
    /// </summary>
    public void LoadLevel(int index, string mapId)
    {
        if (!Scenes.Exists(LevelList.BuildIndexOf(index)))
        {
            ui.ShowSmallInfoModalWithGetText("LevelMissing");
            return;
        }
        if (ui.Lobby.loadToMp)
        {
            ui.Lobby.LoadLevelInRoom(index, mapId);
            return;
        }
        Mixer.TransitionTo(MixerStates.Paused, 0);
        ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        Clock.TimeScale = 1;
        LevelList.ReadAhead(LevelList.BuildIndexOf(index));
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(index));
    }

    public void GoToMainMenu() => GoToMainMenu(false);

    /// <summary>
    /// Removes the vehicle, unloads the level and returns to the main menu. If <c>withWait</c> is true, waits for a frame
    /// after the first step.
    /// </summary>
    public void GoToMainMenu(bool withWait) => ui.StartRoutine(DoGoToMainMenu(withWait));

    IEnumerator DoGoToMainMenu(bool withWait)
    {
        LoadingScreenManager.SkipBackground();
        ui.ShowMenuEnum(MenusEnum.LoadingPanel);
        Clock.TimeScale = 1;
        LevelList.ReadAhead(LevelList.Menu);
        if (VehicleSpawner.Current is { } spawner)
        {
            spawner.DisableOthersVehiclesBeforeMapUnload();
            spawner.DestroyCurrentVehicle();
        }
        if (withWait)
            yield return null;
        LoadMainMenu();
    }

    /// <summary>
    /// Leaves the level and loads the main menu at once, for example when the connection to an online room is lost.
    /// </summary>
    public void LoadMainMenu()
    {
        GoHomeFromDailyWithoutEnding();
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
    }

    /// <summary>
    /// Called when the player leaves a level. If he was driving the day's event, the menu opens the event's page,
    /// where he can start it again.
    /// </summary>
    static void GoHomeFromDailyWithoutEnding()
    {
        if (Session.Current.dailyRaceMode)
            Session.Current.EndDaily();
    }
}
