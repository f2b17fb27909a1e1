namespace Vostrane.Engine;

/// <summary>What a rounded box behind things is for.</summary>
public enum Surface
{
    Panel,
    Inset,
    Card,
    Accent,
    Shade,
    Overlay,

    /// <summary>Covers everything in black.</summary>
    Black,

    /// <summary>Isn't seen, but keeps hands off what lies behind.</summary>
    Nothing,
}
