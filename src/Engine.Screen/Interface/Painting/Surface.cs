namespace Vostrane.Engine;

/// <summary>The kinds of background that a box can paint behind other objects, such as a panel, a card or a dark overlay.</summary>
public enum Surface
{
    Panel,
    Inset,
    Card,
    Accent,
    Shade,
    Overlay,

    /// <summary>
    /// A dark background at the left of the screen for a menu; it fades out to the right, where the scene is visible.
    /// </summary>
    Side,

    /// <summary>A background for texts and controls at the lower edge of the screen: dark below, fading out upwards.</summary>
    Foot,

    /// <summary>Covers everything in black.</summary>
    Black,

    /// <summary>A bright outline without a background.</summary>
    Frame,

    /// <summary>An invisible box that keeps touches and clicks from what lies behind.</summary>
    Nothing,
}
