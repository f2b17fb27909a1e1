namespace Vostrane.Game;

/// <summary>The button that changes the yard's lighting. It hides itself in all other scenes.</summary>
public sealed class LightmapToggler : Component
{
    protected override void OnCreated()
    {
        if (!GameStateManager.isMenu)
            Object.Active = false;
    }

    // The yard is looked up at each click: a stored reference would keep it in memory after the player has left it.
    public void ToggleLightmap()
    {
        if (GameObject.FindFirst<LightmapLoader>() is { } loader)
            loader.CycleLightmap(-1);
    }
}
