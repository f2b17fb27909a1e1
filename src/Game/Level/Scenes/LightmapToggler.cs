namespace Vostrane.Game;

/// <summary>
/// Button that switches the scene behind the menu (the yard) between its lightings, such as day and night. It hides itself in
/// all other scenes.
/// </summary>
public sealed class LightmapToggler : Component
{
    protected override void OnCreated()
    {
        if (!GameStateManager.isMenu)
            Object.Active = false;
    }

    // Searches the scene for the loader at each click. A stored reference would keep the scene behind the menu in memory
    // after the player has left it.
    public void ToggleLightmap()
    {
        if (GameObject.FindFirst<LightmapLoader>() is { } loader)
            loader.CycleLightmap(-1);
    }
}
