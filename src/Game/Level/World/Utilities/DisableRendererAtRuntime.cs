namespace Vostrane.Game;

/// <summary>Hides a shape that only helps when a scene is made.</summary>
public partial class DisableRendererAtRuntime : Component
{
    protected override void OnFirstFrame()
    {
        if (Get<MeshRenderer>() is { } renderer)
            renderer.Enabled = false;
    }
}
