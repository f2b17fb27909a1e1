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
    Figure,
    BigFigure,
}
