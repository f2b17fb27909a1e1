namespace Vostrane.Game;

/// <summary>Keeps its object out of levels.</summary>
public sealed class MenuDisabler : Component
{
    protected override void OnFirstFrame() =>
        Object.Active = GameStateManager.loadedLevelNameS == "menu";
}
