namespace Vostrane.Engine;

/// <summary>The role of a text; the look decides its size and weight.</summary>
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
