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

    /// <summary>Large letters for the game's title and the headings of result screens.</summary>
    Display,
    Figure,
    BigFigure,
}
