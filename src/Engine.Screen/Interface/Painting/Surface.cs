namespace Vostrane.Engine;

/// <summary>The purpose of a rounded box behind things.</summary>
public enum Surface
{
    Panel,
    Inset,
    Card,
    Accent,
    Shade,
    Overlay,

    /// <summary>A dark left edge that runs out over the scene, for a menu that stands there.</summary>
    Side,

    /// <summary>The same from the lower edge up, for texts and controls that stand there.</summary>
    Foot,

    /// <summary>Covers everything in black.</summary>
    Black,

    /// <summary>Only a bright edge around what it lies over.</summary>
    Frame,

    /// <summary>Isn't seen, but keeps hands off what lies behind.</summary>
    Nothing,
}
