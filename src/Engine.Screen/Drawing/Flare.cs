namespace Vostrane.Engine;

/// <summary>The glare of a lamp, seen while nothing stands in front of it.</summary>
public sealed class Flare : Component
{
    public float Brightness { get; set; } = 1;
    public Color Colour { get; set; } = Color.White;

    /// <summary>Metres across.</summary>
    public float Size { get; set; } = 0.6f;

    /// <summary>Seen only from the front, as headlights are.</summary>
    public bool Directional { get; set; } = true;
}
