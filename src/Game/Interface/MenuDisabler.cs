namespace Vostrane.Game;

/// <summary>Keeps its object active in the menu's scene only: in levels, the object is switched off.</summary>
public sealed class MenuDisabler : Component
{
    protected override void OnFirstFrame() =>
        Object.Active = GameStateManager.loadedLevelNameS == "menu";
}
