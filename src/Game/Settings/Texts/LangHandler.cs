namespace Vostrane.Game;

/// <summary>Stands in a scene that only chooses a language, and goes on to the menu.</summary>
public class LangHandler : BaseComponent
{
    protected override void OnFirstFrame() =>
        GameStateManager.Instance.LoadSceneConservatively(LevelList.Menu);
}
