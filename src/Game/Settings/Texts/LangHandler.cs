namespace Vostrane.Game;

/// <summary>Goes on from the language scene to the menu.</summary>
public class LangHandler : BaseComponent
{
    protected override void OnFirstFrame() =>
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
}
