namespace Vostrane.Engine;

/// <summary>The role of a text, which determines its size and weight.</summary>
public enum TextStyle
{
    Body,
    Small,
    Caption,
    Strong,
    Heading,
    Title,

    /// <summary>For the game's own name.</summary>
    Display,
    Figure,
    BigFigure,
}
