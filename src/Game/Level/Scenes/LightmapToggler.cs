namespace Vostrane.Game;

/// <summary>Sits on the button that changes the yard's lighting; anywhere else it hides itself.</summary>
public sealed class LightmapToggler : Component
{
    protected override void OnCreated()
    {
        if (!GameStateManager.isMenu)
            Object.Active = false;
    }

    // The yard is looked up each time: kept here, it would stay in memory while its player drives elsewhere.
    public void ToggleLightmap()
    {
        if (GameObject.FindFirst<LightmapLoader>() is { } loader)
            loader.CycleLightmap(-1);
    }
}
