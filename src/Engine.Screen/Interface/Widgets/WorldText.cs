namespace Vostrane.Engine;

/// <summary>Text that floats at its object's place in the scene, turned to the camera.</summary>
public sealed partial class WorldText : Component
{
    public string Content { get; set; } = "";

    /// <summary>Height of the letters in metres.</summary>
    public float Height { get; set; } = 0.3f;

    /// <summary>Letters never get smaller than this, in canvas units.</summary>
    public float MinSize { get; set; } = 5;

    /// <summary>Metres up to which it is shown; 0 for any.</summary>
    public float MaxDistance { get; set; }

    public Color Tint { get; set; } = Color.White;
}
