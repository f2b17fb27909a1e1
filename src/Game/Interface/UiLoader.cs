namespace Vostrane.Game;

/// <summary>
/// Loads the scene "UIRoot", which holds the interface, unless it is loaded already. Loading another scene doesn't remove it.
/// </summary>
public sealed class UiLoader : Component
{
    const string SceneName = "UIRoot";

    protected override void OnCreated()
    {
        if (Scenes.Loaded.Any(static s => s.Name == SceneName))
            return;
        Scenes.Register(SceneName, -1, static _ => UIManager.Build());
        Scenes.Load(SceneName);
    }
}
