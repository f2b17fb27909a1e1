namespace Vostrane.Game;

/// <summary>Draws its camera's picture smaller and stretches it over the window; the interface stays sharp.</summary>
public partial class KCameraResolutionScaler : Component
{
    public Camera? camera;

    /// <summary>The part of the window's width and height.</summary>
    public float renderScale = 1;

    protected override void OnAfterFrame()
    {
        if (camera == Camera.Main)
            Renderer.RenderScale = renderScale;
    }

    protected override void OnDisabled() => Renderer.RenderScale = 1;
}
