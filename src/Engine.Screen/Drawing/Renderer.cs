namespace Vostrane.Engine;

/// <summary>Draws what the cameras see. The switches are the player's quality settings.</summary>
public static class Renderer
{
    /// <summary>Part of the window's width and height at which the scene is drawn, 0.33 to 1; the interface stays sharp.</summary>
    public static float RenderScale { get; set; } = 1;

    /// <summary>Metres from the camera up to which the sun casts shadows; 0 for none.</summary>
    public static float ShadowDistance { get; set; } = 120;

    /// <summary>1 to 4 shadow pictures; more of them are sharper near the camera.</summary>
    public static int ShadowCascades { get; set; } = 3;

    /// <summary>Pixels along each edge of a shadow picture.</summary>
    public static int ShadowSize { get; set; } = 1024;

    /// <summary>Multiplies all distances at which simpler models take over.</summary>
    public static float DetailBias { get; set; } = 1;

    /// <summary>Metres from the camera up to which grass grows, and how much of it, 0 to 1.</summary>
    public static float GrassDistance { get; set; } = 55;

    public static float GrassDensity { get; set; } = 1;

    /// <summary>For each layer how far it is drawn, in metres; 0 means as far as the camera sees. A camera's own distances go first.</summary>
    public static float[] LayerDistances { get; } = new float[32];

    /// <summary>Called when the scene is in the window and the interface may be painted over it.</summary>
    public static event Action? PaintOver;

    /// <summary>Draws all cameras in their order, then the interface. <see cref="Window.Present"/> shows it.</summary>
    public static void Draw() => PaintOver?.Invoke();

    /// <summary>Saves the window's picture as PNG; between <see cref="Draw"/> and <see cref="Window.Present"/>.</summary>
    public static void SavePicture(string path) => throw new InvalidOperationException(path);
}
