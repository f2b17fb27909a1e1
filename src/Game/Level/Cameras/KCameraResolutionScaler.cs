namespace Vostrane.Game;

/// <summary>Draws the 3D scene at a lower resolution and enlarges it to the window. The interface isn't affected.</summary>
public partial class KCameraResolutionScaler : Component
{
    public Camera? camera;

    /// <summary>Resolution of the scene as a fraction of the window's width and height.</summary>
    public float renderScale = 1;

    protected override void OnAfterFrame()
    {
        if (camera == Camera.Main)
            Renderer.RenderScale = renderScale;
    }

    protected override void OnDisabled() => Renderer.RenderScale = 1;
}
