namespace Vostrane.Game;

/// <summary>Shows parts of a screen only while it is open in a level.</summary>
public sealed class LevelSelectionEnabler : Component
{
    public GameObject[] ObjectsToEnable = [];

    protected override void OnEnabled()
    {
        foreach (GameObject part in ObjectsToEnable)
            part.Active = !GameStateManager.isMenu;
    }
}
