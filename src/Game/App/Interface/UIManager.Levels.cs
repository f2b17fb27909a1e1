/*
 * Leaving for a level and going home both cover the screen with the loading panel before
 * GameStateManager loads the scene, whose arrival makes OnSceneLoaded bind the interface anew.
 */
using System.Collections;

namespace Vostrane.Game;

/// <summary>Goes to a level and home again.</summary>
public partial class UIManager
{
    /// <summary>Loads a level by its number.</summary>
    public void LoadLevel(int index)
    {
        if (!Scenes.Exists(LevelList.BuildIndexOf(index)))
        {
            ShowSmallInfoModalWithGetText("LevelMissing");
            return;
        }
        Mixer.TransitionTo("paused", 0);
        ShowMenuEnum(MenusEnum.LoadingPanel);
        startGame = null;
        LevelList.ReadAhead(LevelList.BuildIndexOf(index));
        GameStateManager.Instance.LoadSceneConservatively(LevelList.BuildIndexOf(index));
    }

    public void GoToMainMenu() => StartRoutine(DoGoToMainMenu());

    IEnumerator DoGoToMainMenu()
    {
        ShowMenuEnum(MenusEnum.LoadingPanel);
        // The way home often starts in the pause menu, where PauseGame has set the scale to 0;
        // without this line the yard would load with time standing still.
        Clock.TimeScale = 1;
        LevelList.ReadAhead(LevelList.Menu);
        if (startGame != null)
            startGame!.DestroyCurrentVehicle();
        yield return null;
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
    }
}
