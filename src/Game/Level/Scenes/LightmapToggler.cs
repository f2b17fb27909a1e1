namespace Vostrane.Game;

/// <summary>Sits on the button that changes the yard's lighting; anywhere else it hides itself.</summary>
public sealed class LightmapToggler : Component
{
    LightmapLoader? loader;

    protected override void OnCreated()
    {
        if (!GameStateManager.isMenu)
            Object.Active = false;
        loader = GameObject.FindFirst<LightmapLoader>();
    }

    public void ToggleLightmap()
    {
        if (loader != null)
            loader!.CycleLightmap(-1);
    }
}
