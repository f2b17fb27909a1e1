namespace Vostrane.Engine;

/// <summary>The look of a box behind other objects, by its purpose.</summary>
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

    /// <summary>A dark lower edge that fades out upwards, for texts and controls on it.</summary>
    Foot,

    /// <summary>Covers everything in black.</summary>
    Black,

    /// <summary>A bright outline without a background.</summary>
    Frame,

    /// <summary>An invisible box that keeps touches and clicks from what lies behind.</summary>
    Nothing,
}
