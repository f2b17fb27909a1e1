namespace Vostrane.Engine;

/// <summary>A band that stays behind a moving object for a while.</summary>
public sealed class Trail : Component
{
    /// <summary>Seconds until a piece of the band is gone.</summary>
    public float Time { get; set; } = 1;
    public float Width { get; set; } = 0.1f;
    public Color Colour { get; set; } = Color.White;

    /// <summary>Metres between its points.</summary>
    public float Spacing { get; set; } = 0.15f;
    public bool Emitting { get; set; } = true;
    public Material? Material { get; set; }

    public void Clear() { }
}
