namespace Vostrane.Engine;

/// <summary>What a text is; the look decides size and weight.</summary>
public enum TextStyle
{
    Body,
    Small,
    Caption,
    Strong,
    Heading,
    Title,

    /// <summary>The game's own name.</summary>
    Display,
    Figure,
    BigFigure,
}
