namespace Vostrane.Engine;

/// <summary>
/// Text with tags: br, b, s (struck through), size=20 or size=60%, color=#RRGGBB, and
/// sprite="currencyAtlas" name="gold" for an icon.
/// </summary>
public sealed partial class Text : Widget
{
    public string Content { get; set; } = "";

    public TextStyle Style { get; set; }

    public Tone Tone { get; set; }

    /// <summary>Overrides the style's size; 0 leaves it.</summary>
    public float FontSize { get; set; }

    /// <summary>Across; Start is left.</summary>
    public Align Across { get; set; }

    public Align Down { get; set; } = Align.Centre;

    /// <summary>Breaks lines that are too long; otherwise the text shrinks to fit.</summary>
    public bool Wrap { get; set; }
}
