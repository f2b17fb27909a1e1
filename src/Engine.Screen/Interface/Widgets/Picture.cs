namespace Vostrane.Engine;

/// <summary>A texture or icon, kept in proportion unless told otherwise.</summary>
public sealed partial class Picture : Widget
{
    public Sprite? Sprite { get; set; }

    public Texture? Texture { get; set; }

    public Tone Tone { get; set; }

    /// <summary>Degrees, clockwise.</summary>
    public float Turn { get; set; }

    /// <summary>The part of it that is shown, from the left; 1 is all.</summary>
    public float Shown { get; set; } = 1;

    public bool Stretch { get; set; }
}
